import { computed, ref, shallowReactive } from 'vue'
import { newestOnly, openQueue } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { fetchPicture } from './cache'
import type { GridPicture } from './PictureGrid.vue'

interface FetchedPicture extends GridPicture {
  /** Its address on the server, or the name of a photo just taken; none for what came out of the gallery. */
  source?: string
}

export const MOST_PICTURES = 9
let made = 0

/**
 * An item's pictures, fetched one after another, among which the user can put their own. `whole` is called when all of
 * them are there; its signal ends with the next item.
 */
export function useFetchedPictures(whole: (signal: AbortSignal) => void = () => {}) {
  const { signal } = useScreen()
  const all = shallowReactive<FetchedPicture[]>([])
  const isFetching = ref(false)
  const newestFetch = newestOnly()

  const missing = computed(() => all.filter(({ file, source }) => !file && source))
  /** What is on its way has its place; what has not come at all has none. */
  const shown = computed(() => all.filter((picture) => picture.file || (isFetching.value && picture.source)))
  const lost = computed(() => (isFetching.value ? 0 : missing.value.length))

  const slot = (picture: Omit<FetchedPicture, 'key'>) => shallowReactive<FetchedPicture>({ key: ++made, ...picture })

  /** Starts over with another item's pictures. */
  function show(addresses: string[]) {
    all.splice(0, all.length, ...addresses.slice(0, MOST_PICTURES).map((source) => slot({ source })))
    return fetchMissing()
  }

  /** Ends when every picture has come or failed. */
  async function fetchMissing() {
    const wanted = newestFetch(signal)
    const options = { signal: wanted, queue: openQueue() }
    isFetching.value = true
    const fetchInto = async (picture: FetchedPicture) => {
      picture.file = await fetchPicture(picture.source!, options)
    }
    await Promise.allSettled(missing.value.map(fetchInto))
    if (wanted.aborted) return
    isFetching.value = false
    if (!lost.value) whole(wanted)
  }

  return { all, shown, lost, isFetching, slot, show, fetchMissing }
}
