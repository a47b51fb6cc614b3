import { clear, createStore, del, delMany, entries, get, set, type UseStore, values } from 'idb-keyval'

const database = createStore('files', 'files')

/** In milliseconds. */
const PATIENCE = 3000
/** Some phones have a database that never answers. Until it does, they count as without one, and nobody waits again. */
let isSilent = false

const store: UseStore = (mode, work) =>
  new Promise((resolve, reject) => {
    const giveUp = () => {
      isSilent = true
      reject(new Error('no answer'))
    }
    if (isSilent) return giveUp()
    const patience = setTimeout(giveUp, PATIENCE)
    const answered = () => {
      isSilent = false
      clearTimeout(patience)
    }
    const begin: typeof work = (all) => {
      // What has begun may take its time: there can be thousands of files.
      all.getKey('').onsuccess = answered
      return work(all)
    }
    database(mode, begin).finally(answered).then(resolve, reject)
  })

type Entry = [path: string, file: File]

/** Whoever forwards an item again does so within days. */
const KEPT = 3 * 24 * 60 * 60 * 1000
const outdated = (downloads: Entry[]) => downloads.filter(([, { lastModified }]) => Date.now() - lastModified > KEPT)
const olderHalf = (downloads: Entry[]) => downloads.slice(0, Math.ceil(downloads.length / 2))
/** How often they are looked through: some clients stay open for weeks. */
const TIDIED = 6 * 60 * 60 * 1000
let tidiedAt = -Infinity

/** The newest files that the phone has not taken, until the client ends. */
const unkept = new Map<string, File>()
const MOST_UNKEPT = 20

function holdOn(path: string, file: File) {
  unkept.set(path, file)
  if (unkept.size > MOST_UNKEPT) unkept.delete([...unkept.keys()][0]!)
}

/**
 * Named files that survive a restart, such as "_downloads/image/3f….jpg". A file is there as a whole or not at all.
 * All of them are copies: on a phone that is full or keeps nothing, they are there for a while.
 */
export const files = {
  async read(path: string): Promise<File | undefined> {
    try {
      return unkept.get(path) ?? (await get(path, store))
    } catch {
      return undefined
    }
  },

  async write(path: string, content: Blob): Promise<File> {
    if (Date.now() - tidiedAt > TIDIED) {
      tidiedAt = Date.now()
      dropDownloads(outdated).catch(() => {})
    }
    const file = new File([content], path.split('/').at(-1)!, { type: content.type })
    const keep = async () => {
      await set(path, file, store)
      unkept.delete(path)
    }
    await keep()
      .catch(() => dropDownloads(olderHalf).then(keep))
      .catch(() => holdOn(path, file))
    return file
  },

  async remove(path: string) {
    unkept.delete(path)
    try {
      await del(path, store)
    } catch {
      // A phone whose storage doesn't work has kept nothing.
    }
  },

  /** Removes all of them. Gives how many bytes they took. */
  async clear(): Promise<number> {
    const all = await values<File>(store)
    unkept.clear()
    await clear(store)
    return all.reduce((sum, { size }) => sum + size, 0)
  },
}

/** Removes those that `choose` gives; it gets all, the oldest first. */
async function dropDownloads(choose: (downloads: Entry[]) => Entry[]) {
  const downloads = (await entries<string, File>(store)).filter(([path]) => path.startsWith('_downloads/'))
  downloads.sort(([, one], [, other]) => one.lastModified - other.lastModified)
  await delMany(
    choose(downloads).map(([path]) => path),
    store,
  )
}
