/*
 * Checks which offers the older feed's sheet makes, and in which order. Each case is a line of
 * four words that is split into the conditions `rowFor` gets, and the titles it offers are
 * shortened to one word each for comparison.
 */
import { expect, test } from 'vitest'
import { rowFor } from '@/feed/moreSheet'
import { moreRows } from './moreRows'

/**
 * A title that is missing here would become an empty text in the joined line and fail its case.
 */
const short: Record<string, string> = {
  提交订货单: 'order',
  给商家留言: 'message',
  复制并下载图文: 'copy',
  导出到微店: 'export',
  刷新置顶: 'top',
  编辑图文: 'edit',
}

/** Scope, tab, kind, own or not. The feed's menu stays where it was while the favourites are shown. */
test.each([
  ['guanzhu suoyou 1 own', 'order message copy export'],
  ['guanzhu suoyou 2 no', 'message copy'],
  ['guanzhu suoyou 4 no', 'order message copy export'],
  ['guanzhu shangpin 2 no', 'order message copy export'],
  ['guanzhu dongtai 1 no', 'message copy'],
  ['wode suoyou 1 own', 'top copy export edit'],
  ['wode suoyou 2 own', 'top copy edit'],
  ['wode shangpin 1 own', 'top copy export edit'],
  ['wode dongtai 2 own', 'top copy edit'],
  ['shoucang suoyou 1 own', 'top copy export edit'],
  ['shoucang suoyou 2 own', 'top copy edit'],
  ['shoucang shangpin 1 own', 'top copy edit'],
  ['shoucang dongtai 2 own', 'top copy edit'],
  ['shoucang suoyou 1 no', 'order message copy export'],
  ['shoucang suoyou 2 no', 'message copy'],
  ['shoucang shangpin 1 no', 'order message copy export'],
  ['shoucang dongtai 2 no', 'message copy'],
])('%s', (name, offered) => {
  const [scope, tab, kind, owner] = name.split(' ')
  // The favourites are a scope without a menu of their own: 'shoucang' is asked for under the menu
  // 'guanzhu'.
  const menu = scope === 'shoucang' ? 'guanzhu' : scope
  const { offers, notice } = rowFor(moreRows, { menu, scope, tab, kind, isOwn: owner === 'own' } as Parameters<
    typeof rowFor
  >[1])
  expect(offers.map(({ title }) => short[title]).join(' ')).toBe(offered)
  expect(notice).toBeUndefined()
})
