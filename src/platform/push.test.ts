/*
 * Takes `openPush` through one course against two kinds of server: news between users, a server
 * that stops and starts again, a page that comes back into view, and a line that its signal ends.
 * Progress is told by how often each `onNews` was called, so the counts build on one another and
 * the steps can't change places.
 */
import fastify, { type FastifyInstance } from 'fastify'
import type { Socket } from 'socket.io'
// @ts-expect-error It comes without types.
import serveSockets from 'socket.io-2'
import { expect, test, vi } from 'vitest'
import { servePush } from '../../service/push'
import { openPush } from './push'

function serveOlderPush(app: FastifyInstance) {
  const sockets = serveSockets(app.server)
  sockets.on('connection', (socket: Socket) => {
    // Each user has a room of their own name, which `notify` then addresses.
    socket.on('login', ({ fromUser }) => socket.join(fromUser))
    socket.on('notify', ({ toUser }) => socket.to(toUser).emit('notifyNewMsgCome', {}))
  })
  app.addHook('preClose', async () => {
    // Closing a server waits for its open connections, so these are ended first.
    for (const socket of Object.values<Socket>(sockets.sockets.connected)) socket.disconnect(true)
  })
}

test.each([
  ['today’s', servePush],
  ['an older', serveOlderPush],
])('a line to %s server hears of news, also after the server or the phone has ended it', async (_, serve) => {
  // Port 0 lets the system choose a free one.
  async function startServer(port = 0) {
    const app = fastify()
    serve(app)
    return { app, address: await app.listen({ port, host: '127.0.0.1' }) }
  }

  const page = Object.assign(new EventTarget(), { visibilityState: 'visible' })
  vi.stubGlobal('document', page)
  const first = await startServer()
  const leaving = new AbortController()
  const open = (fromUser: string, signal = new AbortController().signal) => {
    const onNews = vi.fn()
    return { onNews, ...openPush(first.address, { fromUser, onNews, signal }) }
  }
  /** Waits for the call of that number, and for no other after it. */
  const heard = async (onNews: ReturnType<typeof vi.fn>, times: number) => {
    await vi.waitFor(() => expect(onNews).toHaveBeenCalledTimes(times), 10_000)
    // `waitFor` ends as soon as the number is right; the pause gives one call too many the time to
    // show.
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(onNews).toHaveBeenCalledTimes(times)
  }

  const buyer = open('buyer')
  const seller = open('seller', leaving.signal)
  // Nobody has announced anything yet: the first call comes with the line itself.
  await heard(buyer.onNews, 1)
  await heard(seller.onNews, 1)
  await buyer.notify('seller', '7')
  await heard(seller.onNews, 2)

  await first.app.close()
  // Opened while no server listens; it must get through once the second one is there.
  const early = open('early')
  await new Promise((resolve) => setTimeout(resolve, 500))
  // The same port, since the lines that are open know only the first address.
  const second = await startServer(Number(new URL(first.address).port))
  // One call for the opening, one for order 7, and one for the new line after the restart.
  await heard(seller.onNews, 3)
  await heard(buyer.onNews, 2)
  await heard(early.onNews, 1)
  await buyer.notify('seller', '8')
  await heard(seller.onNews, 4)

  // Whoever announces something and leaves at once has announced it, even before there was a line.
  const guest = open('guest', leaving.signal)
  await heard(guest.onNews, 1)
  const hurry = new AbortController()
  const passing = open('passing', hurry.signal)
  await passing.notify('guest', '1').then(() => hurry.abort())
  await heard(guest.onNews, 2)

  page.dispatchEvent(new Event('visibilitychange'))
  // Coming back into view counts as news, without any `notify`.
  await heard(seller.onNews, 5)
  await buyer.notify('seller', '9')
  await heard(seller.onNews, 6)

  leaving.abort()
  await buyer.notify('seller', '10')
  // Still six: the ended line doesn't hear of order 10.
  await heard(seller.onNews, 6)
  await second.app.close()
})
