/*
 * Checks openUserQueue when the session changes while requests wait, and when a request never gets
 * its answer.
 */
import { expect, test, vi } from 'vitest'
import { store } from '@/platform/store'
import { openUserQueue } from './openUserQueue'

test('what one user has changed is neither sent nor answered in the name of the next', async () => {
  const inOrder = openUserQueue()
  const sent: string[] = []
  let answer = (_reply: string) => {}
  const save = (what: string) =>
    inOrder(() => {
      sent.push(`${what} by ${store.get('userToken')}`)
      return new Promise<string>((resolve) => (answer = resolve))
    })

  store.set('userToken', 'one')
  const saves = [save('nickname'), save('region')]
  await Promise.resolve()
  store.set('userToken', 'two')
  // Answers the first request. Its reply is dropped since the token has changed, and the second
  // save finds the same before asking, so it never gets into sent.
  answer('saved')
  expect(await Promise.all(saves)).toEqual([undefined, undefined])
  expect(sent).toEqual(['nickname by one'])

  const next = save('nickname')
  // The new request has to start first: only then does answer belong to it.
  await new Promise((resolve) => setTimeout(resolve))
  answer('saved')
  expect(await next).toBe('saved')
})

test('a change without an answer keeps the next one waiting for seconds, not until it is given up', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const inOrder = openUserQueue()
  // This never settles, so only the queue's limit of 10,000 ms lets the next one go.
  void inOrder(() => new Promise(() => {}))
  const next = inOrder(async () => 'saved')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await next).toBe('saved')
  vi.useRealTimers()
})
