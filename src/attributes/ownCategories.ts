import { shallowRef } from 'vue'
import { newestOnly } from '@/platform/inTurn'
import { store } from '@/platform/store'
import { type FenLeiRecord, recordsOf } from '@/server/records'
import { send } from '@/server/send'

/** The signed-in user's own categories, in the order of the server's list. */
export const ownCategories = shallowRef<FenLeiRecord[]>([])

/** Older screens find them in the store: ids and names, the last one first. A comma parts the names there. */
export function keepOwnCategories(categories: FenLeiRecord[]) {
  // A name may be missing.
  ownCategories.value = categories.map((one) => ({ ...one, fenlei_name: one.fenlei_name ?? '' }))
  const stored = [...ownCategories.value].reverse()
  store.set('sp_user_leibieDB_all', stored.map(({ fenlei_id }) => fenlei_id).join('|'))
  store.set('sp_user_leibieCN_all', stored.map(({ fenlei_name }) => fenlei_name.replaceAll(',', '，')).join(','))
}

export const forgetOwnCategories = () => keepOwnCategories([])

const newestLoad = newestOnly()

/** Gives whether the server has sent them. An earlier answer that comes late would lack what was added since. */
export async function loadOwnCategories(life: AbortSignal, failed: string | false = false): Promise<boolean> {
  const signal = newestLoad(life)
  const asked = store.get('userToken')
  const reply = await send('getUserLeiBie', { userToken: asked, viewUserId: '' }, { refused: false, failed, signal })
  // Who has signed in meanwhile has others.
  if (!reply || store.get('userToken') !== asked) return false
  keepOwnCategories(recordsOf(reply, 'wdlb'))
  return true
}
