import statics from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { createHmac } from 'node:crypto'
import { copyFileSync, existsSync, mkdirSync } from 'node:fs'
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { dirname, join, resolve } from 'node:path'
import sharp from 'sharp'
import type { Store } from './database'
import { randomText } from './random'
import type { Service } from './service'
import { drawMark } from './watermark'

/** The widths that renditions come in; a request gets the next larger one. */
const WIDTHS = [240, 480, 720, 1080, 2000]

/** A picture that is another one with a number in it. */
interface Mark {
  of: string
  number: string
}

export class Pictures {
  /** What is being made at this moment: two requests at once make it once. */
  private readonly making = new Map<string, Promise<void>>()

  constructor(
    private readonly store: Store,
    private readonly folder: string,
    private readonly secret: () => string,
  ) {}

  async add(userId: number, mediaType: string, bytes: Buffer, key = randomText()) {
    await put(this.pathOf(key), bytes)
    this.note(key, userId, mediaType)
    return key
  }

  /** Removes what is there of a file that was never whole. */
  drop = (key: string) => rm(dirname(this.pathOf(key)), { recursive: true, force: true }).catch(() => {})

  /** Takes over a picture that comes with the server. */
  addDemo(userId: number, name: string) {
    const key = randomText()
    const path = this.pathOf(key)
    mkdirSync(dirname(path), { recursive: true })
    copyFileSync(new URL(`demo/pictures/${name}.webp`, import.meta.url), path)
    this.note(key, userId, 'image/webp')
    return key
  }

  /** The picture with the forwarder's number in it, which is drawn when it is first asked for. */
  marked(file: string, userId: number) {
    const number = String(userId).padStart(6, '0')
    const key = createHmac('sha256', this.secret()).update(`${file} ${userId}`).digest('hex').slice(0, 32)
    this.note(key, userId, 'image/jpeg', { of: file, number })
    return key
  }

  /** Where the stored file lies, or a rendition of it; `undefined` for a key that nobody was given. */
  async find(key: string, query = ''): Promise<{ type: string; path: string } | undefined> {
    const file = this.store.get<{ media_type: string; mark: string | null }>(
      'select media_type, mark from files where key = ?',
      key,
    )
    if (!file) return undefined
    const original = () => this.once(this.pathOf(key), () => this.mark(file.mark))
    const [, mode, width] = /^imageView2\/([13])\/w\/(\d+)/.exec(query) ?? []
    if (!mode || !file.media_type.startsWith('image/')) return { type: file.media_type, path: await original() }

    const size = WIDTHS.find((known) => known >= Number(width)) ?? WIDTHS.at(-1)!
    try {
      const path = await this.once(this.pathOf(key, `${mode}-${size}`), async () =>
        sharp(await readFile(await original()))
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
      return { type: 'image/jpeg', path }
    } catch {
      // What can't be scaled is shown as it was stored.
      return { type: file.media_type, path: await original() }
    }
  }

  /** The stored bytes. */
  async read(key: string): Promise<Buffer | undefined> {
    const file = await this.find(key)
    return file && readFile(file.path)
  }

  /** What the server has made; `isMarked`: from another picture. */
  all = () => this.store.all<{ key: string; isMarked: 0 | 1 }>('select key, mark is not null as isMarked from files')

  /** Waits until nothing is being made any more. */
  async finish() {
    while (this.making.size) await Promise.allSettled(this.making.values())
  }

  private note(key: string, user_id: number, media_type: string, mark?: Mark) {
    const file = { key, user_id, media_type, mark: mark ? JSON.stringify(mark) : null, created_at: Date.now() }
    this.store.insert('files', file, 'or ignore')
  }

  private async mark(mark: string | null): Promise<Buffer> {
    if (!mark) throw new Error('A stored file is missing')
    const { of, number }: Mark = JSON.parse(mark)
    return drawMark((await this.read(of))!, number)
  }

  /** Makes the file unless it is there. */
  private async once(path: string, make: () => Promise<Buffer>): Promise<string> {
    if (existsSync(path)) return path
    let made = this.making.get(path)
    if (!made) {
      made = make()
        .then((bytes) => put(path, bytes))
        .finally(() => this.making.delete(path))
      this.making.set(path, made)
    }
    await made
    return path
  }

  private pathOf(key: string, rendition = 'original') {
    return join(this.folder, key, rendition)
  }
}

/** The file is there whole or not at all. */
async function put(path: string, bytes: Buffer) {
  await mkdir(dirname(path), { recursive: true })
  const half = `${path}.${randomText(4)}`
  try {
    await writeFile(half, bytes)
    await rename(half, path)
  } catch (error) {
    // On a full disk it would take the room that the others need.
    await rm(half, { force: true })
    throw error
  }
}

export function servePictures(app: FastifyInstance, { pictures }: Service) {
  app.register(async (room) => {
    // Users have sent these files: none runs as a page of the server's, whatever it says that it is. Browsers need styles to
    // show a picture by itself.
    room.addHook('onRequest', async (_, reply) => {
      const others = reply.raw.getHeader('content-security-policy')
      reply.header('content-security-policy', `${others}; default-src 'none'; style-src 'unsafe-inline'; sandbox`)
    })
    // iPhones play nothing that doesn't come in ranges.
    await room.register(statics, { serve: false, contentType: false, maxAge: '1y', immutable: true })
    room.get<{ Params: { key: string } }>('/ruv/file/:key', async (request, reply) => {
      const file = await pictures.find(request.params.key, request.url.split('?')[1])
      if (!file) return reply.code(404).send()
      return reply.type(file.type).sendFile(resolve(file.path))
    })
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
      <rect width="240" height="240" fill="#e4e4e9"/><circle cx="120" cy="94" r="42" fill="#b9b9c2"/>
      <path d="M36 222a84 78 0 0 1 168 0v18H36z" fill="#b9b9c2"/></svg>`),
  )
    .png()
    .toBuffer()
