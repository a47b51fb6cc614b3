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

async function textPicture(text: string, size: number, colour: string): Promise<Buffer> {
  const plain = text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const options = { width: INNER, wrap: 'word-char', rgba: true, dpi: 72, spacing: Math.round(size * 0.5) } as const
  return sharp({ text: { ...options, text: `<span foreground="${colour}">${plain}</span>`, font: `sans ${size}` } })
    .png()
    .toBuffer()
}

/** Without a font for them all signs are the same empty box. */
export async function hasChineseFont() {
  const [first, second] = await Promise.all(
    ['一', '国'].map(async (sign) => (await sharp(await textPicture(sign, 40, '#000')).metadata()).height),
  )
  return first !== second
}

/** The article as one picture, with the card of whoever shares it at the end. */
export async function drawArticle(service: Service, article: Article, card?: Buffer): Promise<Buffer | undefined> {
  if (!(await hasChineseFont())) return undefined
  const pieces: OverlayOptions[] = []
  let height = MARGIN
  async function put(input: Buffer, gap: number, left = MARGIN) {
    pieces.push({ input, left, top: height })
    height += (await sharp(input).metadata()).height + gap
  }

  await put(await textPicture(article.name, 56, '#1c1c1f'), 24)
  await put(await textPicture(displayTime(article.created_at).slice(0, 10), 28, '#8a8a93'), 48)
  for (const { text, file } of article.parts) {
    if (text?.trim()) await put(await textPicture(text, 36, '#33333a'), 32)
    const picture = file && (await service.pictures.read(file))
    if (picture) await put(await sharp(picture.bytes).rotate().resize(INNER).png().toBuffer(), 48)
  }
  if (card) await put(await sharp(card).resize(CARD).toBuffer(), 0, (WIDTH - CARD) / 2)
  return sharp({ create: { width: WIDTH, height: height + MARGIN, channels: 3, background: '#fff' } })
    .composite(pieces)
    .jpeg({ quality: 85 })
    .toBuffer()
}
