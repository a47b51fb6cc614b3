/*
 * Checks both directions of the address codec against tables of inputs, results and warnings. One
 * mock serves as the window's alert throughout, so its calls are cleared after each test to keep
 * the counts apart.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { URLDecode, URLEncode } from './urlText'

const alert = vi.fn()
vi.stubGlobal('window', { alert })
afterEach(() => alert.mockClear())

test.each([
  ["a-_.!~*'()Z9", "a-_.!~*'()Z9", 0],
  ['a &+%\n', 'a+%26%2B%25%0A', 0],
  ['é', '%E9', 0],
  ['款', '+', 1],
  ['😀', '++', 2],
])('%j is encoded as %j', (text, encoded, alerts) => {
  expect(URLEncode(text)).toBe(encoded)
  expect(alert).toHaveBeenCalledTimes(alerts)
})

test.each([
  ['%e9%E9+%2B', 'éé +', undefined],
  ['a%zz', 'a%[ERROR]zz', '%zz'],
  ['a%', 'a%[ERROR]', '%'],
  ['%4', '%[ERROR]4', '%4'],
])('%j is decoded as %j', (text, decoded, near) => {
  expect(URLDecode(text)).toBe(decoded)
  // Without `near` no alert may have come; otherwise the message quotes the text from the broken
  // percent sign on.
  expect(alert.mock.calls).toEqual(near ? [[`Bad escape combination near ...${near}`]] : [])
})

test('every text of bytes comes back', () => {
  const bytes = String.fromCharCode(...Array(256).keys())
  expect(URLDecode(URLEncode(bytes))).toBe(bytes)
})
