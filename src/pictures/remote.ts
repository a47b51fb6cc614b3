import txLogout from '@/assets/txLogout.svg'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import { isPicture } from '@/platform/pictures'
import { store } from '@/platform/store'
import { get_G_picurl } from '@/server/settings'
import { cachePath, fetchInto } from './cache'

/** A picture as the server names it: by its whole address, or by a name that stands under the picture base. */
export const pictureAddress = (name: string) => (/^https?:/i.test(name) ? name : `${get_G_picurl()}/${name}`)

/**
 * Gives what an image element can show of a remote picture: the cached file, or its address once it has loaded, and
 * then the cache gets it too. Gives nothing when the picture can't be had.
 */
export async function lazyloadX(address: string): Promise<string | undefined> {
  const cached = await files.read(cachePath(address))
  if (cached && (await isPicture(cached))) return URL.createObjectURL(cached)
  if (!(await loads(address))) return
  fetchInto(cachePath(address), address).catch((error: Error) => showLogs(`下载失败,${error.message}`))
  return address
}

function loads(address: string): Promise<boolean> {
  const image = new Image()
  image.src = address
  return image.decode().then(
    () => true,
    () => false,
  )
}

const AVATAR = '_doc/userinfo/user_tx.jpg'
/** The avatar that was picked last, as the text of a data address. */
const PICKED_AVATAR = '_doc/userinfo/user_tx.base'
const isFilled = (file?: File) => file !== undefined && file.size > 10

/** Removes this phone's copy of the user's avatar. */
export const deleteOldTx = () => files.remove(AVATAR)

/** Fetches the user's avatar anew and gives what `showPicTX` gives. */
export async function createDownloadPic() {
  await deleteOldTx()
  await fetchInto(AVATAR, pictureAddress(store.get('user_tx') ?? '')).catch((error: Error) =>
    showLogs(`Download failed: ${error.message}`),
  )
  return showPicTX()
}

/** Gives this phone's copy of the user's avatar for an image element, or the picture that stands for none. */
export async function showPicTX(): Promise<string> {
  const avatar = await files.read(AVATAR)
  return isFilled(avatar) ? URL.createObjectURL(avatar!) : txLogout
}

export async function showPicXbase64(): Promise<string | undefined> {
  const picked = await files.read(PICKED_AVATAR)
  return isFilled(picked) ? picked!.text() : undefined
}

/** Fetches a picture that a share hands on. */
export const createDownloadPic_tmpshare = (address: string) => fetchInto('_doc/tmp_share.jpg', address)
