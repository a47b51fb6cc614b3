import { computed, shallowRef } from 'vue'
import type { Option } from '@/pages'
import { store } from '@/platform/store'
import { recordsOf } from '@/server/records'
import { send } from '@/server/send'

const categories = shallowRef<Option[]>([])

/**
 * The signed-in user's own categories, in the order of the server's list. Older screens find them in the store: ids and
 * names, the last one first. A comma parts the names there.
 */
export const ownCategories = computed({
  get: () => categories.value,
  set(list) {
    categories.value = list
    const stored = [...list].reverse()
    store.set('sp_user_leibieDB_all', stored.map(({ id }) => id).join('|'))
    store.set('sp_user_leibieCN_all', stored.map(({ name }) => name.replaceAll(',', '，')).join(','))
  },
})

export const forgetOwnCategories = () => void (ownCategories.value = [])

/** Gives whether the server has sent them. The list stays meanwhile. */
export async function loadOwnCategories(signal: AbortSignal, failed: string | false = false): Promise<boolean> {
  const before = ownCategories.value
  const userToken = store.get('userToken')
  const reply = await send('getUserLeiBie', { userToken, viewUserId: '' }, { refused: false, failed, signal })
  // Who has signed in meanwhile has others.
  if (!reply || store.get('userToken') !== userToken) return false
  const sent = recordsOf(reply, 'wdlb').map(({ fenlei_id, fenlei_name }) => ({
    id: String(fenlei_id),
    // It may be missing.
    name: fenlei_name ?? '',
  }))
  const now = ownCategories.value
  // What has changed meanwhile may be missing in the answer, unless another one has just brought the same list.
  if (now !== before && JSON.stringify(now) !== JSON.stringify(sent)) return loadOwnCategories(signal, failed)
  ownCategories.value = sent
  return true
}
