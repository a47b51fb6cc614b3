type Point = [x: number, y: number]

/** A curve from one point to the other that swings out by `bend` to its left and is `width` wide where it is widest. */
function swell([x1, y1]: Point, [x2, y2]: Point, width: number, bend: number, end: number): string {
  const length = Math.hypot(x2 - x1, y2 - y1)
  const [sideX, sideY] = [(y2 - y1) / length, (x1 - x2) / length]
  const middle = (out: number) => `${(x1 + x2) / 2 + sideX * out} ${(y1 + y2) / 2 + sideY * out}`
  const last = (out: number) => `${x2 + sideX * out} ${y2 + sideY * out}`
  return `M${x1} ${y1}Q${middle(bend + width)} ${last(end)}L${last(-end)}Q${middle(bend - width)} ${x1} ${y1}Z`
}

/** A fold that opens from a point towards the hem. */
export const fold = (from: Point, to: Point, width: number, bend = 0) => swell(from, to, width, bend, width)

/** A fold that runs out at both ends. */
export const wrinkle = (from: Point, to: Point, width: number, bend = 0) => swell(from, to, width, bend, 0)
