/*
 * Checks the bitmap's byte layout, its pixel access and its way to base64 text and back, including
 * what is refused.
 */
import { expect, test } from 'vitest'
import { BitMap, BitMapFormat } from './BitMap'

const created = (width: number, height: number, colour: number) => {
  const picture = new BitMap()
  picture.create(width, height, colour)
  return picture
}

// Rows are padded to four bytes: width 3 needs 9, takes 12, and 54 + 12 = 66.
test.each([
  { width: 1, height: 1, length: 58 },
  { width: 3, height: 1, length: 66 },
  { width: 4, height: 2, length: 78 },
  { width: 0, height: 5, length: 54 },
])('a picture of $width × $height takes $length bytes', ({ width, height, length }) => {
  const picture = created(width, height, 0xffffff)
  expect(picture.data).toHaveLength(length)
  expect(picture.getHeaderValue(BitMapFormat.bfSize)).toBe(length)
  expect(picture.getHeaderValue(BitMapFormat.biSizeImage)).toBe(length - 54)
})

test('a pixel stands in its place, lowest row and lowest byte first', () => {
  const picture = created(2, 2, 0)
  picture.setPixel(0, 0, 0x112233)
  // Row 0 comes after the lower row's 8 bytes, so it starts at 54 + 8 = 62.
  expect(picture.getBitmapBytes(62, 4)).toEqual([0x33, 0x22, 0x11, 0])
  expect(picture.getPixel(0, 0)).toEqual([0x11, 0x22, 0x33])
  // Unchecked, x = 2 would write into the row's padding.
  expect(() => picture.setPixel(2, 0, 1)).toThrow()
  expect(() => new BitMap().getPixel(0, 0)).toThrow()
})

test('a picture comes back from its text, and can be changed further', () => {
  const picture = created(100, 100, 1)
  picture.create(3, 2, 0x102030)
  const text = picture.toBase64().replace('data:image/bmp;base64,', '')
  expect(text).toHaveLength(Math.ceil(78 / 3) * 4)

  const copy = new BitMap()
  copy.fromBase64(text)
  copy.setPixel(1, 1, 0xffffff)
  expect([copy.width, copy.height, copy.getPixel(2, 1), copy.getPixel(1, 1)]).toEqual([
    3,
    2,
    [0x10, 0x20, 0x30],
    [255, 255, 255],
  ])
  // The first fails for its length of 103, the second for yielding 3 bytes, less than a header.
  for (const broken of [text.slice(1), 'QUJD']) expect(() => copy.fromBase64(broken)).toThrow()
  // Both checks precede the assignments, so a refused text leaves the earlier picture in place.
  expect(copy.width).toBe(3)
})
