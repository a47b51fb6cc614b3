import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { afterEach, beforeEach } from 'vitest'
import { createApp } from './app'
import { Store } from './database'

type Fields = Record<string, string | number>
// Replies are looked at field by field.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Reply = any

/**
 * A server with fresh demo data for each test of the file. The SMS code that counts is 123456. `prepare` finds its data
 * folder empty.
 */
export function testServer(prepare = (_dataDir: string) => {}) {
  let dataDir: string
  let app: Awaited<ReturnType<typeof createApp>>
  const start = async () => (app = await createApp({ dataDir, smsCode: '123456' }))

  beforeEach(async () => {
    dataDir = await mkdtemp(join(tmpdir(), 'hezhan-service-'))
    prepare(dataDir)
    await start()
  })
  afterEach(async () => {
    await app.close()
    await rm(dataDir, { recursive: true })
  })

  const server = {
    /** `page`: the address that the client was opened at. */
    async ask(script: string, fields: Fields, page = 'http://localhost'): Promise<Reply> {
      const payload = new URLSearchParams(
        Object.entries(fields).map(([name, value]) => [name, String(value)]),
      ).toString()
      const type = 'application/x-www-form-urlencoded'
      const headers = { 'content-type': type, origin: page, host: new URL(page).host }
      return (await app.inject({ method: 'POST', url: `/ruv/${script}.php`, payload, headers })).json()
    },

    login: (userMobile: string, userPwd = 'demo123') =>
      server.ask('at_0217', { dt: 'dtUserLogin_0329', userMobile, userPwd }),

    get: (address: string, headers: Record<string, string> = {}) =>
      app.inject({ url: address.replace(/^https?:\/\/[^/]+/, ''), headers }),

    /** Sends text parts and a file, as clients do that don't say how much it will be. */
    async upload(fields: Fields, file?: Blob, script = 'upload7'): Promise<{ status: number; body: Reply }> {
      const form = new FormData()
      for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
      if (file) form.append('file', file, 'picture.jpg')
      const request = new Request('http://localhost/', { method: 'POST', body: form })
      const reply = await app.inject({
        method: 'POST',
        url: `/ruv/${script}.php`,
        payload: Readable.from([Buffer.from(await request.arrayBuffer())]),
        headers: { 'content-type': request.headers.get('content-type')! },
      })
      const isRecord = String(reply.headers['content-type']).includes('json')
      return { status: reply.statusCode, body: isRecord ? reply.json() : reply.body }
    },

    /** Changes the stored data behind the server's back. */
    change(work: (store: Store) => void) {
      const store = new Store(join(dataDir, 'hezhan.db'))
      work(store)
      store.close()
    },

    async restart() {
      await app.close()
      await start()
    },
  }
  return server
}
