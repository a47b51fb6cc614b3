/*
 * Runs upload in a browser page against a small local server whose answer takes longer than the
 * patience that upload was given.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, test } from './modules'

test('a photo that the phone has handed over at once gets the time that a slow line needs for it', async ({ load }) => {
  const PATIENCE = 1000
  const server = createServer((request, response) => {
    response.setHeader('access-control-allow-origin', '*')
    const isUpload = request.method === 'POST'
    // The body is read to its end first. A POST is then answered after 1500 ms, half as long again
    // as the patience of 1000 ms; other methods, such as a preflight, at once.
    request.resume().on('end', () => setTimeout(() => response.end('{}'), isUpload ? 1.5 * PATIENCE : 0))
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const transfer = await load('transfer')
  const sent = transfer.evaluate(
    ({ upload }, [address, patience]) =>
      upload(address, [['file', new File([new Uint8Array(100_000)], 'photo.jpg')]], { patience }),
    [address, PATIENCE] as const,
  )
  await expect(sent).resolves.toEqual({ status: 200, text: '{}' })
  server.close()
})
