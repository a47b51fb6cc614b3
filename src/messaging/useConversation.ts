import { nextTick, onScopeDispose, ref } from 'vue'
import { useDocumentVisibility, useEventListener, useIntervalFn, whenever } from '@vueuse/core'
import { tellPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { isInFront } from '@/platform/front'
import { onceMore } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { type Id, type ImListReply, recordsOf } from '@/server/records'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { bubblesOf, spacedTimes } from './bubbles'
import { useBubbles } from './useBubbles'
import { usePushLine } from './usePushLine'

export type Peer = CommandsOf<'tab-xiaoxi-im'>['refreshIm']

/** How often a chat asks by itself. It waits for no answer any longer than that. */
const PERIOD = 15_000

/** One conversation, from its opening until the user leaves it. */
export function useConversation({ imUserId, wode_im_id, last_refresh_detail_id }: Peer) {
  const life = new AbortController()
  onScopeDispose(() => life.abort())
  const screen = useScreen()
  const signal = AbortSignal.any([screen.signal, life.signal])

  const userId = String(store.get('userId'))
  const messages = useBubbles()
  /** Whether the server lets the user write to the other one; nothing before it has said. */
  const isimok = ref<'yes' | 'no'>()
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  /** The oldest message that was loaded, and whether there are none before it. */
  const oldest = ref<Id>()
  const isWhole = ref(false)
  /** While older messages are put in above the others. */
  const growsUp = ref(false)

  /** Whether something has come that doesn't count as read yet, and whether it stands below what the user looks at. */
  const isUnread = ref(false)
  const isBelow = ref(false)
  const visibility = useDocumentVisibility()
  whenever(() => isUnread.value && !isBelow.value && visibility.value === 'visible' && isInFront(screen), markRead)

  /** What was fetched so far: the next messages are asked for after it. */
  let newest = Number(last_refresh_detail_id)
  let isFirstTry = true

  /** Gets what is missing: the permission, the newest messages or what has come since, and the push line. */
  const refresh = onceMore(async () => {
    if (!isimok.value) await check(signal)
    if (isimok.value === 'no') return
    if (isimok.value) await (state.value === 'loaded' ? fetchNew() : loadNewest())
    if (state.value === 'loading') state.value = 'failed'
    if (isimok.value) await line.connect(isFirstTry && '网络连接故障, 重新试一下2')
    isFirstTry = false
  })
  const line = usePushLine({ imUserId, onNews: refresh, signal })

  /** `ending`: when nobody wants to know any more. */
  async function check(ending?: AbortSignal) {
    const failed = isFirstTry && '网络连接故障, 重新试一下'
    const reply = await send('check_is_guanZhu', { isGzUserId: imUserId }, { refused: false, failed, signal: ending })
    if (!reply) return
    isimok.value = reply.isGuanzhu === 'yes' ? 'yes' : 'no'
  }

  function markRead() {
    isUnread.value = false
    const conversation = { userId: imUserId, imUserId: userId, id: wode_im_id }
    return send('setZeroWoDeIM__0129', conversation, { failed: '网络连接故障, 重新试一下2' })
  }

  const asked = () => ({ wode_im_id, senderUserId: imUserId, last_refresh_detail_id: newest })
  const silently = () => ({ failed: false, signal: AbortSignal.any([signal, AbortSignal.timeout(PERIOD)]) }) as const
  const moveOn = ({ lastImId }: ImListReply) => (newest = Math.max(newest, Number(lastImId) || 0))

  const askForTen = (before_im_id: Id = 'last10') =>
    send('getWoDeIMdetail_latest__0129', { ...asked(), before_im_id }, silently())

  /** The newest ten messages, and then the ten before the oldest. */
  async function loadTen() {
    const reply = await askForTen(oldest.value)
    // An answer that doesn't even count them says nothing.
    if (reply?.c === undefined) return
    const records = recordsOf(reply, 'im').reverse()
    growsUp.value = oldest.value !== undefined
    messages.arrange(bubblesOf(records, spacedTimes(records), userId))
    oldest.value = records[0]?.id ?? oldest.value
    isWhole.value = !records.length
    await nextTick()
    growsUp.value = false
    return reply
  }

  async function loadNewest() {
    const reply = await loadTen()
    if (!reply) return
    moveOn(reply)
    state.value = 'loaded'
    isUnread.value = true
  }

  const [loadOlder, isLoadingOlder] = oneAtATime(loadTen)

  async function fetchNew() {
    const reply = await send('getWoDeIMdetail_OnlyIReceived__0129', asked(), silently())
    if (!reply) return
    moveOn(reply)
    const records = recordsOf(reply, 'im')
    if (!records[0]) return
    const times = spacedTimes(records, messages.timeBefore(Number(records[0].id)))
    messages.arrange(bubblesOf(records, times, userId))
    await nextTick()
    isUnread.value = true
  }

  signal.addEventListener('abort', async () => {
    if (state.value === 'loaded' && !isUnread.value) await markRead()
    tellPage('index1', 'autoReloadStart', {})
    tellPage('tab-xiaoxi_', 'refreshNow', {})
  })

  refresh()
  useIntervalFn(refresh, PERIOD)
  useEventListener(window, 'online', refresh)

  function retry() {
    state.value = 'loading'
    refresh()
  }

  return {
    ...messages,
    userId,
    signal,
    isimok,
    check,
    state,
    oldest,
    isWhole,
    growsUp,
    isBelow,
    isLoadingOlder,
    refresh,
    retry,
    askForTen,
    loadOlder,
    announce: line.announce,
  }
}

export type Conversation = ReturnType<typeof useConversation>
