/*
 * Checks how an order is priced, written for the server, found again in a list and given its
 * picture places. The tests share one `item` and vary the form, the price or the record around it.
 */
import { expect, test } from 'vitest'
import type { OrderRecord } from '@/server/records'
import { costOf, fieldsOf, isAlike, picturesField } from './order'

const item = {
  sp_id: '5',
  s: 's',
  userid: '7',
  sp_gui_ges_in: JSON.stringify({
    all_guige_c: '2',
    all_guige_list: [
      { sp_xinghao: '红色,S', sp_price: '19.9', sp_kucun: '3' },
      { sp_xinghao: '红色,M', sp_price: '21.5', sp_kucun: '3' },
    ],
  }),
  sp_desc: '裙子 100%棉',
  sp_price: '18.00',
}

test.each([
  [
    { model: '红色,S', quantity: 3 },
    { price: '19.9', pieces: '3', total: '59.7' },
  ],
  [{ quantity: 2 }, { price: '18.00', pieces: '2', total: '36' }],
  // A field that is being typed into.
  [{ quantity: '' }, { price: '18.00', pieces: '1', total: '18' }],
])('%j costs %j', (form, cost) => {
  expect(costOf(item, { memo: '', ...form })).toEqual(cost)
})

// A text without a number totals 0, which `isPriced` in the order form takes as nothing to order.
test.each([
  ['1,299', '2598'],
  ['12.5元', '25'],
  ['面议', '0'],
])('two pieces at a price of "%s" cost %s', (sp_price, total) => {
  expect(costOf({ ...item, sp_price }, { quantity: 2, memo: '' }).total).toBe(total)
})

test('an order names the model that it is priced by', () => {
  const order = (model?: string) => fieldsOf(item, { model, quantity: 1, memo: '' })
  expect(order('红色,M')).toMatchObject({ selected_gui_ge_name: '红色,M', selected_gui_ge_price: '21.5' })
  expect(order()).toMatchObject({ selected_gui_ge_name: '选择型号', selected_gui_ge_price: '18.00' })
})

// Number for text, `null` for no model, `<br />` for a line break and a lost emoji still match;
// another quantity or a shortened memo doesn't.
test('an order is known again when a server has written it in its own way', () => {
  const order = { ...fieldsOf(item, { quantity: 2, memo: '' }), order_memo: '周五前要\n放门口😀' }
  const record = { sp_id: 5, s_order_nums: 2, s_order_sp_xinghao: null, s_order_memo: '周五前要<br />放门口' }
  const isKnown = (other = {}) => isAlike({ ...record, ...other } as unknown as OrderRecord, order)
  expect([isKnown(), isKnown({ s_order_nums: 3 }), isKnown({ s_order_memo: '周五前要' })]).toEqual([true, false, false])
})

test('an order has nine places for pictures', () => {
  expect(JSON.parse(picturesField('a||b||'))).toEqual(['a', 'b', '', '', '', '', '', '', ''])
})
