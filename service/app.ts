import compress from '@fastify/compress'
import formbody from '@fastify/formbody'
import multipart from '@fastify/multipart'
import fastify, { type FastifyRequest } from 'fastify'
import { constants } from 'node:zlib'
import { attributes } from './attributes'
import { categories } from './categories'
import { serveClient } from './client'
import { answerCommands } from './commands'
import { consignees } from './consignees'
import { contacts } from './contacts'
import { fillIn } from './demo/seed'
import { detail } from './detail'
import { editor } from './editor'
import { fetchElsewhere } from './elsewhere'
import { feed } from './feed'
import { forwarding } from './forwarding'
import { receiveGuests } from './guests'
import { messaging } from './messaging'
import { mine } from './mine'
import { olderItems } from './olderItems'
import { orders } from './orders'
import { servePages } from './pages'
import { passOn } from './passOn'
import { payments } from './payments'
import { servePictures } from './pictures'
import { profiles } from './profiles'
import { servePush } from './push'
import { Service, type Settings } from './service'
import { shop } from './shop'
import { signIn } from './signIn'
import { tidyUploads, uploads } from './uploads'
import { serveWeidian } from './weidian'

interface ClientSettings extends Pick<Settings, 'publicUrl'> {
  /** Folder of the built client. */
  clientDir?: string
  /** Hosts whose files the client may have through this server, where the browser lets it read none of theirs. */
  files?: string[]
}

const LARGEST_UPLOAD = 30 * 1024 * 1024

/** What hands out the client, whoever answers it. */
async function newApp({ clientDir, files = [], publicUrl }: ClientSettings) {
  const app = fastify({
    logger: {
      level: 'error',
      // Addresses carry session tokens behind the question mark.
      serializers: { req: ({ method, url }: FastifyRequest) => ({ method, url: url.split('?')[0] }) },
      hooks: {
        /** A client that leaves while its answer is being compressed is no error of the server's. */
        logMethod(entry, log) {
          const [error] = entry as [Error & { err?: Error }]
          if (!/premature close/i.test((error.err ?? error).message)) log.apply(this, entry)
        },
      },
    },
    bodyLimit: LARGEST_UPLOAD,
    // An export to the outside shop platform has the item's whole text in its address.
    http: { maxHeaderSize: 128 * 1024 },
    forceCloseConnections: true,
  })
  app.addHook('onRequest', async (_, reply) => {
    // Answers may be compressed: caches have to tell the two apart.
    reply.header('vary', 'accept-encoding')
    // Proxies often ask in HTTP/1.0. Without chunks, half a file would pass there for a whole one.
    reply.raw.useChunkedEncodingByDefault = true
  })
  receiveGuests(app, { publicUrl })
  // Pictures and the client's own files come packed already.
  await app.register(compress, {
    encodings: ['br', 'gzip'],
    brotliOptions: { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } },
  })
  fetchElsewhere(app, files)
  if (clientDir) await serveClient(app, clientDir)
  return app
}

/** Stands the client in front of a server that is there already. */
export async function createFront(server: string, settings: ClientSettings) {
  const app = await newApp(settings)
  await passOn(app, server)
  return app
}

/** The local server, with data of its own. */
export async function createApp(settings: ClientSettings & Settings) {
  const service = new Service(settings)
  await fillIn(service)
  await tidyUploads(service)

  const app = await newApp(settings)
  app.addHook('onClose', () => service.close())
  await app.register(formbody)
  // An item may have hundreds of specification rows, of four fields each.
  const limits = { fileSize: LARGEST_UPLOAD, files: 1, fieldSize: LARGEST_UPLOAD, fields: 10_000, parts: 10_001 }
  await app.register(multipart, { limits })

  answerCommands(app, service, [
    signIn,
    feed,
    shop,
    attributes,
    categories,
    detail,
    editor,
    forwarding,
    uploads,
    contacts,
    mine,
    orders,
    consignees,
    messaging,
    payments,
    profiles,
    olderItems,
  ])
  servePictures(app, service)
  servePages(app, service)
  servePush(app, settings)
  serveWeidian(app, service)
  return app
}
