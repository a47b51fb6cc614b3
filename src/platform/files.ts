import { createStore, del, get, keys, set } from 'idb-keyval'

const store = createStore('files', 'files')

/** Named files that survive a restart, such as "_downloads/image/3f….jpg". A file is there as a whole or not at all. */
export const files = {
  async read(path: string): Promise<File | undefined> {
    const content = await get<Blob>(path, store)
    return content && named(path, content)
  },

  async write(path: string, content: Blob): Promise<File> {
    await set(path, content, store)
    return named(path, content)
  },

  remove: (path: string) => del(path, store),

  /** The paths that begin with `folder`. */
  async list(folder = ''): Promise<string[]> {
    return (await keys<string>(store)).filter((path) => path.startsWith(folder))
  },
}

const named = (path: string, content: Blob) => new File([content], path.split('/').at(-1)!, { type: content.type })
