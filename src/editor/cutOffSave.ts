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

/** Ends when the user leaves the item that was saved last. */
let editor: AbortSignal | undefined

/**
 * Runs the save of an item. Until all of it has arrived, or the user leaves it and `editing` ends, the phone keeps a note:
 * whose client ends before that reads at the next start that something may be missing.
 */
export async function noteSave<Saved extends { isDone: boolean }>(
  kind: ItemKind,
  hasPictures: boolean,
  editing: AbortSignal,
  save: () => Promise<Saved | undefined>,
) {
  const note = noteOf(store.get('userId'))
  const forget = () => store.remove(note)
  const pictures = hasPictures ? '，也可能缺少图片' : ''
  store.set(note, `上次保存${nameOf(kind)}时中断了，可能没有保存${pictures}，请检查一下`)
  editor = editing
  const isLeft = new Promise((resolve) => editing.addEventListener('abort', resolve))
  isLeft.then(forget)
  // Tells other tabs. Only for addresses with https, or of this machine, and not where the browser may store nothing.
  navigator.locks?.request(SAVING, { mode: 'shared' }, () => isLeft).catch(() => {})
  const saved = await save()
  if (saved?.isDone) forget()
  return saved
}

/**
 * Sends the pictures of an item that stands there already. When one fails or is stopped the user learns it: at once, and at
 * the next start where the client ends before they have arrived. Gives whether all have.
 */
export async function sendPictures(kind: ItemKind, send: () => Promise<void>, signal: AbortSignal): Promise<boolean> {
  store.set(noteOf(store.get('userId')), withoutPictures(kind))
  try {
    await send()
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
export async function tellCutOffSave() {
  const note = noteOf(store.get('userId'))
  const text = store.get(note)
  // Whoever is still in the editor can save again, also in another tab.
  if (!text || (editor && !editor.aborted)) return
  const locks = await navigator.locks?.query()
  if (locks?.held?.some(({ name }) => name === SAVING)) return
  store.remove(note)
  void showAlert1(text)
}
