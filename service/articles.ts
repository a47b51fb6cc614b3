import sharp, { type OverlayOptions } from 'sharp'
import { paragraphsOf, picturesOf, SLOTS } from './items'
import type { Service } from './service'
import { displayTime } from './time'

export interface Article {
  id: number
  name: string
  created_at: number
  /** Each text stands above its picture. */
  parts: { text?: string; file?: string }[]
}

export function findArticle(service: Service, id: number): Article | undefined {
  const article = service.store.get<Omit<Article, 'parts'>>(
    "select id, name, created_at from items where id = ? and kind = '4' and deleted = 0",
    id || 0,
  )
  if (!article) return undefined
  const texts = paragraphsOf(service, id)
  const files = new Map(picturesOf(service, id).map(({ slot, file }) => [slot, file]))
  return { ...article, parts: SLOTS.map((slot) => ({ text: texts.get(slot), file: files.get(slot) })) }
}

const WIDTH = 1080
const MARGIN = 64
const INNER = WIDTH - 2 * MARGIN
const CARD = 420
/** A narrow strip is not drawn at full width: it would have no end. */
const HIGHEST_PICTURE = 10 * INNER
/** Of a whole article: a JPEG has no room for more. */
const HIGHEST = 65_000

const isVisible = (text: string) => /[^\s\p{Cc}\p{Cf}]/u.test(text)

async function textPicture(text: string, size: number, colour: string): Promise<Buffer> {
  const plain = text.replaceAll('\0', '').replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const options = { width: INNER, wrap: 'word-char', rgba: true, dpi: 72, spacing: Math.round(size * 0.5) } as const
  return sharp({ text: { ...options, text: `<span foreground="${colour}">${plain}</span>`, font: `sans ${size}` } })
    .png()
    .toBuffer()
}

/** A text in pieces of at most 300 lines: much more can't be drawn at once. */
function piecesOf(text: string, size: number): string[] {
  const line = Math.floor(INNER / size)
  const piece = new RegExp(`(?:[^\\n]{0,${line}}\\n|[^\\n]{1,${line}}){1,300}`, 'gu')
  return (text.match(piece) ?? []).map((found) => found.replace(/\r?\n$/, '')).filter(isVisible)
}

/** Without a font for them all signs are the same empty box. */
export async function hasChineseFont() {
  const [first, second] = await Promise.all(
    ['一', '国'].map(async (sign) => (await sharp(await textPicture(sign, 40, '#000')).metadata()).height),
  )
  return first !== second
}

interface Piece {
  input: Buffer
  width: number
  left: number
  top: number
}

/** What stands in the article's picture, from top to bottom, and how high that is. */
async function layOut(service: Service, article: Article, card?: Buffer) {
  const pieces: Piece[] = []
  let height = MARGIN

  async function put(input: Buffer, { isCentred = false } = {}) {
    const size = await sharp(input).metadata()
    pieces.push({ input, width: size.width, left: isCentred ? (WIDTH - size.width) / 2 : MARGIN, top: height })
    height += size.height
  }
  async function write(text: string, size: number, colour: string, gap: number) {
    const texts = piecesOf(text, size)
    for (const [index, piece] of texts.entries()) {
      if (index) height += size * 0.5
      await put(await textPicture(piece, size, colour))
    }
    if (texts.length) height += gap
  }

  await write(article.name, 56, '#1c1c1f', 24)
  await write(displayTime(article.created_at).slice(0, 10), 28, '#8a8a93', 48)
  for (const { text, file } of article.parts) {
    if (text) await write(text, 36, '#33333a', 32)
    const picture = file && (await service.pictures.read(file))
    if (!picture) continue
    const fitting = sharp(picture).rotate().resize(INNER, HIGHEST_PICTURE, { fit: 'inside' })
    await put(await fitting.png().toBuffer(), { isCentred: true })
    height += 48
  }
  if (card) await put(await sharp(card).resize(CARD).toBuffer(), { isCentred: true })
  return { pieces, height: height + MARGIN }
}

/**
 * The article as one picture, with the card of whoever shares it at the end. One that is too long for a picture of the
 * usual width gets a narrower one.
 */
export async function drawArticle(service: Service, article: Article, card?: Buffer): Promise<Buffer | undefined> {
  if (!(await hasChineseFont())) return undefined
  const { pieces, height } = await layOut(service, article, card)
  const scale = Math.min(1, HIGHEST / height)
  const scaled = (length: number) => Math.max(1, Math.round(length * scale))
  const overlays = pieces.map(async ({ input, width, left, top }): Promise<OverlayOptions> => ({
    input: scale < 1 ? await sharp(input).resize(scaled(width)).toBuffer() : input,
    left: scaled(left),
    top: scaled(top),
  }))
  return sharp({ create: { width: scaled(WIDTH), height: scaled(height), channels: 3, background: '#fff' } })
    .composite(await Promise.all(overlays))
    .jpeg({ quality: 85 })
    .toBuffer()
}
