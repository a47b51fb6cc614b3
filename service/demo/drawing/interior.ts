/*
 * Composes two pictures of a shop, a room with clothes and a case of shoes and bags, from small
 * helpers that return drawings. The parts are joined in argument order, so a later part covers an
 * earlier one and the order of the list is the depth of the scene. Variation comes from arithmetic
 * on the recipe's seed, not from a random source, so equal recipes place the goods alike.
 */
import { bags } from './bags'
import { cutFrom, tint } from './fabrics'
import { wrinkle } from './folds'
import { GOLD } from './garment'
import { inCloth } from './inCloth'
import { type Drawing, floorShadow, moved, painted, piece, together } from './piece'
import { plant } from './plant'
import { onRail } from './rail'
import type { Goods, Recipe } from './recipe'
import { shoes } from './shoes'

const WOOD = '#c69a68'
const board = (x: number, y: number, width: number) =>
  piece({ outline: `M${x} ${y}h${width}v26h${-width}Z`, fill: WOOD, thick: 8 })

/** Folded clothes in a pile that stands at this height. */
const pile = (seed: number, x: number, bottom: number, width: number, count: number) =>
  together(
    ...Array.from({ length: count }, (_, index) => {
      const y = bottom - (index + 1) * 44
      // Shifts each item by 0, 4, 8 or 12 so that the pile looks laid by hand: with seed 0 the
      // first four get 0, 12, 8 and 4.
      const left = x + ((index * 7 + seed) % 4) * 4
      return inCloth(
        seed,
        index + 1,
        piece({
          outline: `M${left + 14} ${y}h${width - 24}q18 22 0 44h${24 - width}q-22 -22 0 -44Z`,
          creases: wrinkle([left + 20, y + 23], [left + width - 20, y + 21], 4),
          thick: 16,
        }),
      )
    }),
  )

/**
 * The glow is painted before the shade so that the shade covers its middle. Both lamps of a scene
 * define the gradient under the same id, which works because the definitions are equal and
 * measured against the circle's own box; a glow that differs per lamp would need its own id.
 */
const lamp = (x: number, y: number) =>
  together(
    painted(
      `<path d="M${x} -20V${y}" stroke="#4a4a4e" stroke-width="6"/><radialGradient id="glow"><stop stop-color="#fff3cf" stop-opacity=".8"/><stop offset="1" stop-color="#fff3cf" stop-opacity="0"/></radialGradient><circle cx="${x}" cy="${y + 110}" r="240" fill="url(#glow)"/>`,
    ),
    piece({
      outline: `M${x - 100} ${y + 100}Q${x - 90} ${y} ${x} ${y - 10}Q${x + 90} ${y} ${x + 100} ${y + 100}Z`,
      fill: '#3f5b4c',
      thick: 20,
    }),
    piece({ outline: `M${x - 34} ${y + 100}q34 44 68 0Z`, fill: '#fff1c4', thick: 3 }),
  )

/**
 * The clothes are drawn around x = 0 and then moved: their hooks end at 400, and 312 + 400 × 0.62
 * = 560 is the height of the bar. The floor shadow comes before the table because a piece paints
 * its own outline white in the shade layer. The table top follows its piles and hides their lowest
 * 2 units.
 */
const interior = (recipe: Recipe) => {
  const { seed, colour } = recipe
  const bag = cutFrom('leather', '#b3703c', bags.handbag({ ...recipe, colour: '#b3703c', view: 'front' }))
  return together(
    lamp(320, 150),
    lamp(830, 110),
    piece({ outline: 'M120 470Q120 330 260 330T400 470V1180H120Z', fill: GOLD, thick: 10 }),
    piece({ outline: 'M140 472Q140 350 260 350T380 472V1160H140Z', fill: '#dfe6e8', thick: 8 }),
    painted('<path d="M140 760L380 470V640L140 930ZM140 980L380 690V730L140 1020Z" fill="#fff" opacity=".45"/>'),
    pile(seed, 560, 462, 170, 4),
    pile(seed + 3, 930, 462, 160, 3),
    moved('translate(690 174) scale(.24)', bag),
    board(530, 462, 600),
    painted('<path d="M560 488V560H1100V488" stroke="#77787d" stroke-width="12" fill="none"/>'),
    ...Array.from({ length: 8 }, (_, index) =>
      moved(
        `translate(${606 + index * 64} 312) scale(.62)`,
        inCloth(seed, index, onRail(0, 1010 + ((index * 5 + seed) % 3) * 50)),
      ),
    ),
    floorShadow(470, 1120, 1480, 40),
    piece({ outline: 'M520 1240H556V1480H520ZM1034 1240H1070V1480H1034Z', fill: tint(WOOD, -0.25), thick: 10 }),
    pile(seed + 1, 540, 1202, 220, 3),
    pile(seed + 5, 800, 1202, 220, 4),
    piece({ outline: 'M470 1200H1120V1250H470Z', fill: tint(colour, 0.6), thick: 10 }),
    plant(250, 330),
  )
}

const SHOWN: Goods[] = [
  'sneaker',
  'handbag',
  'heel',
  'boot',
  'tote',
  'loafer',
  'crossbody',
  'maryjane',
  'backpack',
  'sandal',
]
const COLOURS = ['#efe6d8', '#a8503f', '#55565c', '#b3703c', '#3f5b4c', '#cf9a94', '#7d94ad']
/**
 * Goods without an entry here cannot stand on the shelves: the lookup in shelves asserts that each
 * name in SHOWN has one.
 */
const accessories: Partial<Record<Goods, (recipe: Recipe) => Drawing>> = { ...shoes, ...bags }

/** Shoes and bags on a shop's shelves. */
const shelves = (recipe: Recipe) => {
  const { seed } = recipe
  const shown = (place: number) => {
    // Steps of 2 through seven colours do not repeat within six places: seed 0 gives 0, 2, 4, 6,
    // 1, 3.
    const colour = COLOURS[(seed + place * 2) % COLOURS.length]!
    // Takes six neighbours from the list of ten, so no article appears twice; seed 4 starts at 12
    // % 10 = 2, the heel. The seed must be a whole number from 0 up, or the index finds nothing.
    const drawing = accessories[SHOWN[(seed * 3 + place) % SHOWN.length]!]!({ ...recipe, colour, view: 'front' })
    const [x, y] = [place % 2 ? 606 : 110, 520 + Math.floor(place / 2) * 420]
    // A point at about y 1219 of the goods' own drawing lands on the board, as 1219 × 0.415 is
    // about 506.
    return moved(`translate(${x} ${y - 506}) scale(.415)`, cutFrom('leather', colour, drawing))
  }
  // The boards' heights must match the rows worked out in shown. The frame comes last and hides 10
  // units of each board's ends.
  return together(
    painted('<path d="M60 80H1140V1460H60Z" fill="#e6ddcf"/>'),
    ...[0, 1, 2, 3, 4, 5].map(shown),
    ...[520, 940, 1360].map((y) => board(70, y, 1060)),
    piece({ outline: 'M40 60H1160V100H40ZM40 60H80V1480H40ZM1120 60H1160V1480H1120Z', fill: WOOD, thick: 10 }),
  )
}

export const interiors = { interior, shelves }
