import { md5 } from 'js-md5'
import { openAlbum } from '@/platform/gallery'
import { files } from '@/platform/files'
import { download } from '@/platform/transfer'

interface Saving {
  /** Hears of each picture how it went. */
  tell: (title: string) => void
  /** What is said of a picture that did not get there. */
  failed?: string
  signal?: AbortSignal
}

/** Saves pictures to the gallery, one after the other. Gives the numbers of those that did not get there. */
export async function savePictures(
  addresses: string[],
  { tell, failed = '保存至相册失败', signal }: Saving,
): Promise<number[]> {
  const album = openAlbum()
  const lost: number[] = []
  for (const [index, address] of addresses.entries()) {
    if (signal?.aborted) break
    if (!address) continue
    const path = `_downloads/${md5(address)}.jpg`
    const picture = await download(address, path, { signal }).catch(() => undefined)
    const isSaved = picture !== undefined && album.add(picture)
    if (!isSaved) lost.push(index + 1)
    if (!isSaved) tell(`图片 ${index + 1} ${failed}`)
    else if (!album.gathers) tell(`图片 ${index + 1} 已保存至相册`)
    await files.remove(path)
  }
  return (await album.close()) ? lost : addresses.map((_, index) => index + 1)
}
