import { promiseTimeout } from '@vueuse/core'
import { showAlert1, toast } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { store } from '@/platform/store'
import type { ItemKind } from '@/server/records'

const SENDING = 'sendingPictures'
/** Where the phone notes that a user's item still waits for its pictures. */
const noteOf = (userId: string | null) => `${SENDING}_${userId}`

/** Ends the note of an item that may not be there at all. */
const UNSURE = '?'

function words(note: string, what = '有图片上传失败') {
  const item = note.startsWith('4') ? '推文' : '商品'
  if (note.endsWith(UNSURE)) return `上次保存${item}时中断了，可能没有保存，也可能缺少图片，请检查一下`
  return `${item}发布成功，但${what}，请编辑一下`
}

/** When the phone ends the client during that work, the next start tells what the note says. */
async function noted<Result>(note: string, work: () => Promise<Result>): Promise<Result> {
  const key = noteOf(store.get('userId'))
  store.set(key, note)
  try {
    // Only for addresses with https, or of this machine.
    return await (navigator.locks ? navigator.locks.request(SENDING, { mode: 'shared' }, work) : work())
  } finally {
    store.remove(key)
  }
}

/** Stores an item whose pictures are sent afterwards. Until the answer comes, nobody knows whether it is there. */
export const storeFirst = <Reply>(kind: ItemKind, send: () => Promise<Reply>) => noted(kind + UNSURE, send)

/**
 * Sends the pictures of an item that stands there already. When one fails or is stopped the user learns it: at once, or at
 * the next start where the phone ends the client meanwhile. Gives whether all have arrived.
 */
export async function sendPictures(kind: ItemKind, send: () => Promise<void>, signal: AbortSignal): Promise<boolean> {
  try {
    await noted(kind, send)
    return true
  } catch (error) {
    if (signal.aborted) return false
    const isStopped = error instanceof RequestFailed && error.cancelled
    toast(words(kind, isStopped ? '图片上传已停止' : undefined))
    // A second press of back is meant for the picture, too. The editor behind it stays.
    if (isStopped) await promiseTimeout(400)
    return false
  }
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
