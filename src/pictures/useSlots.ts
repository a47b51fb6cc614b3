import { computed, ref } from 'vue'
import { toast } from '@/platform/dialogs'
import { dataAddressOf, preparePicture } from '@/platform/pictures'
import { useScreen } from '@/platform/screens'
import { fetchPicture } from './cache'
import { noWiderThan } from './compress'
import { pickPictures } from './pickPictures'
import type { GridPicture } from './PictureGrid.vue'

interface Slot extends GridPicture {
  isChanged?: boolean
}

const passes = () => [noWiderThan(1200, 1)]

/** Numbered places for pictures. One that goes leaves its place to the next; the others stay in theirs. */
export function useSlots({ full }: { /** What the user reads when every place is taken. */ full: string }) {
  const { signal } = useScreen()
  const slots = ref<Slot[]>([])
  const filled = computed(() => slots.value.filter(({ file, address }) => file || address))

  /** Starts over with what the server has in each place, if anything. */
  function show(addresses: (string | undefined)[]) {
    slots.value = addresses.map((address, key) => ({ key, address }))
  }

  async function add() {
    if (filled.value.length === slots.value.length) return toast(full)
    for await (const file of pickPictures({ room: 1, passes, signal })) {
      const free = slots.value.find((slot) => !filled.value.includes(slot))
      if (free) Object.assign(free, { file, isChanged: true })
    }
  }

  const remove = ({ key }: GridPicture) => void (slots.value[key] = { key, isChanged: true })

  /** The fields that tell a save what has changed. A changed place without a picture gives its picture up. */
  async function changes(): Promise<Record<string, string>> {
    const fields = slots.value.map(async ({ key, file, isChanged }) => {
      const name = `sp_detail_pic${key + 1}`
      if (!isChanged) return { [name]: '', [`${name}_update`]: 'no' }
      return { [`${name}_update`]: 'yes', ...(file && { [name]: await dataAddressOf(file) }) }
    })
    return Object.assign({}, ...(await Promise.all(fields)))
  }

  /** The fields of a save that takes every picture along. What the server has is fetched for it. */
  async function contents(): Promise<Record<string, string>> {
    const fields = filled.value.map(async ({ key, file, address }) => {
      const picture = file ?? (await preparePicture(await fetchPicture(address!, { signal }), passes(), signal))
      return { [`sp_detail_pic${key + 1}`]: await dataAddressOf(picture) }
    })
    return Object.assign({}, ...(await Promise.all(fields)))
  }

  return { filled, show, add, remove, changes, contents }
}
