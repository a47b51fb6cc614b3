/*
 * Loads the two-level categories, finds the path whose last entry is the form's category, and
 * derives the label from it. Choosing opens a picker on that same path and writes only the last
 * entry's value back, from which the label follows.
 */
import { computed } from 'vue'
import { useScreen } from '@/platform/screens'
import { listOf } from '@/server/records'
import { useAsk } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { pickFrom } from '@/ui/pickFrom'
import { useOffers } from '@/ui/useOffers'
import type { ItemForm } from './form'

/** An item's category: the label of the one it has, and the way to another. */
export function useCategory(form: ItemForm) {
  const { signal } = useScreen()
  const ask = useAsk()
  const { offers: categories, areThere } = useOffers(async (refused) => {
    const reply = await ask('getUserZhuYing_sub_0718', {}, { refused })
    // Gives each first-level entry a list of children, even an empty one, since the path tests its
    // length.
    return listOf(reply?.userZhuYing_sub).map((first) => ({ ...first, children: listOf(first.children) }))
  })

  /** One without others under it is chosen itself. */
  const path = computed(() =>
    categories.value
      .flatMap((first) => (first.children.length ? first.children.map((second) => [first, second]) : [[first]]))
      .findLast((path) => String(path.at(-1)!.value) === form.category),
  )
  const label = computed(() => path.value?.map(({ text }) => text).join(' '))

  const [choose] = oneAtATime(async () => {
    if (!(await areThere())) return
    const chosen = path.value?.map(({ value }) => value)
    // A picker that gives nothing leaves the category as it was.
    const category = (await pickFrom(categories.value, { title: '商品分类', chosen, signal }))?.at(-1)
    if (category) form.category = category.value
  })

  return { label, choose }
}
