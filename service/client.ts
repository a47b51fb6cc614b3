import type { FastifyInstance } from 'fastify'
import { readFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.webmanifest': 'application/manifest+json',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
}
const PACKABLE = new Set(['.html', '.js', '.css', '.svg', '.webmanifest', '.wasm'])

/** Its name changes with what is in it. */
const isAsset = (path: string) => path.startsWith('/assets/')

type Packed = Record<'br' | 'gzip' | 'identity', Buffer>

/** Serves the built client: assets packed once and kept by the browser for good, any other path as the start page. */
export function serveClient(app: FastifyInstance, folder: string) {
  const files = new Map<string, Promise<Packed | undefined>>()

  async function load(path: string) {
    // The others keep their names when the client is built anew, and lead to the assets of their own build.
    if (!isAsset(path)) return pack(join(folder, path))
    let file = files.get(path)
    if (!file) files.set(path, (file = pack(join(folder, path))))
    const packed = await file
    // There is no end to the paths that lead nowhere.
    if (!packed) files.delete(path)
    return packed
  }

  app.get('/*', async (request, reply) => {
    const path = normalize(decodeURIComponent(request.url.split('?')[0]!))
    const asked = path === '/' || path.includes('..') ? undefined : await load(path)
    // What is missing on the server or among the assets is missing; anything else is a place inside the client.
    if (!asked && (path.startsWith('/ruv/') || extname(path))) return reply.code(404).send()
    const file = asked ?? (await load('/index.html'))
    if (!file) return reply.code(404).send('The client has not been built.')
    const accepted = String(request.headers['accept-encoding'] ?? '')
    const encoding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : 'identity'
    const isPacked = file[encoding] !== file.identity
    if (isPacked) reply.header('content-encoding', encoding)
    return reply
      .header('vary', 'accept-encoding')
      .header('cache-control', isAsset(path) ? 'public, max-age=31536000, immutable' : 'no-cache')
      .type(TYPES[asked ? extname(path) : '.html'] ?? 'application/octet-stream')
      .send(file[encoding])
  })
}

/** The build has packed them well already; without that, quickly now. */
async function pack(path: string): Promise<Packed | undefined> {
  const identity = await readFile(path).catch(() => undefined)
  if (!identity) return undefined
  if (!PACKABLE.has(extname(path))) return { br: identity, gzip: identity, identity }
  const quickly = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }
  const [br, gz] = await Promise.all([
    readFile(`${path}.br`).catch(() => promisify(brotliCompress)(identity, quickly)),
    promisify(gzip)(identity),
  ])
  return { br, gzip: gz, identity }
}
