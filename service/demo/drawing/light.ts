import sharp, { type Sharp } from 'sharp'
import { inBands } from './bands'
import { randoms, SIDE, waves } from './noise'
import type { Drawing } from './piece'

const HEIGHT = 1600

/** The light is worked out at half the size: it is soft anyway. */
const H = HEIGHT / 2

/** Light under which a colour shows as it is; fine enough for a wall without bands. */
const FULL = 2048

/** How far apart two heights are compared, so that a gentle slope shows in whole numbers. */
const REACH = 4

export interface Scene extends Drawing {
  /** A square shows 200 more at each side of what is drawn from 0 to 1200. */
  isSquare: boolean
  /** How far the goods hang before the ground; 0 when they stand on it and bring their own shadow. */
  distance: number
  /** How much the goods shine, 0 to 1. */
  gloss: number
  /** Soft cloth never lies quite even. */
  isSoft: boolean
}

const random = randoms(7)
/** Fine grain, as a photograph has it. */
const grain = Int8Array.from({ length: 65_536 }, () => (random() + random()) * 3.5)

/** Cloth never lies quite even: how much lighter or darker each place of it is. */
const uneven = (() => {
  const [large, small] = [waves(1, 9, 1.6), waves(2, 26, 1.3)]
  const height = (at: number) => {
    const place = (at + SIDE * SIDE) % (SIDE * SIDE)
    return large[place]! * 0.3 + small[place]! * 0.07
  }
  const rise = (at: number, step: number) => height(at + step) - height(at - step)
  return Float32Array.from(large, (_, at) => rise(at, REACH) * 0.6 + rise(at, REACH * SIDE) * 0.5)
})()

const ground = (colour: string) => `<rect x="-200" width="1600" height="1600" fill="${colour}"/>`

const drawn = (width: number, height: number, body: string) =>
  sharp(
    Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${width === height ? -200 : 0} 0 ${(HEIGHT * width) / height} ${HEIGHT}">${body}</svg>`,
    ),
  )
    .removeAlpha()
    .raw()
    .toBuffer()

/** How much a place is turned to the light from the upper left. */
const slope = (heights: Buffer, left: number, right: number, above: number, below: number) =>
  (heights[right]! - heights[left]!) * 0.75 + (heights[below]! - heights[above]!) * 0.66

/** Lights the scene from the upper left, bends the cloth's pattern over its folds, and gives a picture 1600 high. */
export async function photograph({ look, form, shade, isSquare, distance, gloss, isSoft }: Scene): Promise<Sharp> {
  const width = isSquare ? 1600 : 1200
  const W = width / 2
  // As deep as the rim of what stands there, which else would shine.
  const relief = drawn(W, H, ground(gloss || !distance ? '#004040' : '#006080') + form)
  const reliefPart = async (channel: 0 | 1 | 2) =>
    sharp(await relief, { raw: { width: W, height: H, channels: 3 } }).extractChannel(channel)
  const [colours, covers, shadows, edges, folds, around] = await Promise.all([
    drawn(width, HEIGHT, look),
    relief,
    drawn(W, H, ground('#fff') + shade),
    reliefPart(1).then((part) => part.blur(2.2).raw().toBuffer()),
    reliefPart(2).then((part) => part.blur(6).raw().toBuffer()),
    reliefPart(0).then((part) =>
      part
        .resize(W / 4, H / 4)
        .blur(2 + distance / 6)
        .resize(W, H)
        .extractChannel(0)
        .raw()
        .toBuffer(),
    ),
  ])

  const light = new Uint16Array(W * H)
  const shine = new Uint8Array(W * H)
  const shift = new Int8Array(W * H)
  const [aside, down] = [Math.round(distance / 3), Math.round(distance / 2)]
  await inBands(H, (from, to) => {
    for (let y = from, at = from * W; y < to; y++) {
      const above = y < REACH ? 0 : REACH * W
      const below = y < H - REACH ? REACH * W : 0
      const rowLight = FULL * (1.06 - (y / H) * 0.1)
      for (let x = 0; x < W; x++, at++) {
        const daylight = rowLight - x * (FULL / 7500)
        const covered = covers[at * 3]! / 255
        if (covered < 1) {
          const cast = distance && (around[Math.max(0, y - down) * W + Math.max(0, x - aside)]! / 255) * 0.4
          light[at] = daylight * (1 - cast) * (0.4 + (shadows[at * 3 + (distance ? 0 : 1)]! / 255) * 0.6)
        }
        if (covered) {
          const left = x < REACH ? at : at - REACH
          const right = x < W - REACH ? at + REACH : at
          const fold = slope(folds, left, right, at - above, at + below)
          const edge = slope(edges, left, right, at - above, at + below)
          const cloth = isSoft ? uneven[(y % SIDE) * SIDE + (x % SIDE)]! : 0
          const depth = (folds[at]! - 128) * 0.0012
          const shadow = 0.25 + (shadows[at * 3]! / 255) * 0.75
          const lit = Math.min(2 * FULL, daylight * (1 + fold * 0.011 + edge * 0.006 + cloth + depth) * shadow)
          shine[at] = Math.min(90, Math.max(0, fold + edge - 10) * gloss * 2.4) * covered
          light[at] = light[at]! + (lit - light[at]!) * covered
          // No pattern moves at the goods' rim, where it would let the ground in.
          shift[at] = (folds[right]! - folds[left]!) * Math.max(0, around[at]! / 127 - 1) * 0.14
        }
      }
    }
  })
  return sharp(await developed(width, colours, light, shine, shift), { raw: { width, height: HEIGHT, channels: 3 } })
}

async function developed(
  width: number,
  colours: Buffer,
  light: Uint16Array,
  shine: Uint8Array,
  shift: Int8Array,
): Promise<Uint8ClampedArray> {
  const W = width / 2
  const picture = new Uint8ClampedArray(colours.length)
  await inBands(HEIGHT, (first, end) => {
    for (let y = first, to = first * width * 3; y < end; y++) {
      const row = (y >> 1) * W
      const next = y & 1 && y < HEIGHT - 2 ? W : 0
      for (let x = 0; x < width; x++, to += 3) {
        const at = row + (x >> 1)
        const beside = x & 1
        const shone = light[at]! + light[at + beside]! + light[at + next]! + light[at + next + beside]!
        let from = to + shift[at]! * 3
        if (from < 0 || from >= colours.length) from = to
        const noise = grain[(to + y * 7919) & 65_535]! + shine[at]!
        picture[to] = ((colours[from]! * shone) >> 13) + noise
        picture[to + 1] = ((colours[from + 1]! * shone) >> 13) + noise
        picture[to + 2] = ((colours[from + 2]! * shone) >> 13) + noise
      }
    }
  })
  return picture
}
