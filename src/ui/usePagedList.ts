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

/** Gives what becomes of an item; nothing when it goes. */
type Change<Item> = (item: Item) => Item | undefined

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
  /** Counts how often the user was taken to the list's beginning. */
  const version = ref(0)

  /** The question that the shown items answer. */
  const answered = shallowRef<Question>()
  /** How many of the server's items lie behind the shown pages, and how many it puts on one. */
  let passed = 0
  let size = 1
  /** How many of the shown items have come again since the last one that was new. */
  let repeated = 0
  /** What has changed since the first page was asked for: its answer may be from before. */
  let changes: Change<Item>[] = []
  /** The first page as it came, while all of it is shown. */
  let firstPage = ''
  const newestRun = newestOnly()
  /** What `alongside` gave last. */
  let above: unknown
  /** Whether the beginning of the list is in view, or above it: `PagedList` says so. */
  const isAtStart = ref(true)
  /** Whether it was when the list was asked for anew. */
  let wasAtStart = true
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

  const isAnswered = (asked: Question) => JSON.stringify(asked) === JSON.stringify(answered.value)

  const changed = (shown: Item[], change: Change<Item>) => shown.map(change).filter((item) => item !== undefined)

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
    wasAtStart = isAtStart.value
    const signal = begin('reloading')
    const asked = question()
    changes = []
    repeated = 0
    const found = await load(asked, 0, signal)
    if (signal.aborted) return
    if (!found) {
      renewal ??= tried
      state.value = 'failed'
      return false
    }
    tried = undefined
    const isOther = !isAnswered(asked)
    answered.value = asked
    const isUnchanged = keepsUnchanged && !isOther && found.length > 0 && JSON.stringify(found) === firstPage
    if (isUnchanged) {
      state.value = hasOnePage ? 'whole' : 'open'
      return true
    }
    firstPage = JSON.stringify(found)
    passed = found.length
    size = Math.max(1, passed)
    const shown = items.value
    items.value = changes.reduce(changed, withNew([], found))
    // Whoever has begun to read meanwhile goes on where they are.
    const isSame = items.value.slice(0, shown.length).every((item, index) => keyOf(item) === keyOf(shown[index]!))
    const staysThere = hasOnePage || (wasAtStart && isSame)
    if (isOther || !staysThere) version.value++
    if (!found.length) await above
    if (signal.aborted) return
    state.value = !found.length ? 'empty' : hasOnePage ? 'whole' : 'open'
    return true
  }

  /** Asks for the next page, or once more for the one that failed. */
  async function more() {
    if (state.value !== 'open' && state.value !== 'failed') return
    const asked = question()
    if (hasOnePage || !isAnswered(asked)) return void (await refresh())
    const signal = begin('adding')
    const page = Math.floor(passed / size)
    const found = await load(asked, page, signal)
    if (signal.aborted) return
    if (!found) {
      state.value = 'failed'
      return
    }
    size = Math.max(size, found.length)
    // There may be something on an empty page by the time it is asked for again.
    if (found.length) passed = (page + 1) * size
    const all = withNew(items.value, found)
    const hasNew = all.length > items.value.length
    if (hasNew) items.value = all
    repeated = hasNew ? 0 : repeated + found.length
    state.value = found.length ? 'open' : items.value.length ? 'ended' : 'empty'
    // What was published meanwhile has moved the later pages down. A server may also repeat a page for ever.
    if (!hasNew && repeated <= all.length) await more()
  }

  /** Puts in each item's place what `change` makes of it. One that it makes nothing of goes. */
  function update(change: Change<Item>) {
    if (state.value === 'reloading') changes.push(change)
    const kept = changed(items.value, change)
    const gone = items.value.length - kept.length
    items.value = kept
    if (!gone) return
    firstPage = ''
    moveUp(gone)
    if (!kept.length && (state.value === 'ended' || state.value === 'whole')) state.value = 'empty'
  }

  /**
   * So many items have left the server's list, whether or not they are still shown: its later ones have moved up. An
   * answer on its way may be from before.
   */
  function moveUp(count: number) {
    passed = Math.max(0, passed - count)
    if (state.value === 'reloading') {
      // It is still what the user has asked for, from where they were then.
      const askedAtStart = wasAtStart
      reload()
      wasAtStart = askedAtStart
    }
    if (state.value !== 'adding') return
    state.value = 'open'
    more()
  }

  /** After the next load the later pages come anew, too, though the first may not have changed. */
  const forgetPages = () => void (firstPage = '')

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
    forgetPages,
    clear,
  }
}

export type PagedList<Item> = ReturnType<typeof usePagedList<Item, unknown>>
