import { SLOTS } from '@/server/records'

/** What stands behind each of the nine entries. Those of an empty place are empty. */
const MARK = '--tov2016--'

const joined = (entries: string[]) => SLOTS.map((slot) => (entries[slot - 1] ?? '') + MARK).join('')

/** Photos travel from screen to screen by address alone. Whoever gets them takes them out with `takePhotos`. */
export const photoStr = (photos: File[]) =>
  joined(photos.map((photo) => encodeURIComponent(URL.createObjectURL(photo))))

export const photoSizeStr = (photos: File[]) => joined(photos.map(({ size }) => String(size)))

/** Gives the photos, in their order, and forgets their addresses. */
export function takePhotos(text: string): Promise<File[]> {
  const entries = text.split(MARK)
  const addresses = entries.slice(0, entries.indexOf('')).map((entry) => decodeURIComponent(entry.replace(/\+/g, ' ')))
  return Promise.all(addresses.map(take))
}

async function take(address: string) {
  // A photo that has gone from the phone since is told as one that can't be read.
  const content = await fetch(address).then(
    (answer) => answer.blob(),
    () => new Blob(),
  )
  URL.revokeObjectURL(address)
  return new File([content], 'photo', { type: content.type })
}
