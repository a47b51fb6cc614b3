/*
 * Checks through `postForm` when an answer waiting in the global `ahead` replaces a fetch. Before
 * each test both are set up anew with different replies, so the result tells its source.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { postForm } from './http'

const SHOP = 'https://example.com/shop'
const ask = (fields: object, ahead = true) => postForm(SHOP, { ...fields }, { timeout: 1000, ahead })

beforeEach(() => {
  // One second after the start, within the 20 that an answer stays fresh. Timers stay real.
  vi.useFakeTimers({ now: performance.timeOrigin + 1000, toFake: ['Date'] })
  vi.stubGlobal('fetch', async () => Response.json({ from: 'now' }))
  vi.stubGlobal('ahead', new Map([[`${SHOP}userId=1&page=0`, Promise.resolve({ from: 'the start' })]]))
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('an answer from the start counts once, and for the very same question', async () => {
  expect(await ask({ userId: 2, page: 0 })).toEqual({ from: 'now' })
  // Asking without `ahead` leaves the kept answer there for the next line.
  expect(await ask({ userId: 1, page: 0 }, false)).toEqual({ from: 'now' })
  expect(await ask({ userId: 1, page: 0 })).toEqual({ from: 'the start' })
  expect(await ask({ userId: 1, page: 0 })).toEqual({ from: 'now' })
})

test('one that has failed, or has become old, is asked for again', async () => {
  ahead!.set(`${SHOP}userId=3`, Promise.resolve(undefined))
  expect(await ask({ userId: 3 })).toEqual({ from: 'now' })
  // 60 000 ms exceeds the limit of 20 000, so even the matching answer is passed over.
  vi.setSystemTime(performance.timeOrigin + 60_000)
  expect(await ask({ userId: 1, page: 0 })).toEqual({ from: 'now' })
})

test('one that never comes ends with its limit', async () => {
  ahead!.set(`${SHOP}userId=4`, new Promise(() => {}))
  await expect(postForm(SHOP, { userId: 4 }, { timeout: 10, ahead: true })).rejects.toThrow('timeout')
})
