/*
 * Checks how typed prices are read as numbers, and which texts go out as typed instead.
 */
import { expect, test } from 'vitest'
import { numberToSend, priceIn } from './price'

test.each([
  ['1,299', '1299'],
  ['1，299.50元', '1299.50'],
  ['￥ 12 元', '12'],
  ['１２', '12'],
  ['12,15', '12'],
  ['.5', '.5'],
  [18, '18'],
  ['0.00', ''],
  ['-3', ''],
  ['面议', ''],
  [null, ''],
])('%j is a price of %j', (typed, price) => {
  expect(priceIn(typed)).toBe(price)
})

// “12,15” stays whole although `priceIn` reads 12 from it: `NUMBER` takes a comma only before
// three digits.
test.each([
  ['￥1,299.50 元', '1299.50'],
  ['12元', '12'],
  ['1,299起', '1299'],
  ['99起', '99起'],
  ['99-129', '99-129'],
  ['12,15', '12,15'],
  ['面议', '面议'],
  ['0', '0'],
  ['', ''],
])('%j is sent as %j', (typed, sent) => {
  expect(numberToSend(typed)).toBe(sent)
})
