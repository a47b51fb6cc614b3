/*
 * Starts the whole server on a free port and checks over plain HTTP requests who receives a
 * notice. `connect` speaks just enough of the Socket.IO protocol by long polling: it opens a
 * session, joins the default namespace and hands back one function to send an event and one to
 * wait for what comes. The test gives two of three connections a name, sends malformed messages,
 * then sends one notice to each named connection. The order of these notices is what proves that
 * the first went to nobody else.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { createApp } from './app'

/** As much of a socket as a notice needs: a message posted, the next ones fetched. */
async function connect(server: string) {
  const address = `${server}/socket.io/?EIO=4&transport=polling`
  // The first answer is a packet of type 0 with JSON behind it, as in `0{"sid":"..."}`. Cutting
  // off the first character leaves the JSON, and its `sid` marks every later request as part of
  // this session.
  const { sid } = JSON.parse((await (await fetch(address)).text()).slice(1))
  const send = (body: string) => fetch(`${address}&sid=${sid}`, { method: 'POST', body })
  // The server holds this request open until it has something to send, so the call waits for a
  // message and needs no delay of its own.
  const next = async () => (await fetch(`${address}&sid=${sid}`)).text()
  // 4 is a message and 0 a connect: this joins the default namespace, which must happen before any
  // event is sent.
  await send('40')
  // Fetches the reply to the connect and drops it, so that the caller's first `next` begins with
  // what comes after.
  await next()
  // 4 is again a message and 2 an event, followed by its name and data as JSON:
  // `42["login",{"fromUser":"seller"}]`.
  return { emit: (event: string, message: unknown) => send(`42${JSON.stringify([event, message])}`), next }
}

test('a notice reaches the one it names, and nobody else', async () => {
  // A folder of its own keeps the test's database and files apart from those of other runs.
  const dataDir = await mkdtemp(join(tmpdir(), 'hezhan-push-'))
  const app = await createApp({ dataDir })
  // Port 0 lets the system pick a free one; `listen` returns the address with the port it got.
  const server = await app.listen({ port: 0, host: '127.0.0.1' })
  // The buyer never logs in here: a name is needed to receive notices, not to send them.
  const [buyer, seller, other] = await Promise.all([connect(server), connect(server), connect(server)])
  await seller.emit('login', { fromUser: 'seller' })
  await other.emit('login', { fromUser: 'other' })
  // What would throw here would end the server.
  for (const malformed of [null, { fromUser: { toString: 1 }, toUser: { toString: 1 } }]) {
    // Sent by a connection that is needed later, so the last check also shows that it is still
    // alive and still known by its name.
    await other.emit('login', malformed)
    await other.emit('notify', malformed)
  }
  await buyer.emit('notify', { fromUser: 'buyer', toUser: 'seller', newImId: '7' })
  expect(await seller.next()).toContain('notifyNewMsgCome')
  // Without this second notice there would be nothing for `other` to fetch, and the test could
  // only wait to see that nothing came.
  await buyer.emit('notify', { fromUser: 'buyer', toUser: 'other', newImId: '8' })
  // Messages queue up until they are fetched. Had the first notice reached this connection as
  // well, two would be found here, so exactly one proves that it did not.
  expect((await other.next()).match(/notifyNewMsgCome/g)).toHaveLength(1)
  // The server is closed before its folder is removed, so that nothing is still using the files.
  await app.close()
  await rm(dataDir, { recursive: true })
})
