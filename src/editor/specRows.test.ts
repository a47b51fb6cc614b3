/*
 * Checks how the rows of an item's models get their price and stock, both when combinations are
 * chosen anew and when a stored item is read into a form.
 */
import { expect, test } from 'vitest'
import type { SpDetailRecord } from '@/server/records'
import { formOf, type SpecRow } from './form'
import { rowsFor } from './specRows'

const value = (gg_name: string, gg_zhi_id: string, gg_zhi_name: string) => ({
  gg_id: '',
  gg_name,
  gg_zhi_id,
  gg_zhi_name,
})
const set = (...gg_list: ReturnType<typeof value>[]) => ({ c: gg_list.length, gg_list })
const [red, small, large] = [value('颜色', '1', '红'), value('尺码', '12', 'S'), value('尺码', '13', 'L')]

// The first three match by their numbers, "1,12" once sorted; the last has other numbers and
// matches by its words.
test.each([
  ['as it is', set(red, small)],
  ['in another order', set(small, red)],
  ['with a corrected name', set(value('颜色', '1', '大红'), small)],
  ['out of another merchant’s specifications', set(value('颜色', '81', '红'), value('尺码', '82', 'S'))],
])('a combination keeps its own price and stock: %s', (_, combination) => {
  const row: SpecRow = { key: 1, model: '红,S', combination: set(red, small), price: '319', stock: '7' }
  // Without a combination it has no key to be found by, so it drops out.
  const old: SpecRow = { key: 2, model: '黑', price: '1', stock: '1' }
  // The same combination at an older price: the current row must win, giving 319 and not 299.
  const before = [{ ...row, price: '299' }]
  const rows = rowsFor([combination, set(red, large)], {
    rows: [row, old],
    rowsBefore: before,
    price: '99',
    stock: '20',
  })
  expect(rows).toMatchObject([
    { combination, price: '319', stock: '7' },
    { model: '红,L', price: '99', stock: '20' },
  ])
})

// A missing field and a null one must both fall back to the item's own.
test.each(['[{"sp_xinghao":"大"}]', '[{"sp_xinghao":"大","sp_price":null,"sp_kucun":null}]'])(
  'a model of an older item is a name alone, and has the item’s own price and stock: %s',
  (sp_gui_ges) => {
    const item = { doc_type: '1', sp_price: '99', sp_kucun: '20', sp_gui_ges } as SpDetailRecord
    const { rows } = formOf({ code: '017', msg: '', sp0: item })
    expect(rows).toMatchObject([{ model: '大', price: '99', stock: '20' }])
  },
)

// The record's values become an array in key order, and the model's name is built from them.
test('a model keeps its combination where the server gives that list as a record', () => {
  const model = { sp_xinghao_new_json: { c: '2', gg_list: { 1: red, 2: small } }, sp_price: '319', sp_kucun: '7' }
  const item = { doc_type: '1', sp_gui_ges: JSON.stringify([model]) } as SpDetailRecord
  const { rows } = formOf({ code: '017', msg: '', sp0: item })
  expect(rows).toMatchObject([{ model: '红,S', combination: { c: '2', gg_list: [red, small] }, price: '319' }])
})
