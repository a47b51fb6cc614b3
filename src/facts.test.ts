/*
 * One fact goes to a listener that throws, one that records and one whose effect scope was
 * stopped: the error is logged once, and 7 is the sole entry heard.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { onFact, tellFact } from './facts'

test('a fact reaches every screen that is open, also after one that fails over it', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const heard: unknown[] = []
  onFact('itemGone', () => {
    throw new Error('broken')
  })
  onFact('itemGone', ({ id }) => heard.push(id))
  const closed = effectScope()
  closed.run(() => onFact('itemGone', () => heard.push('closed')))
  closed.stop()

  tellFact('itemGone', { id: 7 })
  expect(heard).toEqual([7])
  expect(log).toHaveBeenCalledOnce()
})
