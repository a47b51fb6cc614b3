/*
 * Writes short texts such as sizes as stroked SVG paths, taking letters from a small table and
 * handing other signs to the shared digit strokes. Both use the same field and advance, so letters
 * and digits can be mixed in one text.
 */
import { DIGIT_WIDTH, strokedNumber } from '../../digits'
import { type Drawing, painted } from './piece'

/** The few letters of a size table as strokes, in the digits' field of 10 × 16. */
const LETTERS: Record<string, string> = {
  S: 'M9 3C8 0 1 0 1 4.5S9 7 9 11.5 2 16 1 12',
  M: 'M1 15V1l4 8 4-8v14',
  L: 'M2 1v14h7',
  X: 'M1 1l8 14M9 1L1 15',
  A: 'M1 15L5 1l4 14M2.5 10h5',
  B: 'M2 1v14h3c5 0 5-7 0-7H2h2.500c4 0 4-7 0-7z',
}

export const written = (text: string, x: number, y: number, scale: number, colour = '#45444a'): Drawing =>
  painted(
    [...text]
      .map((sign, index) => {
        const left = x + index * DIGIT_WIDTH * scale
        const letter = LETTERS[sign]
        return letter
          ? `<path transform="translate(${left} ${y}) scale(${scale})" d="${letter}" fill="none" stroke="${colour}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"/>`
          : strokedNumber(sign, left, y, scale, colour)
      })
      .join(''),
  )

/**
 * Leaves 4 units of the last sign's advance out of the width, so that the space behind it does not
 * push the text to the left: at scale 3 the text starts 6 further right than it would with the
 * full advance.
 */
export const centred = (text: string, x: number, y: number, scale: number, colour?: string) =>
  written(text, x - ((text.length * DIGIT_WIDTH - 4) * scale) / 2, y, scale, colour)
