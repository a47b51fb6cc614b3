import { strokedNumber } from '../../digits'
import { tint } from './fabrics'
import { piece } from './piece'
import type { Recipe, View } from './recipe'

/** Draws the goods in another colour, with a cloth of its own. */
type Draw = (colour: string) => string

/** Whole pixels, halves and doubles only: a cloth's pattern takes ten times as long at any other scale. */
const placed = (goods: string, x: number, y: number, scale: 0.5 | 1 | 2, isMirrored = false) =>
  `<g transform="translate(${x} ${y}) scale(${isMirrored ? -scale : scale} ${scale}) translate(-600 -800)">${goods}</g>`

const folded = (colour: string) =>
  piece({
    outline: 'M250 560Q600 520 950 560L972 1130Q600 1170 228 1130Z',
    folds: 'M300 700Q600 670 900 700M330 980Q600 1010 880 980M430 600C420 780 440 960 424 1120',
    seams: 'M246 1084Q600 1126 954 1084',
  }) +
  piece({ outline: 'M240 900Q600 950 960 900L972 1130Q600 1170 228 1130Z', folds: 'M300 960Q600 1010 900 960' }) +
  `<rect x="520" y="590" width="160" height="74" rx="6" fill="#f7f3ea"/><rect x="548" y="612" width="104" height="9" rx="4" fill="${tint(colour, -0.4)}"/><rect x="566" y="634" width="68" height="7" rx="3" fill="#b9b2a4"/>`

const ruler = (seed: number) => {
  const [width, height] = [46 + (seed % 6), 88 + (seed % 9)]
  return `<g stroke="#3a3a3f" stroke-width="5" fill="none" stroke-linecap="round"><path d="M220 1430H980M220 1410V1450M980 1410V1450M1080 300V1330M1060 300H1100M1060 1330H1100"/></g>
    ${strokedNumber(String(width), 556, 1462, 3.4, '#3a3a3f')}${strokedNumber(String(height), 1092, 780, 3.4, '#3a3a3f')}`
}

export const views: Record<View, (draw: Draw, recipe: Recipe, isCloth: boolean) => string> = {
  front: (draw, { colour }) => draw(colour),
  back: (draw, { colour }) => placed(draw(colour), 600, 800, 1, true),
  detail: (draw, { colour, seed }) => placed(draw(colour), 500 + (seed % 5) * 60, 1100, 2),
  folded: (draw, { colour }, isCloth) => (isCloth ? folded(colour) : placed(draw(colour), 440, 700, 2, true)),
  colours: (draw, { colour, others = [] }) =>
    placed(draw(others[0] ?? colour), 320, 480, 0.5) +
    placed(draw(others[1] ?? colour), 880, 480, 0.5) +
    placed(draw(colour), 600, 1120, 0.5),
  sizes: (draw, { colour, seed }) => placed(draw(colour), 570, 770, 1) + ruler(seed),
}
