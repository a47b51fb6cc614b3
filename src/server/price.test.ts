import { expect, test } from 'vitest'
import { priceIn } from './price'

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
