/*
 * Supplies the parts that garments share: hangers, the inside of a neck, collars, buttons and
 * straps. All are placed in the same coordinates as the garments, with the middle at x = 600, so
 * moving one means checking the outlines that meet it. Some are finished drawings, others are
 * functions of a position, a colour or the recipe.
 */
import { tint } from './fabrics'
import { type Drawing, mirrored, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

export const hanger = together(
  painted(
    '<path d="M600 300C600 262 636 258 636 226S578 188 572 226" stroke="#a7a7ab" stroke-width="9" fill="none" stroke-linecap="round"/>',
  ),
  piece({
    outline: 'M350 402Q450 330 560 300Q600 290 640 300Q750 330 850 402L836 424Q740 366 600 350Q460 366 364 424Z',
    fill: '#c69a68',
    thick: 10,
  }),
)

/** Holds a waistband at this height by two clips. */
export function clipHanger(y: number): Drawing {
  // Only the left clip is written, and `both` adds the right one. For a skirt at y = 322 it runs
  // from 278 to 348, so its lower end is tucked behind the waistband.
  const clip = piece({ outline: `M430 ${y - 44}H478V${y + 26}H430Z`, fill: '#b9babf', thick: 6 })
  return together(
    painted(
      `<path d="M600 ${y - 36}V${y - 76}C600 ${y - 106} 634 ${y - 108} 634 ${y - 140}S578 ${y - 176} 572 ${y - 138}M420 ${y - 32}H780" stroke="#a7a7ab" stroke-width="10" fill="none" stroke-linecap="round"/>`,
    ),
    both(clip),
  )
}

/** The inside of the back, seen through the neck, with its label. */
export const neck = (path: string, { colour, view }: Recipe) =>
  together(
    piece({ outline: path, fill: tint(colour, -0.38), thick: 6 }),
    painted(
      view === 'back'
        ? ''
        : '<rect x="574" y="372" width="52" height="30" rx="3" fill="#f4efe6"/><path d="M586 387H614" stroke="#8d867a" stroke-width="4"/>',
    ),
  )

/** A round neckline from left to right; it sits high at the back. */
export const roundNeck = ({ view }: Recipe) =>
  view === 'back' ? 'Q530 384 600 384Q670 384 748 350' : 'Q500 474 600 474Q700 474 748 350'

/** A shirt's or coat's collar, seen from behind. */
export const backCollar = piece({
  outline: 'M462 344Q600 296 738 344L752 392Q600 424 448 392Z',
  seams: 'M462 380Q600 410 738 380',
  thick: 9,
})

export const both = (side: Drawing) => together(side, mirrored(side))

/**
 * Two half circles, because an SVG arc that ends where it starts draws nothing.
 */
const round = (x: number, y: number, size: number) =>
  `M${x - size} ${y}a${size} ${size} 0 1 0 ${size * 2} 0a${size} ${size} 0 1 0 ${-size * 2} 0Z`

export const button = (x: number, y: number, colour: string, size = 11) =>
  together(
    piece({ outline: round(x, y, size), fill: colour, thick: 4 }),
    painted(
      `<path d="M${x - size * 0.3} ${y}h.1M${x + size * 0.3} ${y}h.1" stroke="${tint(colour, -0.6)}" stroke-width="${size * 0.36}" stroke-linecap="round"/>`,
    ),
  )

/**
 * A missing size is passed on as undefined, which lets the default of 11 in `button` apply.
 */
export const buttons = (x: number, heights: number[], colour: string, size?: number) =>
  together(...heights.map((y) => button(x, y, colour, size)))

export const GOLD = '#d9b765'

/** A band with round ends. */
export const strap = (x1: number, y1: number, x2: number, y2: number, width: number, fill?: string) => {
  // The two ends must differ, since a length of 0 would turn the whole outline into NaN.
  const length = Math.hypot(x2 - x1, y2 - y1)
  // Half the width, pointing along the strap; swapping the two and negating one gives the step to
  // its sides. From (600, 352) to (600, 404) with width 22 this is (0, 11), so the sides run at x
  // = 611 and 589. The control point lies 22 past the end, which makes the round end stand out by
  // 11.
  const [x, y] = [((x2 - x1) / length) * width * 0.5, ((y2 - y1) / length) * width * 0.5]
  return piece({
    outline: `M${x1 + y} ${y1 - x}L${x2 + y} ${y2 - x}Q${x2 + x * 2} ${y2 + y * 2} ${x2 - y} ${y2 + x}L${x1 - y} ${y1 + x}Q${x1 - x * 2} ${y1 - y * 2} ${x1 + y} ${y1 - x}Z`,
    fill,
    thick: width * 0.4,
  })
}
