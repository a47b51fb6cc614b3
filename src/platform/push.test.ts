import fastify from 'fastify'
import { expect, test, vi } from 'vitest'
import { servePush } from '../../service/push'
import { openPush } from './push'

async function startServer(port = 0) {
  const app = fastify()
  servePush(app)
  return { app, address: await app.listen({ port, host: '127.0.0.1' }) }
}

test('a line hears of news, also after the server or the phone has ended it', async () => {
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
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(onNews).toHaveBeenCalledTimes(times)
  }

  const buyer = open('buyer')
  const seller = open('seller', leaving.signal)
  await heard(buyer.onNews, 1)
  await heard(seller.onNews, 1)
  await buyer.notify('seller', '7')
  await heard(seller.onNews, 2)

  await first.app.close()
  const second = await startServer(Number(new URL(first.address).port))
  await heard(seller.onNews, 3)
  await heard(buyer.onNews, 2)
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
  await heard(seller.onNews, 5)
  await buyer.notify('seller', '9')
  await heard(seller.onNews, 6)

  leaving.abort()
  await buyer.notify('seller', '10')
  await heard(seller.onNews, 6)
  await second.app.close()
})
