import { computed, ref, shallowRef, watch } from 'vue'
import { onFact } from '@/facts'
import { store } from '@/platform/store'
import { type GzListReply, type GzRecord, type Id, recordsOf } from '@/server/records'
import type { Expected } from '@/server/send'
import { usePagedList } from '@/ui/usePagedList'

interface Options {
  /** Asks the server for a page. */
  ask: (page: number, search: string, expected: Expected<GzListReply>) => Promise<GzListReply | undefined>
  search?: () => string
  /** Which of the user's relations they are: they change with what the user does on other screens. */
  side?: 'followed' | 'followers'
  hasOnePage?: boolean
  /** Whether a relation is shown and counted. */
  isMeant?: (relation: GzRecord) => boolean
  /** Said when a page after the first doesn't come. */
  moreFailed?: string
}

/** A list of people: whom the user follows, who follows them, or who waits for their approval. */
export function useFollows({ ask, search = () => '', side, hasOnePage, isMeant = () => true, moreFailed }: Options) {
  /** How many the server has on all pages, once it has said so, and who of those that have come isn't meant. */
  const total = ref<number>()
  const unmeant = shallowRef(new Set<string>())
  const count = computed(() => total.value && total.value - unmeant.value.size)

  // Somebody's relation to themselves is nothing to show, though the server may count it.
  const isOwn = ({ user_id }: GzRecord) => String(user_id) === store.get('userId')
  const hasOwn = ref(false)
  const isShown = (relation: GzRecord) => isMeant(relation) && !isOwn(relation)

  const list = usePagedList<GzRecord, string>({
    question: search,
    hasOnePage,
    keyOf: (relation) => (isShown(relation) ? String(relation.user_id) : undefined),
    async load(str, page, signal): Promise<GzRecord[] | undefined> {
      const reply = await ask(page, str, { refused: false, failed: page > 0 ? moreFailed : undefined, signal })
      if (!reply) return
      const found = recordsOf(reply, 'gz')
      const others = found.filter((relation) => !isMeant(relation)).map(({ user_id }) => String(user_id))
      unmeant.value = new Set(page > 0 ? [...unmeant.value, ...others] : others)
      hasOwn.value = found.some(isOwn) || (page > 0 && hasOwn.value)
      if (page === 0) total.value = reply.guan_zhu_sums === undefined ? undefined : Number(reply.guan_zhu_sums)
      return found
    },
  })
  const { items, state } = list

  /** What the server has said last. It holds until the next answer, or until somebody may have come. */
  const isEmpty = ref(false)
  watch(state, (now) => now !== 'reloading' && (isEmpty.value = now === 'empty'), { flush: 'sync' })

  /** Whether there may be more than are shown. Some servers don't count those who aren't meant. */
  const hasMore = computed(() => {
    const left = Number(total.value) - items.value.length
    const isWhole = [0, unmeant.value.size].some((others) => left === others || (hasOwn.value && left === others + 1))
    return !isWhole && items.value.length > 0 && !['ended', 'whole'].includes(state.value)
  })

  function clear() {
    total.value = undefined
    list.clear()
  }

  /** Shows nobody but whom the server has now. */
  function startAnew() {
    clear()
    return list.reload()
  }

  function drop(id: Id) {
    const before = items.value.length
    list.update((other) => (String(other.user_id) === String(id) ? undefined : other))
    if (total.value !== undefined) total.value -= before - items.value.length
  }

  /** Somebody may have come, or has gone: `gone` says who. */
  function renew(gone?: Id) {
    isEmpty.value = false
    // Before the list: the other way round it would be loaded twice.
    if (gone !== undefined) drop(gone)
    list.reloadWhenSeen()
  }

  if (side === 'followed') {
    onFact('followsChanged', ({ merchant, follow }) => renew(follow === 'no' ? merchant : undefined))
  }
  if (side === 'followers') {
    onFact('followerGone', ({ id }) => drop(id))
    onFact('applicantDecided', ({ id }) => renew(id))
  }

  return { list, count, isEmpty, hasMore, clear, startAnew }
}

export type Follows = ReturnType<typeof useFollows>
