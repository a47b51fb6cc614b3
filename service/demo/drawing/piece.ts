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

/** One cut piece of goods with its volume, folds and seams. */
export function piece({ outline, folds = '', seams = '', fill = 'url(#cloth)', details = '' }: Piece): string {
  const clip = `piece${++made}`
  return `<clipPath id="${clip}"><path d="${outline}"/></clipPath>
    <path d="${outline}" fill="${fill}"/>
    <g clip-path="url(#${clip})">
      <path d="${outline}" fill="url(#volume)"/><path d="${outline}" fill="url(#fall)"/>
      <g fill="none" stroke-linecap="round" filter="url(#soft)">
        <path d="${folds}" stroke="#000" stroke-opacity=".34" stroke-width="15"/>
        <path d="${folds}" transform="translate(-17 0)" stroke="#fff" stroke-opacity=".3" stroke-width="11"/>
      </g>
      <path d="${seams}" fill="none" stroke="#000" stroke-opacity=".34" stroke-width="3.5"/>
      <path d="${seams}" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="2" stroke-dasharray="11 7" transform="translate(6 5)"/>
      ${details}
    </g>
    <path d="${outline}" fill="none" stroke="#000" stroke-opacity=".3" stroke-width="3" stroke-linejoin="round"/>`
}
