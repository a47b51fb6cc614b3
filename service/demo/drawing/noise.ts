/** The same numbers on every machine, from -1 to 1. */
export function randoms(seed: number): () => number {
  let state = seed
  return () => {
    state = (state * 1_664_525 + 1_013_904_223) >>> 0
    return state / 2 ** 31 - 1
  }
}

export const SIDE = 512

/** A field of soft waves, SIDE × SIDE, that goes on at its other side; `stretch` makes them longer than wide. */
export function waves(seed: number, cells: number, stretch: number): Float32Array {
  const random = randoms(seed)
  const rows = Math.round(cells / stretch)
  const knots = Float32Array.from({ length: cells * rows }, random)
  const smooth = (part: number) => part * part * (3 - 2 * part)
  return Float32Array.from({ length: SIDE * SIDE }, (_, at) => {
    const [x, y] = [((at % SIDE) * cells) / SIDE, (Math.floor(at / SIDE) * rows) / SIDE]
    const [left, top, right, down] = [Math.floor(x), Math.floor(y), smooth(x % 1), smooth(y % 1)]
    const knot = (column: number, row: number) => knots[(row % rows) * cells + (column % cells)]!
    const upper = knot(left, top) * (1 - right) + knot(left + 1, top) * right
    const lower = knot(left, top + 1) * (1 - right) + knot(left + 1, top + 1) * right
    return upper * (1 - down) + lower * down
  })
}
