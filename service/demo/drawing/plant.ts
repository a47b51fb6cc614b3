/*
 * Fans nine leaves out from one foot and sets the pot over them last, so that it hides where they
 * meet.
 */
import { piece, together } from './piece'

/** In its pot on the floor, `size` high. */
export const plant = (x: number, size: number) =>
  together(
    ...Array.from({ length: 9 }, (_, index) => {
      const lean = (index - 4) * 24
      // The middle leaf is the tallest, and each step outwards loses a tenth of the size: at size
      // 330 the tips run from 1000 down to 1132.
      const top = 1330 - size * (1 - Math.abs(index - 4) * 0.1)
      return piece({
        outline: `M${x} 1360Q${x + lean * 0.4 - 34} ${(top + 1360) / 2} ${x + lean} ${top}Q${x + lean * 0.7 + 30} ${(top + 1360) / 2} ${x} 1360Z`,
        fill: index % 2 ? '#5c7f5b' : '#486a4b',
        thick: 10,
      })
    }),
    piece({ outline: `M${x - 62} 1340H${x + 62}L${x + 46} 1460H${x - 46}Z`, fill: '#c07a56', thick: 18 }),
  )
