/** Digits as strokes in a field of 10 × 16, so that a machine without fonts draws them, too. */
const DIGITS = [
  'M5 1C2 1 1 4 1 8s1 7 4 7 4-3 4-7-1-7-4-7',
  'M2 4l4-3v14',
  'M1 4c0-4 8-4 8 0 0 3-8 7-8 11h8',
  'M1 2h7L4 7c6 0 6 8 0 8-2 0-3-1-3-2',
  'M7 15V1L1 10h8',
  'M8 1H2L1 7c2-1 8-2 8 3.5 0 6-8 5-8 2',
  'M8 1C3 3 1 6 1 10c0 6 8 6 8 1 0-4-6-5-8-1',
  'M1 1h8L4 15',
  'M5 7C0 7 1 1 5 1s5 6 0 6c-6 0-5 8 0 8s6-8 0-8',
  'M9 6c-1 5-8 4-8 0s8-6 8 0c0 4-2 7-7 9',
]

/**
 * Four more than the field's width of 10, which leaves a gap between neighbours.
 */
export const DIGIT_WIDTH = 14

/**
 * `x` and `y` are the upper left corner, not a baseline. `number` must consist of digits only, as
 * each character is an index into DIGITS. At scale 2 the second digit starts 28 units to the
 * right.
 */
export const strokedNumber = (number: string, x: number, y: number, scale: number, colour: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})" fill="none" stroke="${colour}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${[
    ...number,
  ]
    .map((digit, index) => `<path transform="translate(${index * DIGIT_WIDTH})" d="${DIGITS[Number(digit)]}"/>`)
    .join('')}</g>`
