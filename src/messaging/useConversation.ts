import { onScopeDispose, ref } from 'vue'
import { useDocumentVisibility, useEventListener, useIntervalFn, whenever } from '@vueuse/core'
import { onFact, tellFact } from '@/facts'
import { tellPage } from '@/openPage'
import { toast } from '@/platform/dialogs'
import { isUncovered } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { type Peer, PERIOD, useMessages } from './useMessages'
import { usePushLine } from './usePushLine'

/** One conversation, from its opening until the user leaves it. */
export function useConversation(peer: Peer) {
  const { imUserId, wode_im_id } = peer
  const life = new AbortController()
  onScopeDispose(() => life.abort())
  const screen = useScreen()
  const signal = AbortSignal.any([screen.signal, life.signal])

  const userId = String(store.get('userId'))
  const messages = useMessages(peer, userId, signal)
  const { isUnread, isAllShown } = messages
  /** Whether the server lets the user write to the other one; nothing before it has said. */
  const isimok = ref<'yes' | 'no'>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  /** Whether something new stands below what the user looks at. */
  const isBelow = ref(false)
  const visibility = useDocumentVisibility()
  const isSeen = () => !isBelow.value && visibility.value === 'visible' && isUncovered(screen)
  whenever(() => isUnread.value && isAllShown.value && isSeen(), markRead)

  let checking: Promise<void> | undefined
  /** What the user has sent waits for this, and for nothing else; also after they have left. */
  const check = () => (checking ??= askWhetherAllowed().finally(() => (checking = undefined)))

  async function askWhetherAllowed() {
    const failed = () => void (state.value === 'loading' && !signal.aborted && toast('网络连接故障, 重新试一下'))
    const reply = await send('check_is_guanZhu', { isGzUserId: imUserId }, { refused: false, failed })
    if (reply) isimok.value = reply.isGuanzhu === 'yes' ? 'yes' : 'no'
  }

  /** May take long on a slow line. */
  const [open] = oneAtATime(async () => {
    if (!isimok.value) await check()
    if (isimok.value === 'no') return
    const isLoaded = isimok.value !== undefined && (await messages.loadNewest())
    state.value = isLoaded ? 'ready' : 'failed'
    if (isLoaded) await line.connect('网络连接故障, 重新试一下2')
  })

  /** Asks anew each time, whatever is on its way: an answer may never come. */
  function refresh() {
    if (state.value !== 'ready') return open()
    void line.connect(false)
    return messages.fetchNew()
  }

  const line = usePushLine({ imUserId, onNews: refresh, signal })

  function markRead() {
    isUnread.value = false
    const conversation = { userId: imUserId, imUserId: userId, id: wode_im_id }
    return send('setZeroWoDeIM__0129', conversation, { failed: '网络连接故障, 重新试一下2' })
  }

  signal.addEventListener('abort', async () => {
    if (isAllShown.value && !isUnread.value) await markRead()
    tellPage('index1', 'autoReloadStart', {})
    tellFact('conversationsChanged', {})
  })

  onFact('merchantAsked', (message) => {
    // Without a number from the server, it stays under what is there by now.
    const id = message.id || messages.newestNumber() + 0.5
    if (String(message.toUserId) === imUserId) messages.show([{ ...message, id }], [''])
  })

  refresh()
  useIntervalFn(refresh, PERIOD)
  useEventListener(window, 'online', refresh)

  function retry() {
    state.value = 'loading'
    open()
  }

  return { messages, userId, signal, isimok, check, state, isBelow, retry, announce: line.announce }
}

export type Conversation = ReturnType<typeof useConversation>
