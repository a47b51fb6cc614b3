import { once } from 'node:events'
import { createServer, type IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, test } from 'vitest'
import { createFront } from './app'

test('the server behind hears nothing of the page, and its answers come as they are, without leading away', async () => {
  let heard: IncomingHttpHeaders = {}
  let size = 0
  const server = createServer(async (request, response) => {
    heard = request.headers
    for await (const part of request) size += part.length
    const { port } = server.address() as AddressInfo
    if (request.url === '/shop/ruv/upload7.php') response.writeHead(200, { 'set-cookie': 'a=1' }).end('ok')
    else if (request.url === '/shop/ruv/at_new.php?a|b') response.writeHead(400).end('{"msg":"不行"}')
    else response.writeHead(302, { location: `http://127.0.0.1:${port}/shop/ruv/help.php?s=1` }).end()
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const app = await createFront(`http://127.0.0.1:${(server.address() as AddressInfo).port}/shop/`, {})
  const client = await app.listen({ port: 0, host: '127.0.0.1' })

  // Larger than the local server takes.
  const file = new Blob([new Uint8Array(31 * 1024 * 1024)])
  const ofThePage = { origin: client, referer: `${client}/`, cookie: 'of=another', 'sec-fetch-site': 'same-origin' }
  const upload = await fetch(`${client}/ruv/upload7.php`, { method: 'POST', body: file, headers: ofThePage })
  expect([upload.status, upload.headers.get('set-cookie'), await upload.text()]).toEqual([200, null, 'ok'])
  expect(size).toBe(file.size)
  for (const name of Object.keys(ofThePage)) expect(heard).not.toHaveProperty(name)

  const refusal = await fetch(`${client}/ruv/at_new.php?a|b`, {
    method: 'POST',
    body: new URLSearchParams({ dt: 'x' }),
  })
  expect([refusal.status, await refusal.json()]).toEqual([400, { msg: '不行' }])
  const elsewhere = await fetch(`${client}/ruv/shop.php`, { redirect: 'manual' })
  expect(elsewhere.headers.get('location')).toBe('/ruv/help.php?s=1')
  await app.close()
  server.close()
})
