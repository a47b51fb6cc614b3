import { computed, ref, shallowRef } from 'vue'
import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { toast } from '@/platform/dialogs'
import { type Command, useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { ItemList } from './useItemList'

export interface MerchantDetail {
  userNickName: string
  user_tx: string
  kefu_shengshi?: string | null
  kefu_weixin?: string | null
  user_qianming?: string | null
}

/** How the viewer and a merchant follow each other. "0": waits for approval. */
interface GzState {
  isGuanzhu: string
  is_daiwo_shenhe: string | number
}

/** The merchant whose shop a list shows. Only viewers whom the server admits get to see the items. */
export function useMerchant(items: ItemList) {
  const screen = useScreen()
  const { ask } = useServer()

  /** What the shop was opened with. */
  const opening = shallowRef<Command>({})
  const userId = computed(() => String(opening.value.userId))
  const detail = ref<MerchantDetail>()
  const mayWrite = ref(false)
  const isChecking = ref(false)
  /** Other lists than a shop are open to everybody. */
  let admission: Promise<boolean> | undefined = Promise.resolve(true)
  let visit = new AbortController()

  async function enter(command: Command, { loads = true } = {}) {
    visit.abort()
    visit = new AbortController()
    admission = undefined
    opening.value = command
    detail.value = undefined
    mayWrite.value = false
    items.list.clear()
    items.select('suoyou')
    Object.assign(items.question, { mode: 'showSj', owner: userId.value, scope: 'wode', search: '' })
    loadDetail()
    await (loads ? items.reload() : admits())
  }

  /** Whether the viewer may see the items. Where no answer came, the next wish to see them asks again. */
  const admits = () => (admission ??= check())

  const signal = () => AbortSignal.any([visit.signal, screen.signal])

  async function loadDetail() {
    const reply = await ask<MerchantDetail>(
      a_js.get_GatGeturl(),
      { dt: 'getUserDetail_0217', userId: userId.value, visitorUserId: store.get('userId') },
      { ok: '0000', refused: '没更新成功啊, 再试一下吧', failed: '网络连接故障, 重新试一下1', signal: signal() },
    )
    if (reply) detail.value = reply
    return reply
  }

  async function check() {
    const isOver = signal()
    isChecking.value = true
    const reply = await ask<GzState>(
      a_js.get_Gat_TongXunLu_url(),
      { dt: 'check_is_guanZhu', isGzUserId: userId.value, userId: store.get('userId') },
      { ok: '017', refused: false, signal: isOver },
    )
    if (isOver.aborted) return false
    isChecking.value = false
    if (!reply) {
      admission = undefined
      return false
    }

    const waitsForViewer = String(reply.is_daiwo_shenhe) === '0'
    mayWrite.value = !waitsForViewer
    if (reply.isGuanzhu === 'yes' || waitsForViewer) return true
    toast('您尚未成为该商家的分销商')
    screen.back()
    return false
  }

  return { opening, userId, detail, mayWrite, isChecking, enter, admits, loadDetail }
}

export type Merchant = ReturnType<typeof useMerchant>
