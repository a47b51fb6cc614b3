import { files } from '@/platform/files'
import { isPicture } from '@/platform/isPicture'
import { showLogs } from '@/platform/log'
import { wayAround } from '@/platform/transfer'
import { SERVER } from '@/server/settings'
import { cachePath, fetchInto } from './cache'

/** A picture as the server names it: by its whole address, or by a name that stands under the picture base. */
export const pictureAddress = (name: string) => (/^https?:/i.test(name) ? name : `${SERVER}/ruv/${name}`)

/**
 * Gives what an image element can show of a remote picture: the cached file, or its address once it has loaded, and
 * then the cache gets it too. Gives nothing when the picture can't be had.
 */
export async function loadPicture(address: string): Promise<string | undefined> {
  const cached = await files.read(cachePath(address))
  if (cached && (await isPicture(cached))) return URL.createObjectURL(cached)
  if (!(await loads(address))) return
  fetchInto(cachePath(address), address).catch((error: Error) => showLogs(`下载失败,${error.message}`))
  return address
}

/** Whether the address gives a picture. */
export function loads(address: string): Promise<boolean> {
  const image = new Image()
  image.src = address
  return image.decode().then(
    () => true,
    () => {
      const way = wayAround(address)
      return way !== undefined && loads(way)
    },
  )
}
