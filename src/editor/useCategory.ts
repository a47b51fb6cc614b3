import { computed, shallowRef } from 'vue'
import { waiting } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { ZhuYingNode } from '@/server/records'
import { useSend } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { pickFrom } from '@/ui/pickFrom'
import type { ItemForm } from './form'

/** An item's category: the label of the one it has, and the way to another. */
export function useCategory(form: ItemForm) {
  const { signal } = useScreen()
  const send = useSend()
  const categories = shallowRef<ZhuYingNode[]>([])

  let asked: Promise<void> | undefined

  async function ask() {
    const reply = await send('getUserZhuYing_sub_0718', {}, { refused: false })
    if (reply) categories.value = reply.userZhuYing_sub
    asked = undefined
  }
  const load = () => (asked ??= ask())
  load()

  const path = computed(() =>
    categories.value
      .flatMap((first) => (first.children ?? []).map((second) => [first, second] as const))
      .findLast(([, { value }]) => String(value) === form.category),
  )
  const label = computed(() => path.value?.map(({ text }) => text).join(' '))

  const [choose] = oneAtATime(async () => {
    if (!categories.value.length) {
      const wait = waiting('', signal)
      await load()
      if (!wait.close()) return
    }
    if (!categories.value.length) return
    const chosen = path.value?.map(({ value }) => value)
    const category = (await pickFrom(categories.value, { title: '商品分类', chosen, signal }))?.[1]
    if (category) form.category = category.value
  })

  return { label, choose }
}
