import * as a_js from '@/frame/a_js'
import { askServer } from '@/frame/ask'
import { type ListReply, recordsOf } from '@/frame/listReply'
import { store } from '@/platform/store'

interface FenLeiRecord {
  fenlei_id: string | number
  fenlei_name: string
}

/** Where the editors find the user's own categories: ids and names, in one order. */
function keep(categories: FenLeiRecord[]) {
  store.set('sp_user_leibieDB_all', categories.map(({ fenlei_id }) => fenlei_id).join('|'))
  store.set('sp_user_leibieCN_all', categories.map(({ fenlei_name }) => fenlei_name).join(','))
}

export const forgetOwnCategories = () => keep([])

export async function loadOwnCategories(signal: AbortSignal) {
  const reply = await askServer<ListReply>(
    a_js.get_Gaturl(),
    { userToken: store.get('userToken'), viewUserId: '', dt: 'getUserLeiBie' },
    { ok: '918', refused: false, failed: false, signal },
  )
  if (reply) keep(recordsOf<FenLeiRecord>(reply, 'wdlb').reverse())
}
