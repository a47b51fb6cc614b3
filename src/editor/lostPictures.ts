import { promiseTimeout } from '@vueuse/core'
import { showAlert1, toast } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { store } from '@/platform/store'
import type { ItemKind } from '@/server/records'

const SAVING = 'savingItem'
/** Where the phone notes what a user has to know if it ends the client now. */
const noteOf = (userId: string | null) => `${SAVING}_${userId}`

const nameOf = (kind: ItemKind) => (kind === '4' ? '推文' : '商品')
const withoutPictures = (kind: ItemKind, what = '有图片上传失败') => `${nameOf(kind)}发布成功，但${what}，请编辑一下`

/** When the phone ends the client during that work, the user reads the text at the next start. */
async function noted<Result>(text: string, work: () => Promise<Result>): Promise<Result> {
  const key = noteOf(store.get('userId'))
  store.set(key, text)
  try {
    // Only for addresses with https, or of this machine.
    return await (navigator.locks ? navigator.locks.request(SAVING, { mode: 'shared' }, work) : work())
  } finally {
    store.remove(key)
  }
}

/** Runs the save of an item. Until its answer comes, nobody knows whether it is there. */
export const noteSave = <Result>(kind: ItemKind, hasPictures: boolean, save: () => Promise<Result>) =>
  noted(`上次保存${nameOf(kind)}时中断了，可能没有保存${hasPictures ? '，也可能缺少图片' : ''}，请检查一下`, save)

/**
 * Sends the pictures of an item that stands there already. When one fails or is stopped the user learns it: at once, or at
 * the next start where the phone ends the client meanwhile. Gives whether all have arrived.
 */
export async function sendPictures(kind: ItemKind, send: () => Promise<void>, signal: AbortSignal): Promise<boolean> {
  try {
    await noted(withoutPictures(kind), send)
    return true
  } catch (error) {
    if (signal.aborted) return false
    const isStopped = error instanceof RequestFailed && error.cancelled
    toast(withoutPictures(kind, isStopped ? '图片上传已停止' : undefined))
    // A second press of back is meant for the picture, too. The editor behind it stays.
    if (isStopped) await promiseTimeout(400)
    return false
  }
}

/** For the start: tells of what was lost with the last client. */
export async function tellLostPictures() {
  const note = noteOf(store.get('userId'))
  const text = store.get(note)
  if (!text) return
  // Another tab may still be at it.
  const locks = await navigator.locks?.query()
  if (locks?.held?.some(({ name }) => name === SAVING)) return
  store.remove(note)
  void showAlert1(text)
}
