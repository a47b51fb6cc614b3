/*
 * Keeps the ids and names of the user's own categories in the store as two joined strings, in the
 * reverse of the server's order. Loading and forgetting both go through `keep`, which writes the
 * two together.
 */
import { store } from '@/platform/store'
import { type FenLeiRecord, recordsOf } from '@/server/records'
import { send } from '@/server/send'

/** Where the editors find the user's own categories: ids and names, in one order. */
function keep(categories: FenLeiRecord[]) {
  store.set('sp_user_leibieDB_all', categories.map(({ fenlei_id }) => fenlei_id).join('|'))
  store.set('sp_user_leibieCN_all', categories.map(({ fenlei_name }) => fenlei_name).join(','))
}

export const forgetOwnCategories = () => keep([])

export async function loadOwnCategories(signal: AbortSignal) {
  const own = { userToken: store.get('userToken'), viewUserId: '' }
  const reply = await send('getUserLeiBie', own, { refused: false, failed: false, signal })
  // Without a reply the stored strings stay as they were.
  if (reply) keep(recordsOf<FenLeiRecord>(reply, 'wdlb').reverse())
}
