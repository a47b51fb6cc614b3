import txLogout from '@/assets/txLogout.svg'
import { fetchInto } from '@/pictures/cache'
import { pictureAddress } from '@/pictures/remote'
import { fitEvenInto, fitInto, scaleTo } from '@/pictures/sizes'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import type { Size } from '@/platform/pictures'
import { store } from '@/platform/store'
import { isIOS } from '@/server/settings'

/** In pixels, then in bytes. */
export const newWH___H = () => 1280
export const gap_size_of_first_compress = () => 350 * 1024
export const get_max_compressedOrClipedSize = () => 310 * 1024

/** "width:height:quality:scale", the fit as a text. */
export const newWH = (width: number, height: number, boxWidth: number, boxHeight: number) =>
  sizeText(fitInto({ width, height }, boxWidth, boxHeight), isIOS() ? 99 : 98, scaleTo({ width, height }, boxWidth))

export const newWH_0629 = (width: number, height: number, boxWidth: number, boxHeight: number) =>
  sizeText(fitEvenInto({ width, height }, boxWidth, boxHeight), 80, scaleTo({ width, height }, boxWidth))

const sizeText = ({ width, height }: Size, quality: number, scale: number) => [width, height, quality, scale].join(':')

export function get_real_scale(width: number, height: number) {
  const longer = Math.max(width, height)
  if (longer <= 1500) return 1
  return longer <= 3000 ? 0.5 : 0.3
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
