/*
 * Checks the text helpers of older scripts, reached through `JX_Pub`: templates, picture tags,
 * records written as text, typed input and prices. Several cases fix what must stay untouched or
 * be refused.
 */
import { expect, test } from 'vitest'
import * as JX_Pub from '@/jxmo_js/JX_Pub'

test('a template takes what the record has and leaves the rest standing', () => {
  const data = { name: '连衣裙', stock: 0, owner: { id: 7 } }
  // Only the name and the owner are filled. A stock of 0 counts as no value, `constructor` is
  // inherited and not the record's own, and the spaces in the last place keep it from matching.
  const template = '{{name}} {{stock}} {{missing}} {{constructor}} {{owner}} {{ name }}'
  expect(JX_Pub.replaceTemp(template, data, (record) => JSON.stringify(record))).toBe(
    '连衣裙 {{stock}} {{missing}} {{constructor}} {"id":7} {{ name }}',
  )
})

test.each([
  ['[img http://a/1.jpg]!', '<img src="http://a/1.jpg" class="pub_bbcodeImg">!'],
  ['[img images/1.png]', '<img src="images/1.png" class="pub_bbcodeImg">'],
  ['[img a.png"onerror="alert(1)]', '<img src="a.png&#34;onerror=&#34;alert(1)" class="pub_bbcodeImg">'],
  ['[img javascript:alert(1)]', '[img javascript:alert(1)]'],
  ['[img http://[]', '[img http://[]'],
  ['[img]', '[img]'],
])('picture tag %s', (text, markup) => expect(JX_Pub.replaceBBcodeImg(text)).toBe(markup))

test('a record in a text is read, never run', () => {
  expect(JX_Pub.fn_strToObj(' {"a": [1]}\n')).toEqual({ a: [1] })
  // This is valid as a script but not as JSON, so it must throw and leave no trace on the global
  // object.
  expect(() => JX_Pub.fn_strToObj('{a: globalThis.wasRun = true}')).toThrow()
  expect(globalThis).not.toHaveProperty('wasRun')
})

test.each([
  ['  浙江省\n\t杭州市 ', '浙江省 杭州市'],
  ['13800000001', '13800000001'],
])('what was typed as %j is stored as %j', (typed, stored) => expect(JX_Pub.fn_deal_inputed_str(typed)).toBe(stored))

test('prices lose their trailing zeros', () => {
  // Parsing stops at the first character that isn't part of a number, so "8元" gives 8, while a
  // text without a leading number gives NaN.
  expect(['12.50', '8元', '面议'].map(JX_Pub.fn_format_RMB_cn)).toEqual(['¥12.5', '¥8', '¥NaN'])
})
