/*
 * Checks, row by row, which stored texts pass for the one that was sent.
 */
import { expect, test } from 'vitest'
import { isSameText } from './isSameText'

// “??” matches two emoji because both shrink to nothing: question marks are dropped, and the sent
// text is also tried without emoji.
test.each([
  ['好的', ' 好的\n', true],
  ['R&amp;D &#039;A&#039;<br />\r\n&lt;b&gt;急', "R&D 'A'\n<b>急", true],
  ['&gt;_&lt;', '>_<', true],
  ['好的，明天', '好的😀，明天👍', true],
  ['好的，', '好的，😀明天', true],
  ['好', '好的', false],
  ['好的明天', '好的', false],
  ['', '好的', false],
  [null, '好的', false],
  ['无', '', true],
  // Without letters and digits.
  ['', '👍', true],
  ['??', '👍👍', true],
  ['👍', '👍', true],
  ['😀', '👍', false],
  ['好的', '👍', false],
  ['！', '……', false],
])('a server has “%s”, sent was “%s”: the same is %s', (stored, sent, isSame) => {
  expect(isSameText(stored, sent)).toBe(isSame)
})
