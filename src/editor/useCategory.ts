import { computed } from 'vue'
import { useScreen } from '@/platform/screens'
import { useAsk } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { pickFrom } from '@/ui/pickFrom'
import { useOffers } from '@/ui/useOffers'
import type { ItemForm } from './form'

/** An item's category: the label of the one it has, and the way to another. */
export function useCategory(form: ItemForm) {
  const { signal } = useScreen()
  const ask = useAsk()
  const { offers: categories, areThere } = useOffers(
    async (refused) => (await ask('getUserZhuYing_sub_0718', {}, { refused }))?.userZhuYing_sub,
  )

  const path = computed(() =>
    categories.value
      .flatMap((first) => (first.children ?? []).map((second) => [first, second] as const))
      .findLast(([, { value }]) => String(value) === form.category),
  )
  const label = computed(() => path.value?.map(({ text }) => text).join(' '))

  const [choose] = oneAtATime(async () => {
    if (!(await areThere())) return
    const chosen = path.value?.map(({ value }) => value)
    const category = (await pickFrom(categories.value, { title: '商品分类', chosen, signal }))?.[1]
    if (category) form.category = category.value
  })

  return { label, choose }
}
