/*
 * Runs the translators of `a_js` over tables of input and expected result, with blank and unknown
 * input among them, then checks that merging two records keeps key order and leaves the first
 * record unchanged.
 */
import { expect, test } from 'vitest'
import * as a_js from '@/a_js'

test.each([
  [a_js.get_sp_tagsCN, { 2: '特价', 0: '', '': '', undefined: '', 4: undefined, ' 1': undefined }],
  [a_js.get_sp_tagsDB, { 包邮: '3', '': '0', undefined: '0', 新品: undefined }],
  [a_js.get_sp_leibieCN, { 12: '其它', 0: '', '': '', 13: undefined }],
  [a_js.get_sp_leibieDB, { 女鞋: '7', '': '0', 鞋: undefined }],
  [a_js.get_dianpuLeixingCN, { 111: '生产厂家', 999: '', constructor: '' }],
  [a_js.get_dp_leixingDB, { 微店: '213', '': '0' }],
  [a_js.get_dianpuFuwuCN, { 2: '一件代发', 4: '' }],
  [
    a_js.get_renzhengZhuangtaiCN,
    { 2: '已认证', 0: '未提交认证', '': '未提交认证', undefined: '未提交认证', 4: undefined },
  ],
  [a_js.get_renzhengLeixingCN, { maishou: '买手', 买手: undefined }],
  [a_js.userTypeToCn, { 0: '普通用户', 2: '认证商家', 3: undefined }],
  [a_js.sexToApp, { 1: '女', 2: '男', 0: '' }],
  [a_js.sexToDb, { 女: '1', 男: '2', 保密: '0' }],
])('$name turns codes into words, or back', (translate, cases) => {
  // Object keys are texts, so the key `undefined` tests the word 'undefined', not a missing value.
  // The second argument of `expect` names the input in a failure.
  for (const [text, expected] of Object.entries(cases)) expect(translate(text), text).toBe(expected)
})

test('merging keeps the first record’s order and the second one’s values', () => {
  const [a, b] = [
    { a: 1, b: 2 },
    { b: 3, c: 4 },
  ]
  // Compared as JSON, because `toEqual` ignores the order of keys.
  expect(JSON.stringify(a_js.fn_hebing_json(a, b))).toBe('{"a":1,"b":3,"c":4}')
  expect(a).toEqual({ a: 1, b: 2 })
})
