/*
 * Draws cloth from near by, with a hem, a button and a hanging tag laid over it in that order. The
 * sheet of cloth reaches well beyond the picture's edges, so its own border stays out of sight.
 * The seed shifts the waves and decides on mirroring, both in a cycle of three, so there are three
 * layouts.
 */
import { tint } from './fabrics'
import { wrinkle } from './folds'
import { button, GOLD } from './garment'
import { type Drawing, mirrored, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/**
 * The string is drawn twice, first as a dark, shifted copy that serves as its shadow.
 */
const tag = together(
  painted(
    '<path d="M820 760Q740 560 560 470" stroke="#000" stroke-opacity=".25" stroke-width="7" fill="none" transform="translate(10 14)"/><path d="M820 760Q740 560 560 470" stroke="#e8dcc4" stroke-width="6" fill="none"/>',
  ),
  piece({ outline: 'M760 780L850 716L940 780V1090H760Z', fill: '#cfae7c', thick: 9 }),
  piece({ outline: 'M834 766a16 16 0 1 0 32 0a16 16 0 1 0 -32 0Z', fill: GOLD, thick: 4 }),
  painted(
    `<path d="M800 880H900M820 908H880" stroke="#6f5532" stroke-width="8" stroke-linecap="round"/><path d="M850 990a30 30 0 0 1 0 40a30 30 0 0 1 0 -40z" fill="#6f5532"/>`,
  ),
)

/** The cloth itself, gathered in waves, with a stitched edge and a button. */
export const closeup = ({ colour, seed }: Recipe): Drawing => {
  // The waves are 330 apart, each pushed on by 0, 50 or 100 to look less regular. Seed 0 gives
  // -300, 130, 410, 690 and 1120.
  const waves = Array.from({ length: 5 }, (_, wave) => -300 + wave * 330 + (((wave + seed) * 5) % 3) * 50)
  const drawing = together(
    piece({
      outline: 'M-260 -260H1460V1660H-260Z',
      ridges: waves.map((x) => wrinkle([x, -300], [x + 420, 1700], 120, -150)).join(''),
      creases: waves.map((x) => wrinkle([x + 160, -200], [x + 500, 1800], 90, -120)).join(''),
    }),
    piece({
      outline: 'M-260 1180Q400 1090 760 1200Q1000 1260 1460 1190V1660H-260Z',
      seams: 'M-260 1214Q400 1124 756 1234Q1000 1294 1460 1224M-260 1240Q400 1150 750 1260Q1000 1320 1460 1250',
      ridges: wrinkle([-40, 1400], [700, 1500], 60, -30),
      creases: wrinkle([400, 1640], [1240, 1420], 50, 20),
      thick: 18,
    }),
    button(300, 1430, tint(colour, 0.6), 54),
    tag,
  )
  // Seeds divisible by three, 0 included, are mirrored, tag and button with them.
  return seed % 3 ? drawing : mirrored(drawing)
}
