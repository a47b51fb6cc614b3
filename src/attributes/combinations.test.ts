import { expect, test } from 'vitest'
import { combinationsOf, namesIn } from './combinations'

const spec = (id: string, name: string, values: string[]) => ({
  id,
  name,
  values: values.map((name, index) => ({ id: `${id}${index}`, name })),
})
const specs = [spec('1', '颜色', ['红', '蓝']), spec('2', '面料', ['棉']), spec('3', '尺码', ['S', 'M', 'L'])]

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
