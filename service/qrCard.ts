import { create } from 'qrcode'
import sharp from 'sharp'

const SIDE = 960
const QUIET = 2
/** The finder marks in three of the corners are this wide. */
const FINDER = 7

/** Draws a key as a QR code with a face in the middle. The code is strong enough to be read around it. */
export async function drawCard(key: string, face: Buffer): Promise<Buffer> {
  const { modules } = create(key, { errorCorrectionLevel: 'H' })
  const { size } = modules
  const far = size - FINDER
  const isFinder = (x: number, y: number) => (x < FINDER && (y < FINDER || y >= far)) || (x >= far && y < FINDER)
  // An odd number of modules keeps the hole in line with the others.
  const hole = Math.floor(size / 8) * 2 + 1
  const isHole = (at: number) => Math.abs(at - (size - 1) / 2) <= hole / 2

  let dots = ''
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      if (modules.get(y, x) && !isFinder(x, y) && !(isHole(x) && isHole(y))) dots += `M${x} ${y}h1v1h-1z`
    }
  }
  const finder = (x: number, y: number) =>
    `<rect x="${x + 0.5}" y="${y + 0.5}" width="6" height="6" rx="1.7" fill="none" stroke="#1c1c1f"/>
    <rect x="${x + 2}" y="${y + 2}" width="3" height="3" rx=".9" fill="#e5432e"/>`
  const code = `<svg xmlns="http://www.w3.org/2000/svg" width="${SIDE}" height="${SIDE}"
    viewBox="${-QUIET} ${-QUIET} ${size + 2 * QUIET} ${size + 2 * QUIET}"><rect x="-9" y="-9" width="99" height="99" fill="#fff"/>
    <path d="${dots}" fill="#1c1c1f"/>${finder(0, 0)}${finder(far, 0)}${finder(0, far)}</svg>`

  const width = Math.round(((hole - 1) * SIDE) / (size + 2 * QUIET))
  const round = Buffer.from(`<svg width="${width}" height="${width}"><circle cx="50%" cy="50%" r="50%"/></svg>`)
  const middle = await sharp(face)
    .rotate()
    .resize(width, width)
    .composite([{ input: round, blend: 'dest-in' }])
    .png()
    .toBuffer()
  return sharp(Buffer.from(code))
    .composite([{ input: middle }])
    .png({ palette: true })
    .toBuffer()
}
