/** The header's fields: where each begins, and its length in bytes. */
export const BitMapFormat = {
  bfType: [0, 2],
  bfSize: [2, 4],
  bfReserved: [6, 4],
  bfOffBits: [10, 4],
  biSize: [14, 4],
  biWidth: [18, 4],
  biHeight: [22, 4],
  biPlanes: [26, 2],
  biBitCount: [28, 2],
  biCompression: [30, 4],
  biSizeImage: [34, 4],
  biXPelsPerMeter: [38, 4],
  biYPelsPerMeter: [42, 4],
  biClrUsed: [46, 4],
  biClrImportant: [50, 4],
} as const
type Field = (typeof BitMapFormat)[keyof typeof BitMapFormat]

const HEADER = 54

/** A row's length in the file: whole groups of four bytes. */
const strideOf = (width: number) => Math.floor((width * 24 + 31) / 32) * 4

/** An uncompressed picture, pixel by pixel. Colours are numbers such as 0xff8800. */
export class BitMap {
  width = 0
  height = 0
  private file: Uint8Array | undefined

  /** The whole file, once there is one. */
  get data(): Uint8Array {
    if (!this.file) throw new Error('There is no picture yet')
    return this.file
  }

  create(width: number, height: number, colour: number) {
    const size = strideOf(width) * height
    Object.assign(this, { width, height, file: new Uint8Array(HEADER + size) })
    this.setHeaderValue(BitMapFormat.bfType, 0x4d42)
    this.setHeaderValue(BitMapFormat.bfSize, HEADER + size)
    this.setHeaderValue(BitMapFormat.bfOffBits, HEADER)
    this.setHeaderValue(BitMapFormat.biSize, 40)
    this.setHeaderValue(BitMapFormat.biWidth, width)
    this.setHeaderValue(BitMapFormat.biHeight, height)
    this.setHeaderValue(BitMapFormat.biPlanes, 1)
    this.setHeaderValue(BitMapFormat.biBitCount, 24)
    this.setHeaderValue(BitMapFormat.biSizeImage, size)
    if (!colour) return
    for (let y = 0; y < height; y++) for (let x = 0; x < width; x++) this.setPixel(x, y, colour)
  }

  setPixel(x: number, y: number, colour: number) {
    this.setBitmapBytes(colour, this.placeOf(x, y), 3)
  }

  getPixel(x: number, y: number) {
    return this.getBitmapBytes(this.placeOf(x, y), 3).reverse()
  }

  /** The file begins with the lowest row. */
  private placeOf(x: number, y: number) {
    if (!(x >= 0 && x < this.width && y >= 0 && y < this.height)) throw new RangeError(`No pixel at ${x}, ${y}`)
    return HEADER + (this.height - 1 - y) * strideOf(this.width) + 3 * x
  }

  setHeaderValue([start, length]: Field, value: number) {
    this.setBitmapBytes(value, start, length)
  }

  getHeaderValue([start, length]: Field) {
    return this.getBitmapBytes(start, length).reduceRight((value, byte) => value * 256 + byte, 0)
  }

  /** The lowest byte comes first. */
  setBitmapBytes(value: number, start: number, count: number) {
    for (let at = 0; at < count; at++) this.data[start + at] = value >>> (8 * at)
  }

  getBitmapBytes(start: number, count: number) {
    return [...this.data.subarray(start, start + count)]
  }

  /** The file as the text of a data address. */
  toBase64() {
    return `data:image/bmp;base64,${btoa(Array.from(this.data, (byte) => String.fromCharCode(byte)).join(''))}`
  }

  /** Takes over a file from its bare text, without what stands before it in a data address. */
  fromBase64(text: string) {
    if (text.length % 4) throw new Error('The text is not whole')
    const file = Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
    if (file.length < HEADER) throw new Error('The text holds no picture')
    this.file = file
    this.width = this.getHeaderValue(BitMapFormat.biWidth)
    this.height = this.getHeaderValue(BitMapFormat.biHeight)
  }
}
