import { onScopeDispose, ref } from 'vue'
import { useDocumentVisibility, useEventListener, useIntervalFn, whenever } from '@vueuse/core'
import { onFact, tellFact } from '@/facts'
import { tellPage } from '@/openPage'
import { toast } from '@/platform/dialogs'
import { isInFront } from '@/platform/front'
import { onceMore } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { send } from '@/server/send'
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
  const { loadNewest, fetchNew, isAllShown, show, ...messages } = useMessages(peer, userId, signal)
  /** Whether the server lets the user write to the other one; nothing before it has said. */
  const isimok = ref<'yes' | 'no'>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  /** Whether something has come that doesn't count as read yet, and whether it stands below what the user looks at. */
  const isUnread = ref(false)
  const isBelow = ref(false)
  const visibility = useDocumentVisibility()
  const isSeen = () => !isBelow.value && visibility.value === 'visible' && isInFront(screen)
  whenever(() => isUnread.value && isAllShown.value && isSeen(), markRead)

  let isFirstTry = true

  /** Gives what is missing: the permission, the newest messages or what has come since, and the push line. */
  const refresh = onceMore(async () => {
    if (!isimok.value) await check()
    if (isimok.value === 'no') return
    if (isimok.value) await load()
    if (state.value === 'loading') state.value = 'failed'
    if (isimok.value) await line.connect(isFirstTry && '网络连接故障, 重新试一下2')
    isFirstTry = false
  })
  const line = usePushLine({ imUserId, onNews: refresh, signal })

  let checking: Promise<void> | undefined
  /** What the user has sent waits for this, and for nothing else; also after they have left. */
  const check = () => (checking ??= askWhetherAllowed().finally(() => (checking = undefined)))

  async function askWhetherAllowed() {
    const failed = () => void (isFirstTry && !signal.aborted && toast('网络连接故障, 重新试一下'))
    const reply = await send('check_is_guanZhu', { isGzUserId: imUserId }, { refused: false, failed })
    if (reply) isimok.value = reply.isGuanzhu === 'yes' ? 'yes' : 'no'
  }

  async function load() {
    const hasNews = await (state.value === 'ready' ? fetchNew() : loadNewest())
    if (!hasNews) return
    state.value = 'ready'
    isUnread.value = true
  }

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

  onFact('merchantAsked', (message) => String(message.toUserId) === imUserId && show([message], ['']))

  refresh()
  useIntervalFn(refresh, PERIOD)
  useEventListener(window, 'online', refresh)

  function retry() {
    state.value = 'loading'
    refresh()
  }

  return {
    ...messages,
    isAllShown,
    userId,
    signal,
    isimok,
    check,
    state,
    isBelow,
    retry,
    announce: line.announce,
  }
}

export type Conversation = ReturnType<typeof useConversation>
