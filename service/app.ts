import cors from '@fastify/cors'
import formbody from '@fastify/formbody'
import multipart from '@fastify/multipart'
import fastify, { type FastifyRequest } from 'fastify'
import { attributes } from './attributes'
import { categories } from './categories'
import { serveClient } from './client'
import { answerCommands } from './commands'
import { consignees } from './consignees'
import { contacts } from './contacts'
import { fillIn } from './demo/seed'
import { detail } from './detail'
import { editor } from './editor'
import { feed } from './feed'
import { forwarding } from './forwarding'
import { frame } from './frame'
import { messaging } from './messaging'
import { mine } from './mine'
import { orders } from './orders'
import { servePages } from './pages'
import { payments } from './payments'
import { servePictures } from './pictures'
import { servePush } from './push'
import { Service, type Settings } from './service'
import { shop } from './shop'
import { uploads } from './uploads'

export interface AppSettings extends Settings {
  /** Folder of the built client. */
  clientDir?: string
}

const LARGEST_UPLOAD = 30 * 1024 * 1024

export async function createApp({ clientDir, ...settings }: AppSettings) {
  const service = new Service(settings)
  fillIn(service)

  // Addresses carry session tokens behind the question mark.
  const serializers = { req: ({ method, url }: FastifyRequest) => ({ method, url: url.split('?')[0] }) }
  const app = fastify({
    logger: { level: 'error', serializers },
    bodyLimit: LARGEST_UPLOAD,
    forceCloseConnections: true,
  })
  app.addHook('onClose', async () => {
    await service.pictures.finish()
    service.store.close()
  })
  await app.register(cors)
  await app.register(formbody)
  await app.register(multipart, { limits: { fileSize: LARGEST_UPLOAD, files: 1, fieldSize: LARGEST_UPLOAD } })

  answerCommands(app, service, [
    frame,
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
  ])
  servePictures(app, service)
  servePages(app, service)
  servePush(app)
  if (clientDir) serveClient(app, clientDir)
  return app
}
