/** One thing in the three layers that a picture is made of. */
export interface Drawing {
  look: string
  form: string
  shade: string
}

export interface Piece {
  outline: string
  /** Ridges of cloth, each a closed shape that tapers where the fold runs out. */
  ridges?: string
  creases?: string
  /** Stitched lines. */
  seams?: string
  /** In place of the recipe's cloth. */
  fill?: string
  /** Drawn on the piece, in full colour. */
  details?: string
  /** Its thickness: the width of its rounded edge and of its shadow on what lies beneath. */
  thick?: number
}

let made = 0

const soft = (path: string, widths: number[], opacity: number, colour: string) =>
  `<g fill="none" stroke="${colour}" stroke-opacity="${opacity}" stroke-linejoin="round">${widths.map((width) => `<path d="${path}" stroke-width="${width}"/>`).join('')}</g>`

export function piece({
  outline,
  ridges,
  creases,
  seams,
  fill = 'url(#cloth)',
  details = '',
  thick = 14,
}: Piece): Drawing {
  const clip = `piece${++made}`
  const reach = Math.min(thick, 16)
  const clipped = `<clipPath id="${clip}"><path d="${outline}"/></clipPath><g clip-path="url(#${clip})">`
  const stitches = seams
    ? `<path d="${seams}" fill="none" stroke="#000" stroke-opacity=".22" stroke-width="3"/><path d="${seams}" fill="none" stroke="#fff" stroke-opacity=".14" stroke-width="2.4" stroke-dasharray="9 6" transform="translate(6 6)"/>`
    : ''
  return {
    look: `<path d="${outline}" fill="${fill}"/>${clipped}${stitches}${details}</g>`,
    form: `<path d="${outline}" fill="#ff8080"/>${clipped}
      ${ridges ? `<path d="${ridges}" fill="#ff80ff" opacity=".4"/>` : ''}${creases ? `<path d="${creases}" fill="#ff8000" opacity=".4"/>` : ''}
      ${seams ? `<path d="${seams}" fill="none" stroke="#ff0080" stroke-opacity=".3" stroke-width="8"/>` : ''}
      ${soft(
        outline,
        [0.4, 0.9, 1.4, 2].map((width) => width * thick),
        0.16,
        thick < 20 ? '#ff0080' : '#ff0000',
      )}</g>`,
    shade: `<g transform="translate(${reach * 0.5} ${reach * 0.8})">${soft(
      outline,
      [0.3, 0.7, 1.3, 2].map((width) => width * reach),
      0.13,
      '#0ff',
    )}</g><path d="${outline}" fill="#fff"/>`,
  }
}

export const together = (...drawings: Drawing[]): Drawing => ({
  look: drawings.map(({ look }) => look).join(''),
  form: drawings.map(({ form }) => form).join(''),
  shade: drawings.map(({ shade }) => shade).join(''),
})

export const moved = (transform: string, { look, form, shade }: Drawing): Drawing => {
  const group = (body: string) => `<g transform="${transform}">${body}</g>`
  return { look: group(look), form: group(form), shade: group(shade) }
}

/** Lies deeper than what stands before it, whose rim so stays dark. */
export const deeper = (drawing: Drawing): Drawing => ({
  ...drawing,
  form: drawing.form.replaceAll('#ff8080', '#ff4040'),
})

export const mirrored = (drawing: Drawing) => moved('matrix(-1 0 0 1 1200 0)', drawing)

/** Drawn on top, as flat as paint. */
export const painted = (look: string): Drawing => ({ look, form: '', shade: '' })

/** The shadow on the floor of goods that stand there from one side to the other. */
export const floorShadow = (left: number, right: number, y: number, depth = 44): Drawing => ({
  look: '',
  form: '',
  shade: `<radialGradient id="floor"><stop stop-color="#f0f"/><stop offset=".7" stop-color="#f0f" stop-opacity=".6"/><stop offset="1" stop-color="#f0f" stop-opacity="0"/></radialGradient>
    <ellipse cx="${(left + right) / 2 + 16}" cy="${y}" rx="${(right - left) * 0.58}" ry="${depth}" fill="url(#floor)"/>`,
})
