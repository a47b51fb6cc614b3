import { md5 } from 'js-md5'
import { files } from '@/platform/files'
import type { Queue } from '@/platform/inTurn'
import { isPicture } from '@/platform/isPicture'
import { pictureType } from '@/platform/pictureType'
import { fetchFile } from '@/platform/transfer'
import { isEmptyString } from '@/server/values'

/** Fetched pictures stay on the phone under a name made of their address, for every screen and every start. */
export const cachePath = (address: string, ending = '.jpg') => `_downloads/image/${md5(address)}${ending}`

interface Fetching {
  signal?: AbortSignal
  /** Where the file is kept. */
  path?: string
  /** Transfers take their turn in it. What else there is to do with a picture, others need not wait for. */
  queue?: Queue
}

const atOnce: Queue = (work) => work(() => {})

/** Fetches a picture, and nothing that answers in its place: another network's login page, an error text. */
export async function fetchRemote(address: string, signal?: AbortSignal): Promise<Blob> {
  const content = await fetchFile(address, { signal })
  const type = await pictureType(content)
  if (!type) throw new Error('not a picture')
  return content.slice(0, content.size, type)
}

/** Fetches a picture into its place. What stood there stays until the new one is whole. */
export const fetchInto = async (path: string, address: string, signal?: AbortSignal): Promise<File> =>
  files.write(path, await fetchRemote(address, signal))

/** Gives the kept file, or fetches it. */
export async function fetchOnce(
  address: string,
  { signal, path = cachePath(address), queue = atOnce }: Fetching = {},
): Promise<File> {
  return (await files.read(path)) ?? files.write(path, await queue(() => fetchRemote(address, signal)))
}

/** The storage service's JPEG of a picture. The old query goes on behind it: it may draw the watermark. */
export function jpegRendition(address: string) {
  const [stored, query] = address.split('?')
  return `${stored}?imageView2/3/w/2000/h/2000/format/jpg/q/100${isEmptyString(query) ? '' : `|${query}`}`
}

/** Gives a file that this browser shows, as JPEG where it can't read the picture's own format. */
export async function fetchPicture(address: string, options?: Omit<Fetching, 'path'>): Promise<File> {
  const rendition = jpegRendition(address)
  const candidates = [address, rendition, jpegRendition(rendition)]
  for (const candidate of candidates) {
    const file = await fetchOnce(candidate, options)
    if (await isPicture(file)) return file
  }
  // What is broken must not stay.
  await Promise.all(candidates.map((candidate) => files.remove(cachePath(candidate))))
  throw new Error('no readable picture')
}
