import { gotoLogin } from '@/account/gotoLogin'
import { toast, type Waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import type { Id, SaveReply } from '@/server/records'
import { send } from '@/server/send'
import { PATIENCE, relayUpload, sendForm, UploadRefused } from '@/server/upload'
import { type ItemForm, type ItemPicture, picturesOf } from './form'
import { saveFields, slotsOf, type Task } from './saveFields'

interface Saved {
  /** The item's id from the first phase on, also when a picture has failed. */
  id?: string
  isDone: boolean
}

/**
 * Stores the item in two phases: the form, whose answer lets each new picture be sent, then the pictures one by one.
 * Whatever goes wrong, the user has been told, and the form can be sent again.
 */
export async function saveItem(form: ItemForm, task: Task, wait: Waiting, signal: AbortSignal): Promise<Saved> {
  const slots = slotsOf(form)
  const files = slots.flatMap((picture, at) => (picture?.file && !picture.address ? [{ at, file: picture.file }] : []))

  let reply: SaveReply
  let id: string
  try {
    const name = task.is === 'edit' ? 'updateShangPin_0120_0407_061112' : 'addShangPin_0120_0407_061122'
    reply = await sendForm(name, saveFields(form, task), { signal, patience: PATIENCE })
    id = String(storedItem(reply, task) ?? '')
    const hasGrants = files.every(({ at }) => reply[`token${at}`] && reply[`key_name_${at}`])
    if (!(Number(id) > 0) || !hasGrants) throw new RequestFailed('an answer without what the pictures need')
  } catch (error) {
    tell(error, task.is === 'edit' ? '更新失败' : '添加失败1', signal)
    return { isDone: false }
  }

  for (const [count, { at, file }] of files.entries()) {
    wait.title(`正在上传第 ${count + 1} 张图片`)
    try {
      await relayUpload(
        [
          ['spId', id],
          ['token', String(reply[`token${at}`])],
          ['key', String(reply[`key_name_${at}`])],
          ['file', file],
          ['x:imgOrder', String(at + 1)],
        ],
        signal,
      )
    } catch {
      const what = form.kind === '4' ? '推文' : '商品'
      if (!signal.aborted) toast(`${what}发布成功，但有图片上传失败，请编辑一下`)
      return { id, isDone: false }
    }
  }
  return { id, isDone: true }
}

/** An item whose last save has left pictures behind. */
export interface Unfinished {
  item: string
  /** What that save has put into each of its places; nothing once the server has been asked for it. */
  places: (ItemPicture | undefined)[]
  /** The addresses of the pictures that the item had before. */
  old: Set<string | undefined>
}

/**
 * Asks which pictures of an unfinished save the server has: they stay there, and only the others are sent again. Gives
 * whether it is known; otherwise the user has been told.
 */
export async function findArrived(unfinished: Unfinished, signal: AbortSignal): Promise<boolean> {
  const { item, places, old } = unfinished
  if (!places.length) return true
  const asked = { spId: item, dw: 'zuixin', dwm: 'memo' }
  const reply = await send('getSpDetail_0111_061122', asked, { signal, timeout: PATIENCE })
  if (!reply) return false
  for (const [at, stored] of picturesOf(reply.sp0).entries()) {
    const sent = places[at]
    if (sent?.file && stored && !old.has(stored.address))
      Object.assign(sent, { address: stored.address, size: stored.size })
  }
  unfinished.places = []
  return true
}

/** The answer to an edit may leave out which item it was. */
function storedItem(reply: SaveReply, task: Task): Id | undefined {
  const isFromServer = reply.code !== undefined || reply.token0 !== undefined
  return reply.spId ?? (task.is === 'edit' && isFromServer ? task.item : undefined)
}

/** The server's own words, else `text`. Whose session has ended signs in, with the form still there afterwards. */
function tell(error: unknown, text: string, signal: AbortSignal) {
  if (signal.aborted) return
  if (!(error instanceof UploadRefused)) return toast(text)
  toast(error.message)
  if (error.code === '9991') gotoLogin()
}
