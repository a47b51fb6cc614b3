import { store } from '@/platform/store'
import { itemsOf } from '@/server/items'
import type { SpRecord } from '@/server/records'
import { send } from '@/server/send'

/** A list that repeats its pages would have no end. */
const MOST_PAGES = 50

/** Whether the user's own items, or their forwards, still have that one. Where nobody can tell, it counts as there. */
export async function isListed(scope: 'wode' | 'zhuanfa', isIt: (item: SpRecord) => boolean): Promise<boolean> {
  for (let page = 0; page < MOST_PAGES; page++) {
    const reply = await send(
      'getXinKuanFromAuser_ALL_GUANZHU',
      {
        page,
        dw: 'zuixin',
        dw1: scope,
        doc_type: '0',
        viewUserId: store.get('userId'),
        currentShowFenLeiId: '0',
        searchStr: '',
        sdt: scope === 'wode' ? 'refreshNowInit' : 'showWodeZhuanFa',
      },
      { refused: false, failed: false },
    )
    if (!reply) return true
    const items = itemsOf(reply)
    if (!items.length) return false
    if (items.some(isIt)) return true
  }
  return true
}
