import { nextTick, ref } from 'vue'
import type { CommandsOf } from '@/pages'
import { type Id, type ImRecord, recordsOf } from '@/server/records'
import { QUIETLY, send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { type Bubble, bubblesOf, spacedTimes } from './bubbles'
import { orNone } from './trouble'
import { type Entry, unsentOf } from './unsent'
import { isNumbered, useBubbles } from './useBubbles'

export type Peer = CommandsOf<'tab-xiaoxi-im'>['refreshIm']

/** A picture may be listed after what was written later, or without its file: so many messages are asked for again. */
const OVERLAP = 10

interface Options {
  peer: Peer
  userId: string
  /** Ends when the user leaves. */
  life: AbortSignal
  /** Called when all that the server had to say is shown. */
  onAnswer: (hasNews: boolean) => void
}

/** The messages of one conversation, as far as the server has given them. */
export function useMessages({ peer, userId, life, onAnswer }: Options) {
  const { imUserId, wode_im_id, last_refresh_detail_id } = peer
  const unsent = unsentOf(userId, imUserId)
  const shown = useBubbles()
  const { bubbles } = shown
  const isLoaded = ref(false)
  /** The oldest message that was loaded, and whether there are none before it. */
  const oldest = ref<Id>()
  const isWhole = ref(false)
  /** While older messages are put in above the others. */
  const growsUp = ref(false)

  const conversation = { wode_im_id, senderUserId: imUserId }
  /** Up to that number, nothing new of that kind is expected. */
  const known = (isKind = isNumbered) => bubbles.value.filter(isKind).at(-OVERLAP)?.id ?? Number(oldest.value ?? 1) - 1

  /** The newest ten, or the ten before a message; the newest comes first. Nothing when the server doesn't say. */
  async function askForTen(before_im_id: Id = 'last10', signal?: AbortSignal) {
    const asked = {
      ...conversation,
      last_refresh_detail_id: shown.newestNumber() || last_refresh_detail_id,
      before_im_id,
    }
    const reply = await send('getWoDeIMdetail_latest__0129', asked, { ...QUIETLY, ...orNone(asked), signal })
    return reply && recordsOf(reply, 'im')
  }

  /** Shows those that aren't there yet, the oldest first, and gives their bubbles. */
  function show(records: ImRecord[]): Bubble[] {
    const found = records.filter(({ id }) => !bubbles.value.some((bubble) => bubble.id === Number(id)))
    const times = spacedTimes(found, shown.timeBefore(Number(found[0]?.id)))
    const added = bubblesOf(found, times, userId)
    shown.add(added)
    return added
  }

  /** Puts older messages before those, down to that number. Gives whether the server has said what there is. */
  async function reachBack(records: ImRecord[], number: number, signal?: AbortSignal): Promise<boolean> {
    while (!records.length || Number(records[0]!.id) > number + 1) {
      const first = records[0]?.id
      const ten = await askForTen(first, signal)
      if (!ten) return false
      const older = ten.filter(({ id }) => Number(id) < Number(first ?? Infinity))
      if (!older.length) break
      records.unshift(...older.reverse())
    }
    return true
  }

  /** Loads the newest ten, and on to what is known. Gives them, or nothing when the server doesn't say what there is. */
  async function loadNewest(signal?: AbortSignal): Promise<ImRecord[] | undefined> {
    const records: ImRecord[] = []
    if (!(await reachBack(records, isLoaded.value ? known() : Infinity, signal))) return

    const added = show(records.filter((record) => !unsent.isOnItsWay(record)))
    if (!isLoaded.value) {
      oldest.value = records[0]?.id
      isWhole.value = !records.length
      isLoaded.value = true
    }
    // Without a number it stays under what is there by now.
    const failed = [...unsent.messages.keys()].filter(({ tip }) => tip === '发送失败')
    if (!life.aborted) failed.forEach(shown.settle)
    onAnswer(added.length > 0)
    return records
  }

  /**
   * Loads the newest, and then looks for those that may have arrived without an answer, however long ago. Gives whether the
   * server has said what there is.
   */
  async function findArrived(doubts: Entry[], signal?: AbortSignal): Promise<boolean> {
    const records = await loadNewest(signal)
    if (!records) return false
    // The last one first: those before it may be far back.
    for (const [bubble, message] of doubts.reverse()) {
      if (!(await reachBack(records, message.after ?? Infinity, signal))) return false
      await unsent.recognise(bubble, message, records)
      // Once it has arrived, its place may be among those that have yet to be loaded.
      if (!bubble.tip && bubble.id < Number(oldest.value)) shown.remove(bubble)
    }
    return true
  }

  /** What the other one has written since. */
  async function loadReceived(): Promise<boolean> {
    const asked = { ...conversation, last_refresh_detail_id: known(({ isOwn }) => !isOwn) }
    const reply = await send('getWoDeIMdetail_OnlyIReceived__0129', asked, { ...QUIETLY, signal: life })
    if (!reply) return false
    const added = show(recordsOf(reply, 'im'))
    // What comes in above many others is out of view.
    onAnswer(bubbles.value.slice(-OVERLAP).some((bubble) => added.includes(bubble)))
    return true
  }

  /** Loads what there is to know. Gives whether the server has said it. */
  function refresh(): Promise<boolean> {
    const doubts = unsent.doubts()
    return isLoaded.value && !doubts.length ? loadReceived() : findArrived(doubts, life)
  }

  const [loadOlder, isLoadingOlder] = oneAtATime(async () => {
    const ten = await askForTen(oldest.value, life)
    if (!ten) return
    growsUp.value = true
    show(ten.reverse())
    oldest.value = ten[0]?.id ?? oldest.value
    isWhole.value = !ten.length
    await nextTick()
    growsUp.value = false
  })

  return {
    ...shown,
    unsent,
    isLoaded,
    oldest,
    isWhole,
    growsUp,
    isLoadingOlder,
    show,
    loadNewest,
    findArrived,
    refresh,
    loadOlder,
  }
}
