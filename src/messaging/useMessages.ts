import { nextTick, ref } from 'vue'
import type { CommandsOf } from '@/pages'
import { type Id, type ImListReply, type ImRecord, recordsOf } from '@/server/records'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { bubblesOf, spacedTimes } from './bubbles'
import { useBubbles } from './useBubbles'

export type Peer = CommandsOf<'tab-xiaoxi-im'>['refreshIm']

/** How often a chat asks by itself. */
export const PERIOD = 15_000

/** Whatever code they bear, messages are counted. A refusal has none to count. */
export const isCounted = (reply?: ImListReply): reply is ImListReply => reply?.c !== undefined

/** The messages of one conversation, as far as the server has given them. */
export function useMessages({ imUserId, wode_im_id, last_refresh_detail_id }: Peer, userId: string, life: AbortSignal) {
  const shown = useBubbles()
  /** The oldest message that was loaded, and whether there are none before it. */
  const oldest = ref<Id>()
  const isWhole = ref(false)
  /** While older messages are put in above the others. */
  const growsUp = ref(false)
  /** What was fetched so far: the next messages are asked for after it. */
  let newest = Number(last_refresh_detail_id)

  /** Whether something was shown that doesn't count as read yet. */
  const isUnread = ref(false)
  /**
   * Whether all that the server has given is shown: only then does it count as read. It counts messages as fetched once it
   * has given them, though its answer may never come: so each fetch takes this back until its own are there.
   */
  const isAllShown = ref(false)
  let newestFetch: object

  /** Gives what is to be called once they are shown. */
  function fetching() {
    const own = (newestFetch = {})
    isAllShown.value = false
    return ({ lastImId }: ImListReply) => {
      newest = Math.max(newest, Number(lastImId) || 0)
      if (own === newestFetch) isAllShown.value = true
    }
  }

  const asked = () => ({ wode_im_id, senderUserId: imUserId, last_refresh_detail_id: newest })

  /** The newest ten, or the ten before a message; the newest comes first. */
  async function askForTen(before_im_id: Id = 'last10', signal?: AbortSignal) {
    const reply = await send('getWoDeIMdetail_latest__0129', { ...asked(), before_im_id }, { failed: false, signal })
    return isCounted(reply) ? reply : undefined
  }

  /** The messages after that number, the newest first. They aren't shown. Fails when the server doesn't say. */
  async function findSince(number: number, before?: Id): Promise<ImRecord[]> {
    fetching()
    const reply = await askForTen(before)
    if (!reply) throw new Error('the server does not say what there is')
    const ten = recordsOf(reply, 'im')
    const last = ten.at(-1)?.id
    if (Number(last) > number) return [...ten, ...(await findSince(number, last))]
    // What has come with them counts as fetched, and is yet to be shown. A chat that still loads shows it anyway.
    if (oldest.value !== undefined) void fetchNew()
    return ten
  }

  const show = (records: ImRecord[], times: string[]) => shown.add(bubblesOf(records, times, userId))

  async function loadTen() {
    const reply = await askForTen(oldest.value, life)
    if (!reply) return
    const records = recordsOf(reply, 'im').reverse()
    growsUp.value = oldest.value !== undefined
    show(records, spacedTimes(records))
    oldest.value = records[0]?.id ?? oldest.value
    isWhole.value = !records.length
    await nextTick()
    growsUp.value = false
    return reply
  }

  /** Gives whether they have come. */
  async function loadNewest(): Promise<boolean> {
    const allShown = fetching()
    const reply = await loadTen()
    if (!reply) return false
    isUnread.value = true
    allShown(reply)
    // A look for a text may have come between.
    if (!isAllShown.value) void fetchNew()
    return true
  }

  const [loadOlder, isLoadingOlder] = oneAtATime(loadTen)

  /** What the other one has written since. */
  async function fetchNew() {
    const allShown = fetching()
    const reply = await send('getWoDeIMdetail_OnlyIReceived__0129', asked(), { failed: false, signal: life })
    if (!isCounted(reply)) return
    const records = recordsOf(reply, 'im')
    if (records[0]) {
      show(records, spacedTimes(records, shown.timeBefore(Number(records[0].id))))
      await nextTick()
      isUnread.value = true
    }
    allShown(reply)
  }

  return {
    ...shown,
    oldest,
    isWhole,
    growsUp,
    isLoadingOlder,
    isUnread,
    isAllShown,
    show,
    findSince,
    loadNewest,
    loadOlder,
    fetchNew,
  }
}
