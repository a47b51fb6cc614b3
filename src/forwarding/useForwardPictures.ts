import { computed, ref, shallowReactive } from 'vue'
import { openQueue } from '@/frame/inTurn'
import { fetchPicture } from '@/frame/pictureCache'
import { useScreen } from '@/platform/screens'
import { forwardPasses } from './compress'
import { pickPictures } from './pickPictures'
import type { GridPicture } from './PictureGrid.vue'

const MOST = 9
let made = 0

/** The pictures that go along with a forward: the item's own, fetched one after another, and what the user adds. */
export function useForwardPictures() {
  const { signal } = useScreen()
  const all = shallowReactive<GridPicture[]>([])
  const isFetching = ref(false)
  let latest = new AbortController()

  const shown = computed(() => all.filter(({ file }) => file))
  /** How many are not there yet, and how many have not come at all. */
  const coming = computed(() => (isFetching.value ? all.length - shown.value.length : 0))
  const lost = computed(() => (isFetching.value ? 0 : all.length - shown.value.length))
  const canAdd = computed(() => !isFetching.value && all.length < MOST)

  const slot = (picture: Omit<GridPicture, 'key'>) => shallowReactive<GridPicture>({ key: ++made, ...picture })

  /** Starts over with another item's pictures. */
  function show(addresses: string[]) {
    latest.abort()
    all.splice(0, all.length, ...addresses.slice(0, MOST).map((address) => slot({ address })))
    return fetchMissing()
  }

  async function fetchMissing() {
    const current = (latest = new AbortController())
    const source = { signal: AbortSignal.any([signal, current.signal]), queue: openQueue() }
    isFetching.value = true
    const fetchInto = async (picture: GridPicture) => {
      picture.file = await fetchPicture(picture.address!, source)
    }
    await Promise.allSettled(all.filter(({ file }) => !file).map(fetchInto))
    if (current === latest) isFetching.value = false
  }

  const remove = (picture: GridPicture) => void all.splice(all.indexOf(picture), 1)

  async function add() {
    for await (const file of pickPictures({ room: MOST - all.length, passes: forwardPasses, signal })) {
      if (all.length < MOST) all.push(slot({ file }))
    }
  }

  return { all, shown, coming, lost, canAdd, show, fetchMissing, remove, add }
}
