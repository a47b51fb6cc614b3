import { computed, ref } from 'vue'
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
  /** When the server has nobody any more, those who are shown stay until the list is cleared. */
  keepsRows?: boolean
  /** Said when a page after the first doesn't come. */
  moreFailed?: string
}

/** A list of people: whom the user follows, who follows them, or who waits for their approval. */
export function useFollows({
  ask,
  search = () => '',
  side,
  hasOnePage,
  isMeant = () => true,
  keepsRows,
  moreFailed,
}: Options) {
  /** Of all pages, once the server has said it. */
  const count = ref<number>()
  /** What the server has said last, whoever is still shown. */
  const hasNobody = ref(false)

  // Somebody's relation to themselves is nothing to show.
  const isShown = (relation: GzRecord) => isMeant(relation) && String(relation.user_id) !== store.get('userId')

  const list = usePagedList<GzRecord, string>({
    question: search,
    hasOnePage,
    keyOf: (relation) => (isShown(relation) ? String(relation.user_id) : undefined),
    async load(str, page, signal): Promise<GzRecord[] | undefined> {
      const reply = await ask(page, str, { refused: false, failed: page > 0 ? moreFailed : undefined, signal })
      if (!reply) return
      const found = recordsOf(reply, 'gz')
      if (page > 0) return found
      count.value = Number(reply.guan_zhu_sums ?? 0) - found.filter((relation) => !isMeant(relation)).length
      hasNobody.value = !found.some(isShown)
      return hasNobody.value && keepsRows ? list.items.value : found
    },
  })

  const isEmpty = computed(() => hasNobody.value || list.state.value === 'empty')

  function clear() {
    hasNobody.value = false
    count.value = undefined
    list.clear()
  }

  /** Shows nobody but whom the server has now. */
  function startAnew() {
    clear()
    return list.reload()
  }

  function drop(id: Id) {
    const before = list.items.value.length
    list.update((other) => (String(other.user_id) === String(id) ? undefined : other))
    if (count.value !== undefined) count.value -= before - list.items.value.length
  }

  // First `drop`, then the list: the other way round it would be loaded twice.
  if (side === 'followed') {
    onFact('followsChanged', ({ merchant, follow }) => {
      if (merchant !== undefined && follow === 'no') drop(merchant)
      list.reloadWhenSeen()
    })
  }
  if (side === 'followers') {
    onFact('followerGone', ({ id }) => drop(id))
    onFact('applicantDecided', ({ id }) => {
      if (id !== undefined) drop(id)
      list.reloadWhenSeen()
    })
  }

  return { list, count, isEmpty, clear, startAnew }
}

export type Follows = ReturnType<typeof useFollows>
