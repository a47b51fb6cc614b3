/*
 * Draws a scarf hung over a bar as SVG layers, where a later layer covers an earlier one: hook,
 * bar, then the two hanging ends. The recipe gives only the colour; positions are fixed. Both ends
 * come from one helper that lays the fringe first and the cloth over it.
 */
import { tint } from './fabrics'
import { fold } from './folds'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/**
 * Nineteen threads leave 18 gaps, so the last one lands exactly on the far edge. Remainders of the
 * index vary them without randomness: index 4 bends by 0 and ends 4 to the left.
 */
const fringe = (from: number, to: number, y: number) =>
  Array.from(
    { length: 19 },
    (_, index) => `M${from + ((to - from) * index) / 18} ${y}q${(index % 3) * 6 - 6} 40 ${(index % 2) * 8 - 4} 84`,
  ).join('')

/** One end of a scarf that hangs over a bar, with its fringe. */
const scarfEnd = (left: number, right: number, bottom: number, colour: string) => {
  // Starting 6 above the hem hides the thread tops under the cloth.
  const threads = fringe(left - 8, right + 8, bottom - 6)
  const at = (part: number) => left + (right - left) * part
  return together(
    painted(
      `<path d="${threads}" stroke="#000" stroke-opacity=".2" stroke-width="8" fill="none" transform="translate(8 10)"/><path d="${threads}" stroke="${tint(colour, -0.06)}" stroke-width="8" fill="none" stroke-linecap="round"/>`,
    ),
    piece({
      outline: `M${left + 16} 318Q${at(0.5)} 296 ${right - 16} 318Q${right + 4} 700 ${right + 14} ${bottom}Q${at(0.5)} ${bottom + 16} ${left - 14} ${bottom}Q${left - 4} 700 ${left + 16} 318Z`,
      ridges: fold([at(0.3), 330], [at(0.2), bottom], 30, 8) + fold([at(0.72), 330], [at(0.8), bottom], 32, -8),
      creases: fold([at(0.5), 330], [at(0.48), bottom], 28) + fold([at(0.9), 330], [at(0.95), bottom], 18),
      thick: 14,
    }),
  )
}

/**
 * The long end comes first, so the shorter one overlaps it between x 520 and 690.
 */
export const scarf = ({ colour }: Recipe) =>
  together(
    painted(
      '<path d="M600 300V262C600 232 634 230 634 198S578 162 572 200" stroke="#a7a7ab" stroke-width="10" fill="none" stroke-linecap="round"/>',
    ),
    piece({ outline: 'M330 290H870Q884 306 870 322H330Q316 306 330 290Z', fill: '#c69a68', thick: 10 }),
    scarfEnd(520, 800, 1290, tint(colour, -0.1)),
    scarfEnd(400, 690, 1130, colour),
  )
