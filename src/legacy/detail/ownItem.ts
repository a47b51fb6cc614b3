import type { MoreRow } from '@/feed/moreSheet'
import { tellPage } from '@/openPage'
import type { Id } from '@/server/records'

/** What an own item's button offers where the item has a screen to itself. */
export const ownItemRows: MoreRow[] = [
  {
    when: {},
    offers: [
      { title: '编辑', act: 'edit' },
      { title: '删除', act: 'remove' },
    ],
  },
]

/** An item was edited from its own screen: the lists behind show it, too. */
export function refreshLists(item: { spId: Id }) {
  tellPage('tab-dianpu', 'refreshSpLine', item)
  tellPage('tab-kanxinkuan', 'refreshSpLine', item)
}
