import type { AddressInfo } from 'node:net'
import { networkInterfaces } from 'node:os'
import { createApp, createFront } from './app'
import { DataFolderError } from './dataFolder'
import { findFault } from './passOn'

/** One that is empty counts as not set. On Windows, the blank before "&& npm start" is a part of it. */
const settings: NodeJS.ProcessEnv = Object.fromEntries(
  Object.entries(process.env)
    .map(([name, value]) => [name, value?.trim()])
    .filter(([, value]) => value),
)
const {
  PORT = '8080',
  HOST = '127.0.0.1',
  DATA_DIR = 'data',
  SMS_CODE,
  PUBLIC_URL,
  SERVER,
  FILES,
  UPDATE_URL,
  UPDATE_TIPS,
  PAYMENTS,
} = settings
const isDev = process.argv.includes('--dev')

function stop(message: string): never {
  console.error(message)
  process.exit(1)
}

// An update may lie in an iPhone's store, whose addresses begin with itms.
for (const [name, address] of Object.entries({ SERVER, PUBLIC_URL, UPDATE_URL })) {
  if (address && !(/^(https?|itms-\w+):\/\//i.test(address) && URL.canParse(address)))
    stop(`${name} is a whole address, such as https://example.com. This is none: ${address}`)
}

if (PUBLIC_URL && /[^/]/.test(new URL(PUBLIC_URL).pathname))
  stop(`PUBLIC_URL is an address without a folder: the client doesn't work in one. This has one: ${PUBLIC_URL}`)

const options = {
  dataDir: DATA_DIR,
  smsCode: SMS_CODE,
  publicUrl: PUBLIC_URL && new URL(PUBLIC_URL).origin,
  files: FILES?.toLowerCase().match(/[^\s,/]+/g) ?? [],
  updateUrl: UPDATE_URL,
  updateTips: UPDATE_TIPS,
  refusesPayments: PAYMENTS === 'refuse',
  clientDir: isDev ? undefined : 'build/client',
}
const app = await (SERVER ? createFront(SERVER, options) : createApp(options)).catch((error: Error) => {
  if (error instanceof DataFolderError) stop(error.message)
  throw error
})

if (isDev) {
  const { createServer } = await import('vite')
  // Vite serves nothing else: the data folder often lies beside these.
  const fs = { allow: ['src', 'public', 'node_modules'] }
  const vite = await createServer({
    // Strange names have been turned away before, by `receiveGuests`.
    server: { middlewareMode: true, ws: { server: app.server }, fs, allowedHosts: true },
    appType: 'spa',
    // The usual one writes a file, which starts this server anew in a folder with brackets in its name.
    configLoader: 'native',
  })
  // A browser that keeps the built client would go on with it at every start: this worker takes the other's place.
  const worker = `skipWaiting()
    onactivate = async () => (await clients.matchAll()).forEach((tab) => tab.navigate(tab.url))`
  app.get('/sw.js', (_, reply) => reply.type('text/javascript').send(worker))
  app.setNotFoundHandler((request, reply) => {
    if (request.url.startsWith('/ruv/')) return reply.code(404).send()
    reply.hijack()
    vite.middlewares(request.raw, reply.raw)
  })
  // Open browsers hold on to its socket, and with that to the server.
  app.addHook('preClose', () => vite.close())
}

try {
  await app.listen({ port: Number(PORT), host: HOST })
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException
  await app.close()
  stop(
    code === 'EADDRINUSE'
      ? `Port ${PORT} is taken. Choose another one with PORT, such as PORT=8081.`
      : `The server could not start: ${message}`,
  )
}

/** An address to type into a browser: where the server listens everywhere, one that a phone can reach. */
function reachable(host: string): string {
  if (host === '127.0.0.1') return 'localhost'
  if (host !== '0.0.0.0' && host !== '::') return host.includes(':') ? `[${host}]` : host
  const outside = Object.values(networkInterfaces()).flatMap((addresses) => addresses ?? [])
  return outside.find(({ family, internal }) => family === 'IPv4' && !internal)?.address ?? 'localhost'
}

// With PORT=0 the system has chosen one.
const { port } = app.server.address() as AddressInfo
const accounts = `13800000001  衣品工厂店      13800000002  南湖鞋包批发
  13800000003  转转小店        13800000004  新手小店
  密码 demo123`
console.log(`
  禾栈助手   http://${reachable(HOST)}:${port}

  ${SERVER ? `服务器     ${SERVER}` : accounts}
`)
if (SERVER) void findFault(SERVER).then((fault) => fault && console.error(fault))

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, async () => {
    await app.close()
    process.exit(0)
  })
}
