import { md5 } from 'js-md5'
import { files } from '@/platform/files'
import { isPicture } from '@/platform/pictures'
import { download } from '@/platform/transfer'
import { isEmptyString } from './a_js/values'
import type { Queue } from './inTurn'

/** Fetched pictures stay on the phone under a name made of their address, for every screen and every start. */
export const cachePath = (address: string, ending = '.jpg') => `_downloads/image/${md5(address)}${ending}`

/** Gives the kept file, or fetches it. */
export const fetchOnce = async (address: string, signal?: AbortSignal, path = cachePath(address)): Promise<File> =>
  (await files.read(path)) ?? (await download(address, path, { signal }))

/** The storage service's JPEG of a picture. The old query goes on behind it: it may draw the watermark. */
export function jpegRendition(address: string) {
  const [stored, query] = address.split('?')
  return `${stored}?imageView2/3/w/2000/h/2000/format/jpg/q/100${isEmptyString(query) ? '' : `|${query}`}`
}

/**
 * Gives a file that this browser shows, as JPEG where it can't read the picture's own format. Only the transfers take
 * their turn in `queue`: while one picture is decoded, the next is on its way.
 */
export async function fetchPicture(
  address: string,
  { signal, queue = (work) => work() }: { signal?: AbortSignal; queue?: Queue } = {},
): Promise<File> {
  const rendition = jpegRendition(address)
  const candidates = [address, rendition, jpegRendition(rendition)]
  for (const candidate of candidates) {
    const file = await queue(() => fetchOnce(candidate, signal))
    if (await isPicture(file)) return file
  }
  // Whatever answered in the server's place must not stay.
  await Promise.all(candidates.map((candidate) => files.remove(cachePath(candidate))))
  throw new Error('no readable picture')
}
