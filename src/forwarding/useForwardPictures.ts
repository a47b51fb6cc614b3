import { computed } from 'vue'
import { cachePath, fetchOnce } from '@/pictures/cache'
import { forwardPasses } from '@/pictures/compress'
import { pickPictures } from '@/pictures/pickPictures'
import type { GridPicture } from '@/pictures/PictureGrid.vue'
import { MOST_PICTURES, useFetchedPictures } from '@/pictures/useFetchedPictures'
import { inTurn } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'

/** The pictures that go along with a forward: the item's own, and what the user adds. */
export function useForwardPictures() {
  const { signal } = useScreen()
  const { all, slot, show: showItem, ...pictures } = useFetchedPictures(fetchAhead)
  /** What is saved, by address. */
  const originals = new Map<string, Promise<File>>()

  const canAdd = computed(() => all.length < MOST_PICTURES)

  function show(addresses: string[]) {
    originals.clear()
    return showItem(addresses)
  }

  /** Whoever opens this screen will save: once they have something to look at, the full-size pictures come as well. */
  function fetchAhead(wanted: AbortSignal) {
    inTurn([...all], async ({ source }) => source && !wanted.aborted && fetchOriginal(source), { stops: true })
  }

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
    const room = MOST_PICTURES - all.length
    let isTaken = false
    const taken = () => (isTaken = true)
    for await (const file of pickPictures({ room, passes: forwardPasses, canGoOn: true, taken, signal })) {
      if (all.length >= MOST_PICTURES) return
      const picture = slot({ file })
      all.push(picture)
      if (!isTaken) continue
      // The gallery has yet to get a photo that was just taken: it is saved with the others.
      picture.source = `photo ${picture.key}`
      originals.set(picture.source, Promise.resolve(file))
    }
  }

  return { ...pictures, all, canAdd, show, fetchOriginal, remove, add }
}
