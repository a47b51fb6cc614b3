import sharp, { type Sharp } from 'sharp'
import { inBands } from './bands'
import type { Drawing } from './piece'

const [WIDTH, HEIGHT] = [1200, 1600]

/** The light is worked out at half the size: it is soft anyway. */
const [W, H] = [WIDTH / 2, HEIGHT / 2]

/** Light under which a colour shows as it is; fine enough for a wall without bands. */
const FULL = 2048

/** How far apart two heights are compared, so that a gentle slope shows in whole numbers. */
const REACH = 4

export interface Scene extends Drawing {
  /** How far the goods hang before the ground; 0 when they stand on it and bring their own shadow. */
  distance: number
  /** How much the goods shine, 0 to 1. */
  gloss: number
}

/** Fine grain, as a photograph has it. */
const grain = Int8Array.from({ length: 65_536 }, () => (Math.random() + Math.random() - 1) * 7)

const drawn = (width: number, height: number, body: string) =>
  sharp(Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${WIDTH} ${HEIGHT}">${body}</svg>`))
    .removeAlpha()
    .raw()
    .toBuffer()

/** Lights the scene from the upper left, bends the cloth's pattern over its folds, and gives a picture of 1200 × 1600. */
export async function photograph({ look, form, shade, distance, gloss }: Scene): Promise<Sharp> {
  const relief = drawn(W, H, `<rect width="100%" height="100%" fill="#004800"/>${form}`)
  const reliefPart = async (channel: 0 | 1) => sharp(await relief, { raw: { width: W, height: H, channels: 3 } }).extractChannel(channel)
  const [colours, covers, shadows, heights, around] = await Promise.all([
    drawn(WIDTH, HEIGHT, look),
    relief,
    drawn(W, H, `<rect width="100%" height="100%" fill="#fff"/>${shade}`),
    reliefPart(1).then((part) => part.blur(3.5).raw().toBuffer()),
    reliefPart(0).then((part) => part.resize(W / 4, H / 4).blur(2 + distance / 6).resize(W, H).extractChannel(0).raw().toBuffer()),
  ])

  const light = new Uint16Array(W * H)
  const shift = new Int8Array(W * H)
  const behind = Math.round(distance / 2) * W + Math.round(distance / 3)
  await inBands(H, (from, to) => {
    for (let y = from, at = from * W; y < to; y++) {
      const above = y < REACH ? 0 : REACH * W
      const below = y < H - REACH ? REACH * W : 0
      const rowLight = FULL * (1.06 - (y / H) * 0.1)
      for (let x = 0; x < W; x++, at++) {
        const daylight = rowLight - x * (FULL / 7500)
        const covered = covers[at * 3]! / 255
        if (covered < 1) {
          const cast = distance && (around[at < behind ? x : at - behind]! / 255) * 0.4
          light[at] = daylight * (1 - cast) * (0.4 + (shadows[at * 3 + (distance ? 0 : 1)]! / 255) * 0.6)
        }
        if (covered) {
          const across = heights[x < W - REACH ? at + REACH : at]! - heights[x < REACH ? at : at - REACH]!
          const slope = across * 0.75 + (heights[at + below]! - heights[at - above]!) * 0.66
          const shine = Math.max(0, slope - 9) * gloss * 0.012
          const lit = Math.min(2 * FULL, daylight * (1 + slope * 0.01 + shine) * (0.25 + (shadows[at * 3]! / 255) * 0.75))
          light[at] = light[at]! + (lit - light[at]!) * covered
          // No pattern moves at the goods' rim, where it would let the ground in.
          shift[at] = across * Math.max(0, around[at]! / 127 - 1) * 0.17
        }
      }
    }
  })
  return sharp(await developed(colours, light, shift), { raw: { width: WIDTH, height: HEIGHT, channels: 3 } })
}

async function developed(colours: Buffer, light: Uint16Array, shift: Int8Array): Promise<Uint8ClampedArray> {
  const picture = new Uint8ClampedArray(colours.length)
  await inBands(HEIGHT, (first, end) => {
    for (let y = first, to = first * WIDTH * 3; y < end; y++) {
      const row = (y >> 1) * W
      const next = y & 1 && y < HEIGHT - 2 ? W : 0
      for (let x = 0; x < WIDTH; x++, to += 3) {
        const at = row + (x >> 1)
        const beside = x & 1
        const shone = light[at]! + light[at + beside]! + light[at + next]! + light[at + next + beside]!
        let from = to + shift[at]! * 3
        if (from < 0 || from >= colours.length) from = to
        const noise = grain[(to + y * 7919) & 65_535]!
        picture[to] = ((colours[from]! * shone) >> 13) + noise
        picture[to + 1] = ((colours[from + 1]! * shone) >> 13) + noise
        picture[to + 2] = ((colours[from + 2]! * shone) >> 13) + noise
      }
    }
  })
  return picture
}
