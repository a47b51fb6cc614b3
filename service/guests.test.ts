/*
 * Sends a running server requests with different Host and Origin headers, and checks who is let
 * in. Most go through inject, which can claim any host; the socket is asked over the real port.
 * The data lies in a temporary folder that is removed after the server has closed.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { createApp } from './app'
import { isWelcome } from './guests'

test('only its own pages reach the server, by a name that is its own', async () => {
  const dataDir = await mkdtemp(join(tmpdir(), 'hezhan-guests-'))
  const app = await createApp({ dataDir, publicUrl: 'https://shop.example' })
  const address = await app.listen({ port: 0, host: '127.0.0.1' })
  const { host } = new URL(address)

  // The command stays the same, so a different status comes from the headers.
  const ask = (headers: Record<string, string>) =>
    app.inject({
      method: 'POST',
      url: '/ruv/at_ver.php',
      payload: 'dt=checkVer',
      headers: { 'content-type': 'application/x-www-form-urlencoded', ...headers },
    })
  const cases: [headers: Record<string, string>, isIn: boolean][] = [
    [{ host }, true],
    [{ host, origin: address }, true],
    [{ host: '192.168.1.5:8080', origin: 'http://192.168.1.5:8080' }, true],
    [{ host: '[::1]:8080', origin: 'http://[::1]:8080' }, true],
    [{ host: 'laptop.local:8080', origin: 'http://laptop.local:8080' }, true],
    [{ host: 'shop.example', origin: 'https://shop.example' }, true],
    // A proxy may ask by its own name for the server.
    [{ host, origin: 'https://shop.example' }, true],
    [{ host, origin: 'https://evil.example' }, false],
    [{ host, origin: 'http://127.0.0.1:1' }, false],
    // A name that somebody has made lead here.
    [{ host: 'evil.example:8080', origin: 'http://evil.example:8080' }, false],
    [{ host: 'evil.example' }, false],
  ]
  // Four cases are refused, but the server tells of the first alone.
  const said = vi.spyOn(console, 'log').mockReturnValue()
  for (const [headers, isIn] of cases) {
    const { statusCode } = await ask(headers)
    expect(statusCode, JSON.stringify(headers)).toBe(isIn ? 200 : 403)
  }
  expect(said.mock.calls).toEqual([["The client doesn't work at evil.example: PUBLIC_URL doesn't name it."]])
  said.mockRestore()

  // What calls itself "null" is any page in a frame that hides its name. It may show what it can't read, and nothing more.
  expect(isWelcome({}, { host, origin: 'null' })).toBe(false)
  // 404 means that the request got past the check and found no such file. A hidden origin is
  // overlooked on GET, while the host still has to be right.
  const picture = (headers: object) => app.inject({ url: '/ruv/file/none', headers: { host, ...headers } })
  expect((await picture({ origin: 'null' })).statusCode).toBe(404)
  expect((await picture({ origin: 'null', host: 'evil.example' })).statusCode).toBe(403)

  expect((await ask({ host })).headers).toMatchObject({
    'content-security-policy': "frame-ancestors 'self'",
    'x-content-type-options': 'nosniff',
  })
  // The socket's first request is held to the same origins as the commands.
  const line = (origin: string) => fetch(`${address}/socket.io/?EIO=4&transport=polling`, { headers: { origin } })
  expect([(await line(address)).status, (await line('https://evil.example')).status]).toEqual([200, 403])
  await app.close()
  await rm(dataDir, { recursive: true })
})
