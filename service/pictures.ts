import type { FastifyInstance } from 'fastify'
import { createHmac } from 'node:crypto'
import { existsSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { drawAvatar, drawGoods } from './demo/drawing'
import type { Recipe } from './demo/drawing/recipe'
import { randomText, type Service } from './service'
import { drawMark } from './watermark'

/** How a file's bytes come about when it is first asked for. */
type Making = { draw: Recipe } | { avatar: number } | { mark: string; of: string }

/** The widths that renditions come in; a request gets the next larger one. */
const WIDTHS = [240, 480, 720, 1080, 2000]

export class Pictures {
  private readonly folder: string
  /** What is being made at this moment: two requests at once make it once. */
  private readonly making = new Map<string, Promise<Buffer>>()

  constructor(private readonly service: Service) {
    this.folder = join(service.settings.dataDir, 'files')
  }

  async add(userId: number, mediaType: string, bytes: Buffer, key = randomText()) {
    await put(this.pathOf(key), bytes)
    this.note(key, userId, mediaType)
    return key
  }

  /** A file that is made on its first request. */
  plan(userId: number, making: Making, key = randomText()) {
    this.note(key, userId, 'image/jpeg', making)
    return key
  }

  /** The picture with the forwarder's number in it. */
  marked(file: string, userId: number) {
    const key = createHmac('sha256', this.service.secret('marks'))
      .update(`${file} ${userId}`)
      .digest('hex')
      .slice(0, 32)
    return this.plan(userId, { mark: String(userId).padStart(6, '0'), of: file }, key)
  }

  /** The stored bytes, or a rendition of them; `undefined` for a key that nobody was given. */
  async read(key: string, query = ''): Promise<{ type: string; bytes: Buffer } | undefined> {
    const file = this.service.store.get<{ media_type: string; recipe: string | null }>(
      'select media_type, recipe from files where key = ?',
      key,
    )
    if (!file) return undefined
    const original = () => this.once(this.pathOf(key), () => this.make(file.recipe))
    const [, mode, width] = /^imageView2\/([13])\/w\/(\d+)/.exec(query) ?? []
    if (!mode || !file.media_type.startsWith('image/')) return { type: file.media_type, bytes: await original() }

    const size = WIDTHS.find((known) => known >= Number(width)) ?? WIDTHS.at(-1)!
    try {
      const bytes = await this.once(this.pathOf(key, `${mode}-${size}`), async () =>
        sharp(await original())
          .rotate()
          .resize({
            width: size,
            height: size,
            fit: mode === '1' ? 'cover' : 'outside',
            withoutEnlargement: mode === '3',
          })
          .flatten({ background: '#fff' })
          .jpeg({ quality: 85, progressive: true })
          .toBuffer(),
      )
      return { type: 'image/jpeg', bytes }
    } catch {
      // What can't be scaled is shown as it was stored.
      return { type: file.media_type, bytes: await original() }
    }
  }

  /** Waits until nothing is being made any more. */
  async finish() {
    while (this.making.size) await Promise.allSettled(this.making.values())
  }

  private note(key: string, userId: number, mediaType: string, making?: Making) {
    this.service.store.run(
      'insert or ignore into files values (?, ?, ?, ?, ?)',
      key,
      userId,
      mediaType,
      making ? JSON.stringify(making) : null,
      Date.now(),
    )
  }

  private async make(recipe: string | null): Promise<Buffer> {
    if (!recipe) throw new Error('A stored file is missing')
    const making: Making = JSON.parse(recipe)
    if ('draw' in making) return drawGoods(making.draw)
    if ('avatar' in making) return drawAvatar(making.avatar)
    return drawMark((await this.read(making.of))!.bytes, making.mark)
  }

  private async once(path: string, make: () => Promise<Buffer>): Promise<Buffer> {
    if (existsSync(path)) return readFile(path)
    let made = this.making.get(path)
    if (!made) {
      made = make()
        .then(async (bytes) => {
          await put(path, bytes)
          return bytes
        })
        .finally(() => this.making.delete(path))
      this.making.set(path, made)
    }
    return made
  }

  private pathOf(key: string, rendition = 'original') {
    return join(this.folder, key, rendition)
  }
}

/** The file is there whole or not at all. */
async function put(path: string, bytes: Buffer) {
  await mkdir(dirname(path), { recursive: true })
  const half = `${path}.${randomText(4)}`
  await writeFile(half, bytes)
  await rename(half, path)
}

export function servePictures(app: FastifyInstance, { pictures }: Service) {
  app.get<{ Params: { key: string } }>('/ruv/file/:key', async (request, reply) => {
    const query = request.url.split('?')[1] ?? ''
    const file = await pictures.read(request.params.key, query)
    if (!file) return reply.code(404).send()
    return reply
      .type(file.type)
      .header('cache-control', 'public, max-age=31536000, immutable')
      .header('x-content-type-options', 'nosniff')
      .send(file.bytes)
  })

  app.get('/ruv/img/default_tx.png', async (_request, reply) =>
    reply
      .type('image/png')
      .header('cache-control', 'public, max-age=86400')
      .send(await defaultAvatar()),
  )
}

export const defaultAvatar = () =>
  sharp(
    Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240">
      <rect width="240" height="240" fill="#d9dade"/><circle cx="120" cy="94" r="42" fill="#fff"/>
      <path d="M36 222a84 78 0 0 1 168 0v18H36z" fill="#fff"/></svg>`),
  )
    .png()
    .toBuffer()
