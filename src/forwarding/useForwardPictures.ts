import { computed, ref, shallowReactive } from 'vue'
import { cachePath, fetchOnce, fetchPicture } from '@/pictures/cache'
import { forwardPasses } from '@/pictures/compress'
import { pickPictures } from '@/pictures/pickPictures'
import type { GridPicture } from '@/pictures/PictureGrid.vue'
import { inTurn, openQueue } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'

interface ForwardPicture extends GridPicture {
  /** Where the server has it; none for what the user has added. */
  source?: string
}

const MOST = 9
let made = 0

/** The pictures that go along with a forward: the item's own, fetched one after another, and what the user adds. */
export function useForwardPictures() {
  const { signal } = useScreen()
  const all = shallowReactive<ForwardPicture[]>([])
  const isFetching = ref(false)
  let latest = new AbortController()
  /** In full size, by address. */
  const originals = new Map<string, Promise<File>>()

  /** What is on its way has its place; what has not come at all has none. */
  const shown = computed(() => all.filter(({ file }) => file || isFetching.value))
  const lost = computed(() => all.length - shown.value.length)
  const canAdd = computed(() => all.length < MOST)

  const slot = (picture: Omit<ForwardPicture, 'key'>) => shallowReactive<ForwardPicture>({ key: ++made, ...picture })

  /** Starts over with another item's pictures. */
  function show(addresses: string[]) {
    latest.abort()
    originals.clear()
    all.splice(0, all.length, ...addresses.slice(0, MOST).map((source) => slot({ source })))
    return fetchMissing()
  }

  async function fetchMissing() {
    const current = (latest = new AbortController())
    const options = { signal: AbortSignal.any([signal, current.signal]), queue: openQueue() }
    isFetching.value = true
    const fetchInto = async (picture: ForwardPicture) => {
      picture.file = await fetchPicture(picture.source!, options)
    }
    await Promise.allSettled(all.filter(({ file }) => !file).map(fetchInto))
    if (current !== latest) return
    isFetching.value = false
    if (!lost.value) fetchAhead(current.signal)
  }

  /** Whoever opens this screen will save: once they have something to look at, the full-size pictures come as well. */
  const fetchAhead = (wanted: AbortSignal) =>
    inTurn([...all], async ({ source }) => source && !wanted.aborted && fetchOriginal(source), { stops: true })

  /** Gives the picture as it is stored, without what its query makes of it. */
  function fetchOriginal(source: string): Promise<File> {
    const address = source.split('?')[0]!
    const running = originals.get(address) ?? fetchOnce(address, { signal, path: cachePath(address, '_.jpg') })
    originals.set(address, running)
    running.catch(() => originals.delete(address))
    return running
  }

  const remove = (picture: GridPicture) => void all.splice(all.indexOf(picture), 1)

  async function add() {
    for await (const file of pickPictures({ room: MOST - all.length, passes: forwardPasses, signal })) {
      if (all.length < MOST) all.push(slot({ file }))
    }
  }

  return { all, shown, lost, canAdd, show, fetchMissing, fetchOriginal, remove, add }
}
