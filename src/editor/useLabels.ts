import { computed } from 'vue'
import { loadOwnCategories, ownCategories } from '@/attributes/ownCategories'
import { askPage } from '@/openPage'
import { useScreen } from '@/platform/screens'
import { oneAtATime } from '@/ui/oneAtATime'
import type { ItemForm, TagFamily } from './form'
import type { Task } from './saveFields'

const entries = (joined: string) => joined.split(',').filter(Boolean)
const listed = (texts: string[]) => texts.map((text) => `${text},`).join('')

/** The labels that an item is found by: the merchant's own categories, and the service's tags. */
export function useLabels(form: ItemForm, task: () => Task) {
  const { signal } = useScreen()
  // The item may have one that was made on another phone.
  loadOwnCategories(signal)

  const ownNames = computed(() =>
    form.ownCategories
      .flatMap((id) => ownCategories.value.find((category) => category.id === id)?.name ?? [])
      .join(','),
  )

  const [chooseOwn] = oneAtATime(async () => {
    const options = await askPage('sp_leibie_user', 'sp_user_fenlei_show', { chosen: form.ownCategories }, { signal })
    if (options) form.ownCategories = options.map(({ id }) => id)
  })

  const tagNames = (family: TagFamily) => entries(form.systemTags[family].titles).join(',')

  const [chooseTags] = oneAtATime(async (dw: TagFamily) => {
    const tags = form.systemTags[dw]
    const what = task()
    const isNew = what.is === 'new'
    const spId = isNew ? 0 : what.is === 'copy' ? what.source : what.item
    // A new item begins with what the service suggests, and one whose tags came by title alone with what it has marked.
    const chosen = !tags.ids && (isNew || tags.titles) ? undefined : entries(tags.ids)
    const options = await askPage('sp_wa_tag', 'list_sp__tag', { dw, spId, chosen }, { signal })
    if (!options) return
    tags.titles = listed(options.map(({ name }) => name))
    tags.ids = listed(options.map(({ id }) => id))
  })

  return { ownNames, chooseOwn, tagNames, chooseTags }
}
