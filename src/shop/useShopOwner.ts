/*
 * Holds the record of the user named in the store, and loads it on request.
 */
import { ref } from 'vue'
import { useProfileFacts } from '@/people/useProfileFacts'
import { store } from '@/platform/store'
import type { ShopOwnerRecord } from '@/server/records'
import { QUIETLY, useAsk } from '@/server/send'

/** The signed-in user as the head of their shop. */
export function useShopOwner() {
  const ask = useAsk()
  const owner = ref<ShopOwnerRecord>()
  let userId: string | null

  async function load() {
    // After a change of user the old record goes at once, not only when the answer comes.
    if (userId !== store.get('userId')) owner.value = undefined
    const asked = (userId = store.get('userId'))
    const reply = await ask('getUserDetail_0217', { userId, visitorUserId: userId }, QUIETLY)
    // When loads overlap, the answer for an earlier user is not put in.
    if (reply && asked === userId) owner.value = reply
    return reply
  }

  useProfileFacts(owner, load)

  return { owner, load }
}
