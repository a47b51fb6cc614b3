import txLogout from '@/assets/txLogout.svg'
import { fetchInto } from '@/pictures/cache'
import { loadPicture, pictureAddress } from '@/pictures/remote'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import { store } from '@/platform/store'
import { ownElement } from './elements'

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

const tellFailure = (error: Error) => showLogs(`Download failed: ${error.message}`)

/** Fetches the user's avatar anew and shows it. */
export async function createDownloadPic() {
  await deleteOldTx()
  await fetchInto(AVATAR, pictureAddress(store.get('user_tx') ?? '')).then(showPicTX, tellFailure)
}

/** Shows this phone's copy of the user's avatar in the element `userTx`, or the picture that stands for none. */
export async function showPicTX() {
  const avatar = await files.read(AVATAR)
  const image = ownElement<HTMLImageElement>('#userTx')
  if (image) image.src = isFilled(avatar) ? URL.createObjectURL(avatar!) : txLogout
}

export async function showPicXbase64(image: HTMLImageElement) {
  const picked = await files.read(PICKED_AVATAR)
  if (isFilled(picked)) image.src = await picked!.text()
}

/** Fetches a picture that a share hands on. */
export const createDownloadPic_tmpshare = (address: string) =>
  fetchInto('_doc/tmp_share.jpg', address).catch(tellFailure)

/** Shows the picture that the element names in `data-src`, once. For its "load": it begins with a placeholder. */
export async function lazyloadX(image: HTMLImageElement, _digest: string, callback?: () => void) {
  const { src = '', loaded } = image.dataset
  const address = loaded ? undefined : await loadPicture(src)
  if (!address || image.dataset.loaded) return
  image.dataset.loaded = 'true'
  image.src = address
  callback?.()
}
