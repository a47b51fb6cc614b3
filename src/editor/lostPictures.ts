import { promiseTimeout } from '@vueuse/core'
import { showAlert1, toast } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { store } from '@/platform/store'
import type { ItemKind } from '@/server/records'

const SENDING = 'sendingPictures'
/** Where the phone notes that a user's item still waits for its pictures. */
const noteOf = (userId: string | null) => `${SENDING}_${userId}`

const words = (kind: string, what = '有图片上传失败') =>
  `${kind === '4' ? '推文' : '商品'}发布成功，但${what}，请编辑一下`

/**
 * Sends the pictures of an item that stands there already. When one fails or is stopped the user learns it: at once, or at
 * the next start where the phone ends the client meanwhile. Gives whether all have arrived.
 */
export async function sendPictures(kind: ItemKind, send: () => Promise<void>, signal: AbortSignal): Promise<boolean> {
  const note = noteOf(store.get('userId'))
  store.set(note, kind)
  try {
    // Only for addresses with https, or of this machine.
    await (navigator.locks ? navigator.locks.request(SENDING, { mode: 'shared' }, send) : send())
  } catch (error) {
    if (signal.aborted) return false
    const isStopped = error instanceof RequestFailed && error.cancelled
    toast(words(kind, isStopped ? '图片上传已停止' : undefined))
    store.remove(note)
    // A second press of back is meant for the picture, too. The editor behind it stays.
    if (isStopped) await promiseTimeout(400)
    return false
  }
  store.remove(note)
  return true
}

/** For the start: tells of pictures that were lost with the last client. */
export async function tellLostPictures() {
  const note = noteOf(store.get('userId'))
  const kind = store.get(note)
  if (!kind) return
  // Another tab may still be at it.
  const locks = await navigator.locks?.query()
  if (locks?.held?.some(({ name }) => name === SENDING)) return
  store.remove(note)
  void showAlert1(words(kind))
}
