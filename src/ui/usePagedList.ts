import { ref, shallowRef, watch } from 'vue'
import { onFact } from '@/facts'
import { onSeen } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'

interface Options<Item, Question> {
  /** What the user wants to see now, such as a tab or a search. Without it the list is always the same. */
  question?: () => Question
  /** Gives the items of a page, none after the last page; `undefined` when no good answer came. */
  load: (question: Question, page: number, signal: AbortSignal) => Promise<Item[] | undefined>
  /** Tells one item from another. An item without a key isn't shown. */
  keyOf: (item: Item) => string | undefined
  /**
   * Loads what stands above the list. That may turn the list to another question: before its promise has ended, no list
   * is called empty.
   */
  alongside?: () => unknown
  /** The first page is all there is. */
  hasOnePage?: boolean
}

/** Gives what becomes of an item; nothing when it goes. */
type Change<Item> = (item: Item) => Item | undefined

/** So many pages are gone through at once to find something new. */
const MOST_IN_VAIN = 50

/**
 * A list that a server gives page by page, for `PagedList` to show. It stays whole and in order while items are published
 * and deleted, and never moves what the user is reading.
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
   * "new": nothing was asked yet. "open": there may be more. "empty": not one item. "ended": no more after these, and the
   * user is told. "whole": the same for a list of one page, where nobody has to be told.
   */
  const state = ref<'new' | 'reloading' | 'adding' | 'open' | 'failed' | 'empty' | 'ended' | 'whole'>('new')
  /** Grows each time that another question is answered: the screen then shows the list from its beginning. */
  const version = ref(0)
  /** Whether the user is at the beginning of the list. `PagedList` keeps it. */
  const isAtStart = ref(true)

  /** The question that the shown items answer. */
  const answered = shallowRef<Question>()
  /** How many items the server puts on a page. */
  let size = 1
  /** How many items of the server's list we have come past: that tells which page is next. */
  let reached = 0
  /** Changes made while the first page is on its way. Its answer may not know of them: they are made in it, too. */
  let changes: Change<Item>[] = []
  const newestRun = newestOnly()
  /** The last promise of `alongside`. */
  let above: unknown
  /** For whom the list was loaded last. */
  let viewer: string | null

  /** There while the list is out of date: how to load it anew when the user next sees it. */
  let due: { load: () => unknown } | undefined
  const isSeen = onSeen(() => state.value !== 'reloading' && due?.load())
  // It may get out of date while it is on its way, or while the user reads further down.
  watch(
    () => isAtStart.value && ['open', 'empty', 'ended', 'whole'].includes(state.value),
    (isThere) => isThere && isSeen() && due?.load(),
  )

  /**
   * For whoever knows that the list is out of date. It is loaded with `load` as soon as the user sees it, unless that has
   * happened in another way by then. One that was never asked for needs nothing.
   */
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
   * Loads the list anew. The old items stay until the first page has come. Gives whether it has; nothing when something
   * else was asked for meanwhile.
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
      // The answer may still have counted them: the next page begins so much earlier.
      reached = answer.length - leftMeanwhile
    } else putBefore(found)
    if (isOther) version.value++
    if (!found.length) await above
    if (signal.aborted) return
    state.value = !found.length ? 'empty' : hasOnePage ? 'whole' : 'open'
    return true
  }

  /** Puts a new first page above what the user is reading further down. */
  function putBefore(found: Item[]) {
    const last = found.findLast((item) => placeIn(items.value, item) >= 0)
    // More is new than that page holds. The whole list is loaded when they come back to its beginning.
    if (!last) return void (due ??= { load: reloadAll })
    const place = placeIn(items.value, last)
    reached -= items.value.slice(0, place).filter((item) => placeIn(found, item) < 0).length
    items.value = once([...found, ...items.value.slice(place + 1)])
  }

  /** Adds what is new on a page, where it stands on the server. Gives whether there was anything. */
  function putIn(page: number, found: Item[]): boolean {
    const all = [...items.value]
    const places = found.map((item) => placeIn(all, item))
    // Some servers repeat an item from far above. It stands there without its neighbours: nothing new belongs beside it.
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
      // Nothing on it may be new, since what is published meanwhile moves all others down: then the next page follows.
      if (putIn(page, found)) break
    }
    state.value = 'open'
  }

  /** Changes items without asking the server. Those for which `change` gives nothing go. */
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
   * For whoever knows that items have left the server's list, though they may stay in view here. All behind them have
   * moved up: without this, the next page would miss some.
   */
  function noteLeft(count = 1) {
    reached -= count
    if (state.value !== 'adding') return
    state.value = 'open'
    more()
  }

  /** Empties the list. An answer on its way doesn't fill it. */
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
