import sharp, { type Sharp } from 'sharp'

export const WIDTH = 1200
export const HEIGHT = 1600

/** The light is worked out at half the size: it is soft anyway. */
const [W, H] = [WIDTH / 2, HEIGHT / 2]

/** How far apart two heights are compared, so that a gentle slope shows in whole numbers. */
const REACH = 4

const svg = (width: number, height: number, body: string) =>
  Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${WIDTH} ${HEIGHT}">${body}</svg>`)

export interface Scene {
  /** Everything in its own colours, without light. */
  look: string
  /** Red: where goods are. Green: how high they rise, 128 being flat. */
  form: string
  /** What keeps the light off: from the goods, less red in the white; from the floor, less green. */
  shade: string
  /** How far the goods hang before the ground; 0 when they stand on it and bring their own shadow. */
  distance: number
  /** How much the cloth shines, 0 to 1. */
  gloss: number
}

/** Fine grain, as a photograph has it. */
const grain = Int8Array.from({ length: 65_536 }, () => (Math.random() + Math.random() - 1) * 7)

/** Lights the scene from the upper left, bends the cloth's pattern over its folds, and gives a picture of 1200 × 1600. */
export async function photograph({ look, form, shade, distance, gloss }: Scene): Promise<Sharp> {
  const heights = sharp(svg(W, H, `<rect width="100%" height="100%" fill="#004800"/>${form}`)).removeAlpha()
  const small = await heights.raw().toBuffer()
  const [colours, height, shadow, cast] = await Promise.all([
    sharp(svg(WIDTH, HEIGHT, look)).removeAlpha().raw().toBuffer(),
    sharp(small, { raw: { width: W, height: H, channels: 3 } }).extractChannel(1).blur(3.5).raw().toBuffer(),
    sharp(svg(W, H, `<rect width="100%" height="100%" fill="#fff"/>${shade}`)).removeAlpha().raw().toBuffer(),
    sharp(small, { raw: { width: W, height: H, channels: 3 } }).extractChannel(0).resize(W / 4, H / 4).blur(2 + distance / 6).resize(W, H).extractChannel(0).raw().toBuffer(),
  ])
  const light = new Uint8Array(W * H)
  const shift = new Int8Array(W * H)
  const behind = Math.round(distance / 2) * W + Math.round(distance / 3)
  for (let y = 0, at = 0; y < H; y++) {
    for (let x = 0; x < W; x++, at++) {
      const falloff = 1.06 - (x / W) * 0.08 - (y / H) * 0.1
      const covered = small[at * 3]! / 255
      if (covered < 1) {
        light[at] = 128 * falloff * (1 - (cast[at < behind ? x : at - behind]! / 255) * (distance ? 0.4 : 0)) * (0.4 + (shadow[at * 3 + (distance ? 0 : 1)]! / 255) * 0.6)
      }
      if (covered) {
        const across = (height[at + REACH] ?? 128) - (height[at - REACH] ?? 128)
        const slope = across * 0.75 + ((height[at + REACH * W] ?? 128) - (height[at - REACH * W] ?? 128)) * 0.66
        const shine = Math.max(0, slope - 9) * gloss * 0.012
        const lit = Math.min(255, 128 * falloff * (1 + slope * 0.01 + shine) * (0.25 + (shadow[at * 3]! / 255) * 0.75))
        light[at] = light[at]! + (lit - light[at]!) * covered
        // No pattern moves at the goods' rim, where it would let the ground in.
        shift[at] = across * Math.max(0, cast[at]! / 127 - 1) * 0.17
      }
    }
  }
  return sharp(develop(colours, light, shift), { raw: { width: WIDTH, height: HEIGHT, channels: 3 } })
}

function develop(colours: Buffer, light: Uint8Array, shift: Int8Array): Buffer {
  const picture = Buffer.allocUnsafe(colours.length)
  for (let y = 0, to = 0; y < HEIGHT; y++) {
    const row = (y >> 1) * W
    const next = y & 1 && y < HEIGHT - 2 ? W : 0
    for (let x = 0; x < WIDTH; x++) {
      const at = row + (x >> 1)
      const beside = x & 1
      const shone = light[at]! + light[at + beside]! + light[at + next]! + light[at + next + beside]!
      let from = to + shift[at]! * 3
      if (from < 0 || from >= colours.length) from = to
      const noise = grain[(to + y * 7919) & 65_535]!
      for (let part = 0; part < 3; part++) {
        const value = ((colours[from + part]! * shone) >> 9) + noise
        picture[to++] = value > 255 ? 255 : value < 0 ? 0 : value
      }
    }
  }
  return picture
}
