/*
 * Builds small photos that carry a camera model, a place and an XMP note, strips them with
 * `withoutMetadata`, and reads the results again with sharp. Damaged output would fail there, and
 * raw pixels are compared with those of the input. Inputs that must be refused come last.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { withoutMetadata } from './metadata'

/** A photo that tells where and with what it was taken. */
const photo = (format: 'jpeg' | 'png' | 'webp', orientation: number) =>
  sharp({ create: { width: 60, height: 40, channels: 4, background: '#f80a' } })
    .withMetadata({ orientation })
    .withExif({ IFD0: { Model: 'Phone 7' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '23/1 7/1 0/1' } })
    .withXmp('<x:xmpmeta xmlns:x="adobe:ns:meta/">Phone 7</x:xmpmeta>')
    .toFormat(format, { progressive: true })
    .toBuffer()

const bare = async (...content: BlobPart[]) => {
  const result = await withoutMetadata(new Blob(content))
  return result && Buffer.from(await result.arrayBuffer())
}

test.each([
  ['jpeg', 1],
  ['jpeg', 6],
  ['png', 1],
  ['webp', 1],
] as const)('a %s turned %i ways keeps its pixels, colours and turn, and tells nothing else', async (format, turn) => {
  const before = await photo(format, turn)
  // The text behind the picture stands for what phones append; it has to go as well.
  const after = (await bare(new Uint8Array(before), 'Phone 7 film'))!
  expect(before.includes('Phone 7')).toBe(true)
  expect(after.includes('Phone 7')).toBe(false)
  const { icc, exif = [], xmp, orientation = 1 } = await sharp(after).metadata()
  expect(icc).toEqual((await sharp(before).metadata()).icc)
  expect([xmp, orientation]).toEqual([undefined, turn])
  // A JPEG keeps a turn note of 6 + 10 + 16 = 32 bytes; the other formats keep none, so the
  // defaults apply.
  expect(exif.length).toBeLessThan(40)
  expect(await sharp(after, { failOn: 'warning' }).raw().toBuffer()).toEqual(await sharp(before).raw().toBuffer())
})

test('a note that is padded goes, too', async () => {
  const before = await photo('jpeg', 6)
  // Four bytes back from the text, past the length and the marker, so that the extra 0xff lands
  // right before the marker.
  const at = before.indexOf('Exif') - 4
  const after = (await bare(
    new Uint8Array(before.subarray(0, at)),
    Uint8Array.of(0xff),
    new Uint8Array(before.subarray(at)),
  ))!
  expect(after.includes('Phone 7')).toBe(false)
  expect(await sharp(after).metadata()).toMatchObject({ width: 60, orientation: 6 })
})

test('a format that it doesn’t know and a PNG on its side are left to be drawn anew', async () => {
  // `pictureType` knows this beginning as a BMP, but `FORMATS` has no entry for it.
  expect(await bare('BM, a picture')).toBeUndefined()
  expect(await bare(new Uint8Array(await photo('png', 6)))).toBeUndefined()
})
