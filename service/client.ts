import statics from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { extname, join, resolve } from 'node:path'

/** Serves the built client, packed as the build has left it; any path that isn't a file as the start page. */
export async function serveClient(app: FastifyInstance, folder: string) {
  const root = resolve(folder)
  const assets = join(root, 'assets')
  await app.register(statics, {
    root,
    preCompressed: true,
    allowedPath: (path) => !path.includes('..'),
    cacheControl: false,
    setHeaders(reply, path) {
      // The names of the assets change with what is in them.
      const isAsset = path.startsWith(assets)
      reply.setHeader('cache-control', isAsset ? 'public, max-age=31536000, immutable' : 'no-cache')
    },
  })
  app.setNotFoundHandler((request, reply) => {
    const path = request.url.split('?')[0]!
    // What is missing on the server or among the assets is missing; anything else is a place inside the client.
    if (path.startsWith('/ruv/') || extname(path)) reply.code(404).send()
    else reply.sendFile('index.html')
  })
}
