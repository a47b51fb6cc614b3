import type { MoreRow } from '@/feed/moreSheet'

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
