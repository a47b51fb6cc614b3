import { store } from '@/platform/store'
import { type Id, recordsOf } from '@/server/records'
import { send } from '@/server/send'

/** A list that repeats its pages would have no end. */
const MOST_PAGES = 50

/** Whether the user's list of forwards still has that one. Where nobody can tell, it counts as there. */
export async function isForwardListed(zf_id: Id): Promise<boolean> {
  for (let page = 0; page < MOST_PAGES; page++) {
    const reply = await send(
      'getXinKuanFromAuser_ALL_GUANZHU',
      {
        page,
        dw: 'zuixin',
        dw1: 'zhuanfa',
        doc_type: '0',
        viewUserId: store.get('userId'),
        currentShowFenLeiId: '0',
        searchStr: '',
      },
      { refused: false, failed: false },
    )
    if (!reply) return true
    const ids = recordsOf(reply, 'sp').map((item) => Number(item.zf_id))
    if (ids.includes(Number(zf_id))) return true
    // The newest come first.
    if (!ids.some((id) => id > Number(zf_id))) return false
  }
  return true
}
