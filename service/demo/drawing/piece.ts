export interface Piece {
  outline: string
  /** Where the cloth falls in folds: soft dark lines with a light edge. */
  folds?: string
  /** Stitched lines. */
  seams?: string
  /** In place of the recipe's cloth. */
  fill?: string
  /** Drawn on the piece, in full colour. */
  details?: string
}

let made = 0

/** Strokes of growing width over one another: soft like a blur, and drawn in a fraction of its time. */
const soft = (path: string, colour: string, widths: number[], opacity: number) =>
  `<g fill="none" stroke="${colour}" stroke-opacity="${opacity}" stroke-linecap="round" stroke-linejoin="round">${widths
    .map((width) => `<path d="${path}" stroke-width="${width}"/>`)
    .join('')}</g>`

/** One cut piece of goods with its volume, folds and seams, and its shadow on what lies behind. */
export function piece({ outline, folds = '', seams = '', fill = 'url(#cloth)', details = '' }: Piece): string {
  const clip = `piece${++made}`
  return `<clipPath id="${clip}"><path d="${outline}"/></clipPath>
    <g transform="translate(14 24)">${soft(outline, '#000', [4, 16, 28, 40, 52], 0.045)}<path d="${outline}" opacity=".2"/></g>
    <path d="${outline}" fill="${fill}"/>
    <g clip-path="url(#${clip})">
      <path d="${outline}" fill="url(#volume)"/><path d="${outline}" fill="url(#fall)"/>
      ${folds && soft(folds, '#000', [6, 13, 20, 28], 0.075)}
      ${folds && `<g transform="translate(-19 0)">${soft(folds, '#fff', [5, 11, 18], 0.1)}</g>`}
      <path d="${seams}" fill="none" stroke="#000" stroke-opacity=".34" stroke-width="3.5"/>
      <path d="${seams}" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="2" stroke-dasharray="11 7" transform="translate(6 5)"/>
      ${details}
    </g>
    <path d="${outline}" fill="none" stroke="#000" stroke-opacity=".3" stroke-width="3" stroke-linejoin="round"/>`
}
