import { cutFrom, tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { floorShadow, painted, piece, together, type Drawing } from './piece'
import type { Pattern, Recipe } from './recipe'
import { shopfront } from './shopfront'

const COLOURS = ['#7d94ad', '#d8c7ac', '#a8503f', '#3f5b4c', '#cf9a94', '#efe6d8', '#cfa03f', '#55565c', '#b3703c']
const CLOTHS: Pattern[] = ['plain', 'stripes', 'plain', 'checks', 'ribbed', 'floral', 'plain', 'denim', 'dots']

/** Another cloth for each place and seed. */
const inCloth = (seed: number, place: number, drawing: Drawing) =>
  cutFrom(CLOTHS[(seed * 2 + place * 4) % 9]!, COLOURS[(seed + place * 2) % 9]!, drawing)

/** Seen from its side, as clothes hang on a rail. */
const onRail = (x: number, hem: number) =>
  together(
    painted(`<path d="M${x} 486V452C${x} 424 ${x + 26} 428 ${x + 20} 400" stroke="#9d9da2" stroke-width="7" fill="none"/>`),
    piece({
      outline: `M${x} 478Q${x + 46} 486 ${x + 60} 560L${x + 72} ${hem}Q${x + 20} ${hem + 18} ${x - 62} ${hem - 6}L${x - 52} 560Q${x - 36} 484 ${x} 478Z`,
      ridges: fold([x + 30, 640], [x + 40, hem + 10], 14),
      creases: fold([x - 34, 660], [x - 36, hem + 10], 12),
      thick: 20,
    }),
    piece({
      outline: `M${x - 12} 500Q${x + 34} 540 ${x + 30} 660L${x + 24} 930Q${x - 8} 940 ${x - 34} 928L${x - 36} 640Q${x - 36} 530 ${x - 12} 500Z`,
      ridges: wrinkle([x + 20, 700], [x - 30, 790], 12),
      creases: wrinkle([x - 30, 650], [x + 24, 730], 10) + wrinkle([x - 30, 820], [x + 20, 860], 8),
      thick: 18,
    }),
  )

const metal = (outline: string) => piece({ outline, fill: '#77787d', thick: 10 })

const rail = ({ seed }: Recipe) =>
  together(
    floorShadow(130, 1090, 1402, 22),
    metal('M150 400H174V1400H150ZM1026 400H1050V1400H1026ZM90 1390H234V1408H90ZM966 1390H1110V1408H966Z'),
    ...Array.from({ length: 8 }, (_, index) => inCloth(seed, index, onRail(258 + index * 98, 1010 + ((index * 5 + seed) % 4) * 66))),
    metal('M120 404Q120 394 130 394H1070Q1080 394 1080 404V410Q1080 420 1070 420H130Q120 420 120 410Z'),
  )

const CARDBOARD = '#cda473'

const box = (x: number, y: number, width: number, height: number) =>
  together(
    piece({ outline: `M${x} ${y}L${x + 50} ${y - 46}H${x + width + 50}L${x + width} ${y}Z`, fill: tint(CARDBOARD, 0.2), thick: 5 }),
    piece({ outline: `M${x + width} ${y}L${x + width + 50} ${y - 46}V${y + height - 50}L${x + width} ${y + height}Z`, fill: tint(CARDBOARD, -0.3), thick: 5 }),
    piece({ outline: `M${x} ${y}H${x + width}V${y + height}H${x}Z`, fill: CARDBOARD, ridges: wrinkle([x, y + height * 0.7], [x + width, y + height * 0.6], 20), thick: 6 }),
    painted(
      `<path d="M${x + width / 2 - 26} ${y}h52v${height * 0.34}l-6 5-7-5-7 5-6-5-7 5-6-5-7 5-6-5zM${x + width / 2 - 26} ${y}l50-46h52l-50 46z" fill="#efe2c4" opacity=".72"/>
       <path d="M${x + width - 140} ${y + height - 116}h112v84h-112z" fill="#fbfaf6"/><path d="M${x + width - 126} ${y + height - 102}v36m8 -36v36m11 -36v36m7 -36v36m13 -36v36m6 -36v36m11 -36v36m9 -36v36m12 -36v36" stroke="#222" stroke-width="4.5"/>
       <path d="M${x + width - 128} ${y + height - 56}h76m-76 12h52" stroke="#9a958a" stroke-width="4"/>`,
    ),
  )

const parcels = ({ seed }: Recipe) => {
  const shift = (seed % 4) * 24
  return together(
    floorShadow(150, 1060, 1392, 56),
    box(170, 1010, 470, 380),
    box(680, 1110, 330, 280),
    box(220 + shift, 740, 370, 270),
    box(710 - shift, 890, 270, 220),
    box(300, 530, 250, 210),
  )
}

const heap = ({ seed }: Recipe) =>
  together(
    floorShadow(190, 1010, 1400, 50),
    ...Array.from({ length: 8 }, (_, index) => {
      const y = 1290 - index * 104
      const [left, right] = [210 + ((index * 7 + seed) % 5) * 9, 990 - ((index * 3 + seed) % 5) * 10]
      const layer = (top: number) =>
        piece({
          outline: `M${left + 30} ${top}H${right - 10}Q${right + 6} ${top + 28} ${right - 12} ${top + 56}H${left + 30}Q${left - 8} ${top + 28} ${left + 30} ${top}Z`,
          creases: wrinkle([left + 60, top + 30], [right - 40, top + 24], 7, 5),
          thick: 22,
        })
      return inCloth(seed, index, together(layer(y + 52), layer(y)))
    }),
  )

export const scenes = { rail, parcels, fabrics: heap, shopfront }
