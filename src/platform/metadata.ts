import { pictureType } from './pictureType'

type Bytes = Uint8Array<ArrayBuffer>

/** Each gives the parts of a file that stay; nothing when it has to be drawn anew. A file that is cut off throws. */
const FORMATS: Record<string, (file: Bytes) => Bytes[] | undefined> = {
  'image/jpeg': bareJpeg,
  'image/png': barePng,
  'image/webp': bareWebp,
  // No camera makes these: they tell nothing.
  'image/gif': (file) => [file],
}

/**
 * The same picture without what its file tells besides, such as where it was taken. How it is turned stays. Gives nothing
 * for a format or a file that this can't do.
 */
export async function withoutMetadata(file: Blob): Promise<Blob | undefined> {
  const type = (await pictureType(file)) ?? ''
  try {
    const parts = FORMATS[type]?.(new Uint8Array(await file.arrayBuffer()))
    return parts && new Blob(parts, { type })
  } catch {
    return undefined
  }
}

const viewOf = ({ buffer, byteOffset, byteLength }: Bytes) => new DataView(buffer, byteOffset, byteLength)
const textAt = (file: Bytes, at: number, length: number) => String.fromCharCode(...file.subarray(at, at + length))

/** JPEG's markers, each behind a 0xff. */
const [SCAN, END, COMMENT] = [0xda, 0xd9, 0xfe]
/** What programs add to a JPEG, as far as its colours need it. */
const JPEG_COLOURS = /^(\xe0..JFIF|\xe2..ICC_PROFILE|\xee..Adobe)/s
const EXIF = 'Exif\0\0'

function bareJpeg(file: Bytes) {
  const view = viewOf(file)
  const parts = [file.subarray(0, 2)]
  let at = 2
  while (at < file.length) {
    if (file[at] !== 0xff) return
    // Any number of 0xff may stand before a marker.
    while (file[at + 1] === 0xff) at++
    const marker = view.getUint8(at + 1)
    // Behind it some phones put a film, or the picture once more.
    if (marker === END) return [...parts, file.subarray(at, at + 2)]
    let end = at + 2 + view.getUint16(at + 2)
    if (marker === SCAN) end = endOfScan(file, end)
    const isAdded = marker === COMMENT || marker >> 4 === 0xe
    if (!isAdded || JPEG_COLOURS.test(textAt(file, at + 1, 14))) parts.push(file.subarray(at, end))
    else if (textAt(file, at + 4, 6) === EXIF) parts.push(turnNote(turnIn(file.subarray(at + 4, end))))
    at = end
  }
  return parts
}

/** A scan holds markers of its own: a zero, and 0xd0 to 0xd7 where it can be taken up again. */
function endOfScan(file: Bytes, start: number) {
  let at = file.indexOf(0xff, start)
  while (at >= 0 && (file[at + 1] === 0 || file[at + 1]! >> 3 === 0xd0 >> 3)) at = file.indexOf(0xff, at + 2)
  return at < 0 ? file.length : at
}

/** In which of eight ways a picture is turned or mirrored; 1 is as it stands. */
function turnIn(note: Bytes): number {
  const exif = textAt(note, 0, 6) === EXIF ? note.subarray(6) : note
  const view = viewOf(exif)
  const isLittle = exif[0] === 0x49
  const list = view.getUint32(4, isLittle)
  const entries = Array.from({ length: view.getUint16(list, isLittle) }, (_, index) => list + 2 + 12 * index)
  const turn = entries.find((entry) => view.getUint16(entry, isLittle) === 0x112)
  return turn ? view.getUint16(turn + 8, isLittle) : 1
}

/** A JPEG's note that says nothing but how it is turned. */
const turnNote = (turn: number) =>
  Uint8Array.of(
    ...[0xff, 0xe1, 0, 34, ...Array.from(EXIF, (character) => character.charCodeAt(0))],
    ...[0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1],
    ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, turn, 0, 0, 0, 0, 0, 0],
  )

/** Those that a PNG needs, and those of its colours, its size and its motion. */
const PNG_CHUNKS = /^([A-Z]...|tRNS|gAMA|cHRM|sRGB|iCCP|cICP|sBIT|bKGD|pHYs|acTL|fcTL|fdAT)$/

function barePng(file: Bytes) {
  const view = viewOf(file)
  const parts = [file.subarray(0, 8)]
  let at = 8
  while (at < file.length) {
    const name = textAt(file, at + 4, 4)
    const end = at + 12 + view.getUint32(at)
    if (name === 'eXIf' && turnIn(file.subarray(at + 8, end)) > 1) return
    if (PNG_CHUNKS.test(name)) parts.push(file.subarray(at, end))
    if (name === 'IEND') break
    at = end
  }
  return parts
}

const WEBP_CHUNKS = /^(VP8[ LX]|ALPH|ANIM|ANMF|ICCP)$/
/** The bits of the first chunk that say that there are notes. */
const WEBP_NOTES = 0b1100

function bareWebp(file: Bytes) {
  const view = viewOf(file)
  const head = file.slice(0, 12)
  const parts = [head]
  let at = 12
  while (at < file.length) {
    const name = textAt(file, at, 4)
    const size = view.getUint32(at + 4, true)
    const end = at + 8 + size + (size % 2)
    const chunk = file.slice(at, end)
    if (name === 'EXIF' && turnIn(chunk.subarray(8)) > 1) return
    if (name === 'VP8X') chunk[8]! &= ~WEBP_NOTES
    if (WEBP_CHUNKS.test(name)) parts.push(chunk)
    at = end
  }
  const length = parts.reduce((sum, part) => sum + part.length, 0)
  viewOf(head).setUint32(4, length - 8, true)
  return parts
}
