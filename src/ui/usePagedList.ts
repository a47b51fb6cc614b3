import { ref, shallowRef } from 'vue'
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
  /** Loaded anew, the list stays as it is when its first page has not changed: the later pages, and the user's place. */
  keepsUnchanged?: boolean
}

/**
 * A list that a server gives page by page. An answer counts only while its question is the newest, and a page that
 * failed is asked for again.
 */
export function usePagedList<Item, Question = null>({
  question = () => null as Question,
  load,
  keyOf,
  alongside,
  hasOnePage,
  keepsUnchanged,
}: Options<Item, Question>) {
  const screen = useScreen()
  const items = shallowRef<Item[]>([])
  /**
   * "new": nothing was asked yet. "open": there may be more. "empty": not one item. "ended": no more after these.
   * "whole": nobody would expect more.
   */
  const state = ref<'new' | 'reloading' | 'adding' | 'open' | 'failed' | 'empty' | 'ended' | 'whole'>('new')
  /** Counts the times that the list began anew. */
  const version = ref(0)

  /** The question that the shown items answer. */
  const answered = shallowRef<Question>()
  let next = 0
  /** The first page as it came, while all of it is shown. */
  let firstPage = ''
  const newestRun = newestOnly()
  /** What `alongside` gave last. */
  let above: unknown
  /** Whether the beginning of the list is in view, or above it: `PagedList` says so. */
  const isAtStart = ref(true)
  /** Who was signed in when it was asked for last. */
  let viewer: string | null

  /** What loads the list anew, since something on another screen has changed what the server would answer. */
  let renewal: (() => unknown) | undefined
  /** The one that the newest load has taken the place of: without an answer it is due again. */
  let tried: typeof renewal
  const isSeen = onSeen(() => renewal?.())

  /** Loads the list in that way once the user sees it, unless something has loaded it by then. One that is "new" waits. */
  function loadWhenSeen(load: () => unknown) {
    if (state.value === 'new') return
    renewal = load
    if (isSeen()) load()
  }

  /** `refresh` once the user sees the list. */
  const renew = () => loadWhenSeen(renewal ?? refresh)

  // The tabs of a launch screen start anew by themselves.
  onFact('signedIn', () => viewer !== store.get('userId') && !screen.parent && renew())

  function begin(what: 'reloading' | 'adding') {
    state.value = what
    return newestRun(screen.signal)
  }

  function withNew(shown: Item[], found: Item[]) {
    const all = new Map(shown.map((item) => [keyOf(item), item]))
    for (const item of found) {
      const key = keyOf(item)
      if (key !== undefined && !all.has(key)) all.set(key, item)
    }
    return [...all.values()]
  }

  /** Loads the list and, at the same moment, what stands above it. */
  function refresh() {
    above = alongside?.()
    return reload()
  }

  /**
   * Asks for the first page. What is shown stays until it has come. Gives whether it has; nothing when something else was
   * asked for meanwhile.
   */
  async function reload(): Promise<boolean | undefined> {
    tried = renewal ?? tried
    renewal = undefined
    viewer = store.get('userId')
    const signal = begin('reloading')
    const asked = question()
    const found = await load(asked, 0, signal)
    if (signal.aborted) return
    if (!found) {
      renewal ??= tried
      state.value = 'failed'
      return false
    }
    tried = undefined
    answered.value = asked
    const isUnchanged = keepsUnchanged && found.length > 0 && JSON.stringify(found) === firstPage
    if (isUnchanged) {
      state.value = hasOnePage ? 'whole' : 'open'
      return true
    }
    firstPage = JSON.stringify(found)
    next = 1
    items.value = withNew([], found)
    version.value++
    if (!found.length) await above
    if (signal.aborted) return
    state.value = !found.length ? 'empty' : hasOnePage ? 'whole' : 'open'
    return true
  }

  /** Asks for the next page, or once more for the one that failed. */
  async function more() {
    if (state.value !== 'open' && state.value !== 'failed') return
    const asked = question()
    if (hasOnePage || JSON.stringify(asked) !== JSON.stringify(answered.value)) return void (await refresh())
    const signal = begin('adding')
    const found = await load(asked, next, signal)
    if (signal.aborted) return
    if (!found) {
      state.value = 'failed'
      return
    }
    // There may be something on an empty page by the time it is asked for again.
    if (found.length) next++
    const all = withNew(items.value, found)
    if (all.length > items.value.length) items.value = all
    state.value = found.length ? 'open' : items.value.length ? 'ended' : 'empty'
  }

  /** Puts in each item's place what `change` makes of it. One that it makes nothing of goes. */
  function update(change: (item: Item) => Item | undefined) {
    const kept = items.value.map(change).filter((item) => item !== undefined)
    const gone = items.value.length - kept.length
    items.value = kept
    if (!gone) return
    firstPage = ''
    moveUp(gone)
    if (!kept.length && (state.value === 'ended' || state.value === 'whole')) state.value = 'empty'
  }

  /**
   * So many items have left the server's list, whether or not they are still shown: its later pages have moved up. The
   * ones before them are asked for again, so that nothing is missed. An answer on its way may be from before.
   */
  function moveUp(count: number) {
    next = Math.max(0, next - count)
    if (state.value === 'reloading') return void reload()
    if (state.value !== 'adding') return
    state.value = 'open'
    more()
  }

  /** Forgets everything, also what was asked for. */
  function clear() {
    newestRun()
    answered.value = undefined
    firstPage = ''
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
    refresh,
    renew,
    loadWhenSeen,
    more,
    update,
    moveUp,
    clear,
  }
}

export type PagedList<Item> = ReturnType<typeof usePagedList<Item, unknown>>
