import { computed, ref, shallowRef } from 'vue'
import { until } from '@vueuse/core'
import type { CommandsOf } from '@/pages'
import { useProfileFacts } from '@/people/useProfileFacts'
import { toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { ShopOwnerRecord } from '@/server/records'
import { useAsk } from '@/server/send'

type Shop = CommandsOf<'tab-kanxinkuan'>['showSj']

/** The merchant whose shop a list shows. Only viewers whom the server admits get to see the items. */
export function useMerchant() {
  const screen = useScreen()
  const ask = useAsk()

  /** What the shop was opened with. */
  const opening = shallowRef<Partial<Shop>>({})
  const userId = computed(() => String(opening.value.userId))
  const detail = ref<ShopOwnerRecord>()
  /** Unknown until the server has answered. */
  const mayWrite = ref<boolean>()
  /** The viewer's follow of the merchant is in force. */
  const follows = ref(false)
  const isChecking = ref(false)
  /** Other lists than a shop are open to everybody. */
  let isAdmitted = true
  const newestCheck = newestOnly()
  const newestVisit = newestOnly()
  /** Ends when another shop is entered. */
  let visit = screen.signal

  function enter(shop: Shop) {
    visit = newestVisit(screen.signal)
    opening.value = shop
    // Nobody follows themselves.
    isAdmitted = userId.value === store.get('userId')
    detail.value = undefined
    mayWrite.value = undefined
    follows.value = false
  }

  async function loadDetail(signal = visit) {
    const reply = await ask(
      'getUserDetail_0217',
      { userId: userId.value, visitorUserId: store.get('userId') },
      {
        refused: '没更新成功啊, 再试一下吧',
        // A tap may have asked a second time, and have its answer.
        failed: () => detail.value || toast('网络连接故障, 重新试一下1'),
        signal,
      },
    )
    if (reply) detail.value = reply
    return reply
  }

  /**
   * For a tap that needs the record, which may still be on its way, or have failed. Gives nothing to whoever has gone on by
   * the time it comes.
   */
  async function findDetail() {
    const signal = AbortSignal.any([visit, whileAwaited()])
    if (!detail.value) await Promise.race([loadDetail(signal), until(detail).toBeTruthy()])
    return signal.aborted ? undefined : detail.value
  }

  /** Asks how the viewer and the merchant follow each other. Gives whether the viewer may see the items, if it is known. */
  async function check() {
    const signal = newestCheck(visit)
    isChecking.value = true
    const reply = await ask('check_is_guanZhu', { isGzUserId: userId.value }, { refused: false, signal })
    if (signal.aborted) return
    isChecking.value = false
    if (!reply) return void (mayWrite.value = undefined)

    follows.value = String(reply.is_daita_shenhe) === '1'
    const waitsForViewer = String(reply.is_daiwo_shenhe) === '0'
    mayWrite.value = !waitsForViewer
    isAdmitted = reply.isGuanzhu === 'yes' || waitsForViewer
    return isAdmitted
  }

  /** Whether the viewer may see the items. Until an answer has come, each wish to see them asks anew. */
  async function admits() {
    if (isAdmitted) return true
    const mayLook = await check()
    if (mayLook === false) {
      toast('您尚未成为该商家的分销商')
      screen.back()
    }
    return mayLook === true
  }

  useProfileFacts(detail, loadDetail, () => userId.value === store.get('userId'))

  return { opening, userId, detail, mayWrite, follows, isChecking, enter, check, admits, loadDetail, findDetail }
}

export type Merchant = ReturnType<typeof useMerchant>
