import { openPage } from '@/openPage'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'

/** Shows an item on a screen of its own. `dwx`: the kind or order of the list that it stands in. */
export function openItem(id: Id, dwx: string) {
  store.set('view_spId', String(id))
  openPage('spDetailPullDownX', 'refreshNowX', { dwx }, { animation: 'slide-in-right' })
}
