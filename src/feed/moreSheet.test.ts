/*
 * Checks which row of the two tables wins for an item's place, kind and owner. Each case is a line
 * of words that is split into the fields of the lookup, and the offers found are turned back into
 * short words to compare.
 */
import { expect, test } from 'vitest'
import { feedRows, ownRows, rowFor } from './moreSheet'

/**
 * The two titles with odd spacing stand for entries without an act, so such a sheet reads "- -".
 */
const short: Record<string, string> = {
  提交订货单: 'order',
  给商家留言: 'message',
  复制并下载图文: 'copy',
  删除转发记录: 'remove',
  刷新置顶: 'top',
  编辑图文: 'edit',
  '复制到我的 墨 维 微 店': '-',
  '复制并 下 载 图 文': '-',
}

/** Scope, tab, kind, own or not: what the feed offers, and what the own shop offers where that is something else. */
test.each([
  ['guanzhu suoyou 1 no', 'order message copy'],
  ['guanzhu suoyou 1 own', 'order message copy'],
  ['guanzhu suoyou 2 no', 'message copy'],
  ['guanzhu shangpin 2 no', 'order message copy'],
  ['guanzhu dongtai 1 no', 'message copy'],
  ['guanzhu suoyou 4 no', 'message copy', 'order message copy'],
  ['guanzhu tuiwen 4 no', 'message copy', '- -'],
  ['guanzhu tuiwen 1 no', '- -'],
  ['zhuanfa suoyou 1 no', 'order message copy remove', 'order message copy'],
  ['zhuanfa suoyou 2 no', 'message copy remove', 'message copy'],
  ['zhuanfa shangpin 2 no', 'order message copy remove', 'order message copy'],
  ['zhuanfa dongtai 1 own', 'message copy remove', 'message copy'],
  ['zhuanfa suoyou 4 no', 'message copy', 'order message copy'],
  ['zhuanfa tuiwen 2 no', '- -'],
  ['wode suoyou 1 own', 'top copy edit'],
  ['wode dongtai 2 own', 'top copy edit'],
  ['wode suoyou 4 own', 'message copy', 'top copy edit'],
  ['wode tuiwen 1 own', '- -', 'top copy edit'],
  ['wode suoyou 1 no', '会话已失效，请重新登录 - -'],
  ['wode tuiwen 1 no', '会话已失效，请重新登录 - -'],
])('%s', (name, feed, shop = feed) => {
  // For "guanzhu suoyou 4 no" the first feed row matches kind 4 and gives "message copy"; the own
  // rows have no such row and fall through to the last, "order message copy".
  const [menu, tab, kind, owner] = name.split(' ')
  const found = { menu, tab, kind, isOwn: owner === 'own' } as Parameters<typeof rowFor>[1]
  const offered = [feedRows, ownRows].map((rows) => {
    const { offers, notice = '' } = rowFor(rows, found)
    // A notice comes first in the text; without one, trim takes off the leading blank.
    return `${notice} ${offers.map(({ title }) => short[title]).join(' ')}`.trim()
  })
  expect(offered).toEqual([feed, shop])
})
