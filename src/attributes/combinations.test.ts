/*
 * Checks how chosen value ids become combinations, and how an item's stored text, in its several
 * shapes, becomes a list of models.
 */
import { expect, test } from 'vitest'
import { combinationsOf, modelsOf, namesIn } from './combinations'

/**
 * A value's id is its specification's id followed by its index: 蓝, at index 1 under 1, gets 11.
 */
const spec = (id: string, name: string, values: string[]) => ({
  id,
  name,
  values: values.map((name, index) => ({ id: `${id}${index}`, name })),
})
const specs = [spec('1', '颜色', ['红', '蓝']), spec('2', '面料', ['棉']), spec('3', '尺码', ['S', 'M', 'L'])]

// In the first row nothing of 面料 is chosen, so it is left out, and 红 precedes 蓝 although 11 is
// given before 10.
test.each([
  [
    [11, 10, 32, 30],
    ['红,S', '红,L', '蓝,S', '蓝,L'],
  ],
  [[31], ['M']],
  [[20, 11], ['蓝,棉']],
  [[], []],
])('the values %j make %j, in the order of the list', (chosen, combinations) => {
  expect(combinationsOf(specs, (id) => chosen.includes(Number(id))).map(namesIn)).toEqual(combinations)
})

test('a combination names its specifications and values, all as text', () => {
  expect(combinationsOf(specs, (id) => id === '20')).toEqual([
    { c: 1, gg_list: [{ gg_id: '2', gg_name: '面料', gg_zhi_id: '20', gg_zhi_name: '棉' }] },
  ])
})

const rows = [{ sp_xinghao: '红色,S' }, { sp_xinghao: '红色,M' }]
const listed = (all_guige_c: number | string, all_guige_list: unknown) =>
  JSON.stringify({ all_guige_c, all_guige_list })

// The count limits the rows: 1 keeps the first of two, 5 keeps both. The empty text and null both
// throw inside modelsOf, whose catch gives no models.
test.each([
  [listed('2', rows), ['红色,S', '红色,M']],
  [listed(1, rows), ['红色,S']],
  [listed(5, rows), ['红色,S', '红色,M']],
  // One before them has gone.
  [listed(2, { 1: rows[0], 2: rows[1] }), ['红色,S', '红色,M']],
  [listed(0, ''), []],
  ['[null,{"sp_xinghao":"大"}]', ['大']],
  ['{"1":{"sp_xinghao":"大"}}', ['大']],
  ['{"all_guige_c":0}', []],
  ['null', []],
  ['', []],
])('the models in %s', (text, names) => {
  expect(modelsOf(text).map(({ sp_xinghao }) => sp_xinghao)).toEqual(names)
})
