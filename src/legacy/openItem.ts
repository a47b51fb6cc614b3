import { storeViewed } from '@/feed/openers'
import { openPage } from '@/openPage'
import type { Id } from '@/server/records'

/** Whether a list of that kind or order has texts to read, instead of things with a price. */
export const isTextList = (dwx: string) => ['dongtai', 'wenan', 'peixun', 'pinhuo'].includes(dwx)

/**
 * Shows an item on a screen of its own. `dwx`: the kind or order of the list that it stands in. `picture`: the number of the
 * one that was tapped, if any.
 */
export function openItem(id: Id, dwx: string, picture = 0) {
  storeViewed(id, picture)
  openPage('spDetailPullDownX', 'refreshNowX', { dwx }, { animation: 'slide-in-right' })
}
