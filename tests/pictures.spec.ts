/*
 * Runs `preparePicture` in a browser and examines what it returns with sharp, outside the browser.
 * Pictures go in as base64 text, and the results come back as plain numbers or as a type, because
 * `evaluate` cannot carry a blob across. One test follows size, direction and background with and
 * without `OffscreenCanvas`; the other asks when a file may keep its format.
 */
import sharp, { type Sharp } from 'sharp'
import { expect, test } from './modules'

const asText = async (picture: Sharp) => (await picture.toBuffer()).toString('base64')

/** A photo that was taken sideways: red above, blue below. */
const sideways = async () => {
  const blue = { create: { width: 400, height: 600, channels: 3, background: '#00f' } } as const
  const red = { create: { width: 400, height: 300, channels: 3, background: '#f00' } } as const
  const upright = await sharp(blue)
    .composite([{ input: red, top: 0, left: 0 }])
    .png()
    .toBuffer()
  // The stored pixels are 600 by 400 with red on the left, and orientation 6 tells a viewer to
  // turn them a quarter clockwise. Code that ignores the tag would give a wide picture.
  return asText(sharp(upright).rotate(-90).withMetadata({ orientation: 6 }).jpeg())
}

for (const phone of ['a phone that draws in workers', 'an older phone'])
  test(`pictures become upright JPEGs on white, on ${phone}`, async ({ page, load }) => {
    // It has to be registered before `load`, so that the page's scripts already find the class
    // missing.
    if (phone === 'an older phone') await page.addInitScript(() => Reflect.deleteProperty(window, 'OffscreenCanvas'))
    const pictures = await load('pictures')
    const prepare = async (content: string) => {
      const prepared = await pictures.evaluate(async ({ preparePicture }, content) => {
        const file = await (await fetch(`data:;base64,${content}`)).blob()
        // The size of the result tells which step was taken: 400 by 600 would be the first, 200 by
        // 300 the second, and 1 by 1 the third.
        const result = await preparePicture(file, [
          { fit: (picture) => ({ ...picture, quality: 0.9 }), enough: 100 },
          { fit: ({ width, height }) => ({ width: width / 2, height: height / 2, quality: 0.9 }), enough: 100_000 },
          { fit: () => ({ width: 1, height: 1, quality: 0.9 }) },
        ])
        return [...new Uint8Array(await result.arrayBuffer())]
      }, content)
      const { data, info } = await sharp(Buffer.from(prepared)).raw().toBuffer({ resolveWithObject: true })
      // The first pixel of a row, at three bytes a pixel: in a picture 200 wide, row 299 starts at
      // byte 179400.
      const colour = (row: number) => [...data.subarray(row * info.width * 3, row * info.width * 3 + 3)]
      return { width: info.width, height: info.height, top: colour(0), bottom: colour(info.height - 1) }
    }

    // 254 instead of 255 is what JPEG's rounding leaves of a pure colour.
    expect(await prepare(await sideways())).toEqual({ width: 200, height: 300, top: [254, 0, 0], bottom: [0, 0, 254] })
    const clear = sharp({ create: { width: 60, height: 80, channels: 4, background: '#0000' } }).png()
    // JPEG has no transparency. The clear pixels are black underneath, so white shows that a
    // background was laid below them.
    expect(await prepare(await asText(clear))).toMatchObject({ width: 30, height: 40, top: [255, 255, 255] })
    await expect(prepare(Buffer.from('no picture').toString('base64'))).rejects.toThrow()
    // The one that failed leaves the way free.
    expect(await prepare(await asText(clear))).toMatchObject({ width: 30 })
  })

test('a picture that may stay as it is does, unless only some phones show its format', async ({ load }) => {
  const pictures = await load('pictures')
  const typeOf = (content: string) =>
    pictures.evaluate(async ({ preparePicture }, content) => {
      // The address names no media type, so the format has to be found from the bytes.
      const file = await (await fetch(`data:;base64,${content}`)).blob()
      // The first step has no `fit`, which lets a PNG through as it is. A bitmap is not accepted
      // there and is redrawn by the second.
      const result = await preparePicture(file, [{}, { fit: (picture) => ({ ...picture, quality: 0.9 }) }])
      return result.type
    }, content)
  const clear = sharp({ create: { width: 2, height: 2, channels: 4, background: '#0000' } }).png()
  expect(await typeOf(await asText(clear))).toBe('image/png')
  const bitmap = Buffer.from(
    '424d3a0000000000000036000000280000000100000001000000010018000000000004000000130b0000130b000000000000000000002030ff00',
    'hex',
  )
  expect(await typeOf(bitmap.toString('base64'))).toBe('image/jpeg')
})
