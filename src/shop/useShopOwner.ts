import { ref } from 'vue'
import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { store } from '@/platform/store'

export interface ShopOwner {
  userNickName: string
  user_tx: string
  /** How the shop's page presents itself when it is shared. */
  shareUrl_ssid?: string
  shareUrl_title?: string
  shareUrl_content?: string
}

/** The signed-in user as the head of their shop. */
export function useShopOwner() {
  const { ask } = useServer()
  const owner = ref<ShopOwner>()
  let userId: string | null

  async function load() {
    if (userId !== store.get('userId')) owner.value = undefined
    const asked = (userId = store.get('userId'))
    const reply = await ask<ShopOwner>(
      a_js.get_GatGeturl(),
      { dt: 'getUserDetail_0217', userId, visitorUserId: userId },
      { ok: '0000', refused: false, failed: false },
    )
    if (reply && asked === userId) owner.value = reply
  }

  return { owner, load }
}
