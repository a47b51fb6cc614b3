/*
 * Stamps a number onto a picture and gives the result back as JPEG. Size and place of the mark are
 * measured after turning and flattening, and grow with the picture's shorter side.
 */
import sharp from 'sharp'
import { DIGIT_WIDTH, strokedNumber } from './digits'

/** Draws the forwarder's number into the picture's lower corner. */
export async function drawMark(picture: Buffer, number: string): Promise<Buffer> {
  // Without an angle, rotate follows the EXIF orientation, so info holds the upright size.
  const { info, data } = await sharp(picture)
    .rotate()
    .flatten({ background: '#fff' })
    .toBuffer({ resolveWithObject: true })
  const scale = Math.min(info.width, info.height) / 400
  // Nobody could read it in a line of a few pixels.
  if (scale < 0.05) return sharp(data).jpeg({ quality: 90 }).toBuffer()
  // For a picture of 800 by 1200 the scale is 2: the mark is 48 high and ends 24 from the edges.
  const [width, height] = [(number.length * DIGIT_WIDTH + 8) * scale, 24 * scale]
  const mark = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <rect width="100%" height="100%" rx="${6 * scale}" opacity=".28"/>${strokedNumber(number, 6 * scale, 4 * scale, scale, '#fff')}</svg>`
  return sharp(data)
    .composite([
      {
        input: Buffer.from(mark),
        left: Math.max(0, Math.round(info.width - width - 12 * scale)),
        top: Math.max(0, Math.round(info.height - height - 12 * scale)),
      },
    ])
    .jpeg({ quality: 90 })
    .toBuffer()
}
