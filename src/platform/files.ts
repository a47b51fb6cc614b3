import { createStore, del, delMany, entries, get, set } from 'idb-keyval'

const store = createStore('files', 'files')

/**
 * Named files that survive a restart, such as "_downloads/image/3f….jpg". A file is there as a whole or not at all.
 * All of them are copies: on a phone that is full or keeps nothing, whoever fetches one has it all the same.
 */
export const files = {
  async read(path: string): Promise<File | undefined> {
    try {
      return await get(path, store)
    } catch {
      return undefined
    }
  },

  async write(path: string, content: Blob): Promise<File> {
    const file = new File([content], path.split('/').at(-1)!, { type: content.type })
    const keep = async () => set(path, file, store)
    await keep()
      .catch(() => makeRoom().then(keep))
      .catch(() => {})
    return file
  },

  remove: (path: string) => del(path, store),
}

/** The older half of the downloads goes. */
async function makeRoom() {
  const downloads = (await entries<string, File>(store)).filter(([path]) => path.startsWith('_downloads/'))
  downloads.sort(([, one], [, other]) => one.lastModified - other.lastModified)
  const older = downloads.slice(0, Math.ceil(downloads.length / 2))
  await delMany(
    older.map(([path]) => path),
    store,
  )
}
