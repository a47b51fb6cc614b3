import { computed, nextTick, onScopeDispose, ref } from 'vue'
import { useDocumentVisibility, useEventListener, useIntervalFn, whenever } from '@vueuse/core'
import { onFact, tellFact } from '@/facts'
import { tellPage } from '@/openPage'
import { toast } from '@/platform/dialogs'
import { isUncovered } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { send } from '@/server/send'
import { type Peer, useMessages } from './useMessages'
import { usePushLine } from './usePushLine'

/** How often a chat asks by itself. */
const PERIOD = 15_000

/** One conversation, from its opening until the user leaves it. `onAnswer` is called each time that the server answers. */
export function useConversation(peer: Peer, onAnswer: () => void) {
  const { imUserId, wode_im_id } = peer
  const life = new AbortController()
  onScopeDispose(() => life.abort())
  const screen = useScreen()
  const signal = AbortSignal.any([screen.signal, life.signal])

  const userId = String(store.get('userId'))
  const messages = useMessages({ peer, userId, life: signal, onAnswer: answered })
  const { isLoaded } = messages
  const hasFailed = ref(false)
  const state = computed(() => (isLoaded.value ? 'ready' : hasFailed.value ? 'failed' : 'loading'))

  /** Whether the server lets the user write to the other one; nothing before it has said. */
  const isimok = ref<'yes' | 'no'>()
  let checking: Promise<void> | undefined
  /** What the user has sent waits for this; also after they have left. */
  const check = () => (checking ??= askWhetherAllowed().finally(() => (checking = undefined)))

  async function askWhetherAllowed() {
    const failed = () => void (!isLoaded.value && !signal.aborted && toast('网络连接故障, 重新试一下'))
    const reply = await send('check_is_guanZhu', { isGzUserId: imUserId }, { refused: false, failed })
    if (reply) isimok.value = reply.isGuanzhu === 'yes' ? 'yes' : 'no'
  }

  /** Whether something new stands below what the user looks at. */
  const isBelow = ref(false)
  const visibility = useDocumentVisibility()
  const isSeen = () => !signal.aborted && !isBelow.value && visibility.value === 'visible' && isUncovered(screen)
  /** Whether something was shown that doesn't count as read yet. */
  let isUnread = false
  let marking: Promise<unknown> | undefined

  /** The server marks all that it has by then: so it is told only when an answer has just come, and the user sees it. */
  async function answered(hasNews: boolean) {
    isUnread ||= hasNews
    onAnswer()
    await nextTick()
    if (!isUnread || !isSeen()) return
    isUnread = false
    const conversation = { userId: imUserId, imUserId: userId, id: wode_im_id }
    marking = send('setZeroWoDeIM__0129', conversation, { failed: '网络连接故障, 重新试一下2', hasAnswer: false })
    if (!(await marking)) isUnread = true
  }
  whenever(isSeen, () => isUnread && refresh())

  /** Asks anew each time, whatever is on its way: an answer may never come. */
  async function refresh() {
    const isFirst = !isLoaded.value
    hasFailed.value = !(await messages.refresh())
    if (isLoaded.value) await line.connect(isFirst && '网络连接故障, 重新试一下2')
  }

  const line = usePushLine({ imUserId, onNews: refresh, signal })

  signal.addEventListener('abort', async () => {
    await marking
    tellPage('index1', 'autoReloadStart', {})
    tellFact('conversationsChanged', {})
  })

  onFact('merchantAsked', (message) => {
    if (String(message.toUserId) !== imUserId) return
    if (message.id) messages.show([message])
    else void messages.loadNewest(signal)
  })

  void refresh()
  void check()
  useIntervalFn(refresh, PERIOD)
  useEventListener(window, 'online', refresh)

  function retry() {
    hasFailed.value = false
    void refresh()
  }

  return { messages, userId, signal, isimok, check, state, isBelow, retry, announce: line.announce }
}

export type Conversation = ReturnType<typeof useConversation>
