import { ref, shallowRef, watch } from 'vue'
import { onFact } from '@/facts'
import { onSeen } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'

interface Options<Item, Question> {
  /** What the list is asked for at this moment, where that can change. All items on the screen answer one question. */
  question?: () => Question
  /** Gives the items of a page, none after the last page; `undefined` when no good answer came. */
  load: (question: Question, page: number, signal: AbortSignal) => Promise<Item[] | undefined>
  /** Tells one item from another. An item without a key isn't shown. */
  keyOf: (item: Item) => string | undefined
  /** Asks for what stands above the list. Where it gives a promise, an empty list waits for that to say that it is. */
  alongside?: () => unknown
  /** The first page is all there is. */
  hasOnePage?: boolean
}

/** Gives what becomes of an item; nothing when it goes. */
type Change<Item> = (item: Item) => Item | undefined

/** So many pages may bring nothing new, one after the other. */
const MOST_IN_VAIN = 50

/**
 * A list that a server gives page by page. An answer counts only while its question is the newest, and a page that
 * failed is asked for again. Nothing moves for whoever reads further down: what is new stands in its place once they are
 * back there.
 */
export function usePagedList<Item, Question = null>({
  question = () => null as Question,
  load,
  keyOf,
  alongside,
  hasOnePage,
}: Options<Item, Question>) {
  const screen = useScreen()
  const items = shallowRef<Item[]>([])
  /**
   * "new": nothing was asked yet. "open": there may be more. "empty": not one item. "ended": no more after these.
   * "whole": nobody would expect more.
   */
  const state = ref<'new' | 'reloading' | 'adding' | 'open' | 'failed' | 'empty' | 'ended' | 'whole'>('new')
  /** Counts the questions that were answered: each list is read from its beginning. */
  const version = ref(0)
  /** Whether the beginning of the list is in view, or above it: `PagedList` says so. */
  const isAtStart = ref(true)

  /** The question that the shown items answer. */
  const answered = shallowRef<Question>()
  /** How many items the server puts on a page. */
  let size = 1
  /** So many of the server's items have been gone through, from its first one on: the next page goes on there. */
  let reached = 0
  /** What has changed since the first page was asked for: its answer may be from before. */
  let changes: Change<Item>[] = []
  const newestRun = newestOnly()
  /** What `alongside` gave last. */
  let above: unknown
  /** Who was signed in when it was asked for last. */
  let viewer: string | null

  /** What loads the list anew, since something has changed what the server would answer. */
  let due: { load: () => unknown } | undefined
  const isSeen = onSeen(() => state.value !== 'reloading' && due?.load())
  // Something may have become due while the list was on its way.
  watch(
    () => isAtStart.value && ['open', 'empty', 'ended', 'whole'].includes(state.value),
    (isThere) => isThere && isSeen() && due?.load(),
  )

  /** Loads the list in that way once the user sees it, unless something has loaded it by then. One that is "new" waits. */
  function loadWhenSeen(load: () => unknown) {
    if (state.value === 'new') return
    due = { load }
    if (isSeen()) load()
  }

  const reloadWhenSeen = () => loadWhenSeen(due?.load ?? reloadAll)

  // The tabs of a launch screen start anew by themselves.
  onFact('signedIn', () => viewer !== store.get('userId') && !screen.parent && reloadWhenSeen())

  function begin(what: 'reloading' | 'adding') {
    state.value = what
    return newestRun(screen.signal)
  }

  const isAnswered = (asked: Question) => JSON.stringify(asked) === JSON.stringify(answered.value)

  const changed = (all: Item[], change: Change<Item>) => all.map(change).filter((item) => item !== undefined)

  const placeIn = (all: Item[], item: Item) => all.findIndex((other) => keyOf(other) === keyOf(item))

  /** Each item that has a key, once. */
  function once(all: Item[]) {
    const known = new Set<string | undefined>([undefined])
    return all.filter((item) => !known.has(keyOf(item)) && known.add(keyOf(item)))
  }

  /** Loads the list and, at the same moment, what stands above it. */
  function reloadAll() {
    above = alongside?.()
    return reload()
  }

  /**
   * Asks for the first page. What is shown stays until it has come. Gives whether it has; nothing when something else was
   * asked for meanwhile.
   */
  async function reload(): Promise<boolean | undefined> {
    viewer = store.get('userId')
    const signal = begin('reloading')
    const asked = question()
    const dueBefore = due
    const reachedBefore = reached
    changes = []
    const answer = await load(asked, 0, signal)
    if (signal.aborted) return
    if (!answer) {
      state.value = 'failed'
      return false
    }
    if (due === dueBefore) due = undefined
    const isOther = !isAnswered(asked)
    answered.value = asked
    const found = changes.reduce(changed, answer)
    if (isOther || hasOnePage || isAtStart.value || !found.length) {
      items.value = once(found)
      size = answer.length || 1
      const leftMeanwhile = reachedBefore - reached
      // They may have been in the answer all the same.
      reached = answer.length - leftMeanwhile
    } else putBefore(found)
    if (isOther) version.value++
    if (!found.length) await above
    if (signal.aborted) return
    state.value = !found.length ? 'empty' : hasOnePage ? 'whole' : 'open'
    return true
  }

  /** The list gets another beginning, and whoever reads further down goes on there. */
  function putBefore(found: Item[]) {
    const last = found.findLast((item) => placeIn(items.value, item) >= 0)
    // More is new than a page holds: they get it when they come back.
    if (!last) return void (due ??= { load: reloadAll })
    const place = placeIn(items.value, last)
    reached -= items.value.slice(0, place).filter((item) => placeIn(found, item) < 0).length
    items.value = once([...found, ...items.value.slice(place + 1)])
  }

  /** Puts what is new on a page between its neighbours there, or at the end. Gives whether there is anything. */
  function putIn(page: number, found: Item[]): boolean {
    const all = [...items.value]
    const places = found.map((item) => placeIn(all, item))
    // Where items of one time have no order, one from far above may come again, without its neighbours: it tells no place.
    const last = places.findLast((at, index) => at >= page * size || (at > 0 && places[index - 1] === at - 1))
    let place = last === undefined ? page && all.length : last + 1
    for (const item of once(found).reverse()) {
      const known = placeIn(all, item)
      if (known < 0) all.splice(place, 0, item)
      else if (known < place && (known >= page * size || known === place - 1)) place = known
    }
    const hasNew = all.length > items.value.length
    if (hasNew) items.value = all
    return hasNew
  }

  /** Asks for the next page, or once more for the one that failed, and goes on until something new has come. */
  async function more() {
    if (state.value !== 'open' && state.value !== 'failed') return
    const asked = question()
    if (hasOnePage || !isAnswered(asked)) return void (await reloadAll())
    const signal = begin('adding')
    const first = Math.max(0, Math.floor(reached / size))
    let keys = ''
    for (let page = first; page < first + MOST_IN_VAIN; page++) {
      const found = await load(asked, page, signal)
      if (signal.aborted) return
      if (!found) return void (state.value = 'failed')
      const keysBefore = keys
      keys = found.map(keyOf).join('')
      // Some servers give their last page for ever.
      const isEnd = !found.length || (keys !== '' && keys === keysBefore)
      if (isEnd) return void (state.value = items.value.length ? 'ended' : 'empty')
      size = Math.max(size, found.length)
      reached = (page + 1) * size
      // What was published meanwhile has moved the later pages down, and whole pages may have been deleted.
      if (putIn(page, found)) break
    }
    state.value = 'open'
  }

  /** Puts in each item's place what `change` makes of it. One that it makes nothing of goes. */
  function update(change: Change<Item>) {
    if (state.value === 'reloading') changes.push(change)
    const { length } = items.value
    items.value = changed(items.value, change)
    const gone = length - items.value.length
    if (!gone) return
    if (!items.value.length && (state.value === 'ended' || state.value === 'whole')) state.value = 'empty'
    noteLeft(gone)
  }

  /**
   * So many of those that were shown have left the server's list; they may stay in view. The later ones have moved up
   * there: a page on its way may begin too late.
   */
  function noteLeft(count = 1) {
    reached -= count
    if (state.value !== 'adding') return
    state.value = 'open'
    more()
  }

  /** Forgets everything, also what was asked for. */
  function clear() {
    newestRun()
    answered.value = undefined
    items.value = []
    state.value = 'new'
  }

  return {
    items,
    state,
    version,
    answered,
    isAtStart,
    keyOf,
    reload,
    reloadAll,
    reloadWhenSeen,
    loadWhenSeen,
    more,
    update,
    noteLeft,
    clear,
  }
}

export type PagedList<Item> = ReturnType<typeof usePagedList<Item, unknown>>
