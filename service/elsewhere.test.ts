/*
 * Puts the front between a client and a small storage server on the same machine, and asks its
 * /elsewhere route for addresses that the storage answers in different ways. The first test goes
 * through hosts, redirects, types and size; the second checks that an abandoned request also ends
 * at the storage. The storage has to be listening before the front is made, because its port is
 * part of the host that the front is told to name.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { createFront } from './app'

test('files come from the hosts that are named, and only what can’t run: no other page, drawing or endless file', async () => {
  const storage = createServer(({ url }, response) => {
    const type = { '/page': 'text/html', '/drawing': 'image/svg+xml', '/voice': 'audio/mpeg' }[url!] ?? 'image/jpeg'
    if (url === '/moved') response.writeHead(302, { location: '/picture' })
    else if (url === '/to-named') response.writeHead(302, { location: `http://localhost:${port}/picture` })
    else if (url === '/away') response.writeHead(302, { location: 'http://further.example/picture' })
    else if (url === '/circle') response.writeHead(302, { location: '/circle' })
    else response.writeHead(200, { 'content-type': type })
    // 101 parts of 1 MiB are one more than the limit of 100. Piped without a content-length, the
    // excess shows only as the bytes are counted.
    if (url !== '/endless') response.end('content')
    else Readable.from(Array.from({ length: 101 }, () => Buffer.alloc(1024 * 1024))).pipe(response)
  }).listen(0, '127.0.0.1')
  await once(storage, 'listening')
  const { port } = storage.address() as AddressInfo
  const named = `127.0.0.1:${port}`
  // Hosts are compared as text with their port, so the second name of the same storage has to be
  // listed for '/to-named' to pass.
  const app = await createFront('http://127.0.0.1:1', { files: [named, `localhost:${port}`] })
  const client = await app.listen({ port: 0, host: '127.0.0.1' })
  const get = (address: string) => fetch(`${client}/elsewhere?address=${encodeURIComponent(address)}`)

  // An address that isn't named gets 403 before anything is fetched; an answer that is turned down
  // gets 502. What stands before the @ is user information, so that address belongs to
  // away.example. '/circle' ends once five redirects are used up.
  const cases: [address: string, status: number][] = [
    [`http://${named}/picture`, 200],
    [`http://${named}/voice`, 200],
    [`http://${named}/moved`, 200],
    [`http://${named}/to-named`, 200],
    [`http://${named}/away`, 502],
    [`http://${named}/circle`, 502],
    [`http://${named}/page`, 502],
    [`http://${named}/drawing`, 502],
    ['http://away.example/picture', 403],
    [`http://${named}@away.example/picture`, 403],
    ['/picture', 403],
  ]
  // The two lines are for further.example and away.example, which is asked for twice. '/picture'
  // has no host to tell of.
  const said = vi.spyOn(console, 'log').mockReturnValue()
  for (const [address, status] of cases) expect((await get(address)).status, address).toBe(status)
  // Each host once, also one that a redirect leads to.
  expect(said).toHaveBeenCalledTimes(2)
  said.mockRestore()

  const picture = await get(`http://${named}/picture`)
  expect(await picture.text()).toBe('content')
  expect(Object.fromEntries(picture.headers)).toMatchObject({
    'content-disposition': 'attachment',
    'content-security-policy': expect.stringContaining('sandbox'),
    'content-type': 'image/jpeg',
    'x-content-type-options': 'nosniff',
  })
  // The status has already gone out as 200 when the limit is passed, so the failure appears while
  // the body is read.
  await expect((await get(`http://${named}/endless`)).blob()).rejects.toThrow()
  await app.close()
  storage.close()

  const closed = await createFront('http://127.0.0.1:1', {})
  expect((await closed.inject({ url: '/elsewhere', query: { address: `http://${named}/picture` } })).statusCode).toBe(
    403,
  )
  await closed.close()
})

test('when the client leaves, the storage is left, too, however slow it is', async () => {
  const storage = createServer(({ url }, response) => {
    if (url === '/begun') response.writeHead(200, { 'content-type': 'image/jpeg' }).write('content')
  }).listen(0, '127.0.0.1')
  await once(storage, 'listening')
  const host = `127.0.0.1:${(storage.address() as AddressInfo).port}`
  const app = await createFront('http://127.0.0.1:1', { files: [host] })
  const client = await app.listen({ port: 0, host: '127.0.0.1' })
  for (const place of ['silent', 'begun']) {
    const leaving = new AbortController()
    // Listens before the request goes out, so that its arrival can't be missed.
    const asked = once(storage, 'request')
    const answer = fetch(`${client}/elsewhere?address=http://${host}/${place}`, { signal: leaving.signal })
    const [, response] = await asked
    // Here the headers are in and the body is still open. Waiting in the 'silent' case would never
    // end, since the storage sends nothing.
    if (place === 'begun') await answer
    leaving.abort()
    await answer.catch(() => {})
    // The storage ends neither response itself, so this comes about only if the front gives up its
    // own request.
    await once(response, 'close')
  }
  await app.close()
  storage.close()
})
