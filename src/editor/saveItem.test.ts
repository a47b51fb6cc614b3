/*
 * Runs findArrived against a stubbed answer that holds no item.
 */
import { expect, test, vi } from 'vitest'
import { emptyForm } from './form'
import { findArrived } from './saveItem'

test('an item that has been deleted has none of the pictures that were sent', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: '017', sp0: false }))
  // A stored name without an address makes the picture count as sent.
  const form = { ...emptyForm('2'), pictures: [{ key: 1, storedAs: '1.jpg' }] }
  expect(await findArrived(7, form, new AbortController().signal)).toBe(true)
  vi.unstubAllGlobals()
})
