import txLogout from '@/assets/txLogout.svg'
import { fetchInto } from '@/pictures/cache'
import { pictureAddress } from '@/pictures/remote'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import { store } from '@/platform/store'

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
