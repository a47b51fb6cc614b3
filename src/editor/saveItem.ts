import { toast, waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import type { Part } from '@/platform/transfer'
import type { Id, SaveReply } from '@/server/records'
import { send } from '@/server/send'
import { PATIENCE, relayUpload, sendForm, UploadRefused } from '@/server/upload'
import { type ItemForm, picturesOf } from './form'
import { sendPictures, storeFirst } from './lostPictures'
import { saveFields, slotsOf, type Task } from './saveFields'

interface Saved {
  /** The item's id from the first phase on, also when a picture has failed. */
  id?: string
  isDone: boolean
  /** Nothing has changed on the server. Without an answer that isn't known. */
  isRefused?: boolean
}

/**
 * Stores the item in two phases: the form, whose answer lets each new picture be sent, then the pictures one by one.
 * Whatever goes wrong, the user has been told, and the form can be sent again.
 */
export async function saveItem(form: ItemForm, task: Task, signal: AbortSignal): Promise<Saved> {
  const unsent = slotsOf(form).flatMap((picture, at) => (picture?.file && !picture.address ? [{ at, picture }] : []))

  let reply: SaveReply
  let id: string
  try {
    const name = task.is === 'edit' ? 'updateShangPin_0120_0407_061112' : 'addShangPin_0120_0407_061122'
    const sendFields = () => sendForm(name, saveFields(form, task), { signal, patience: PATIENCE })
    reply = await (unsent.length ? storeFirst(form.kind, sendFields) : sendFields())
    id = String(storedItem(reply, task) ?? '')
    const hasGrants = unsent.every(({ at }) => reply[`token${at}`] && reply[`key_name_${at}`])
    if (!(Number(id) > 0) || !hasGrants) throw new RequestFailed('an answer without what the pictures need')
  } catch (error) {
    tell(error, task.is === 'edit' ? '更新失败' : '添加失败1', signal)
    return { isDone: false, isRefused: error instanceof UploadRefused }
  }

  const sendEach = async () => {
    for (const [count, { at, picture }] of unsent.entries()) {
      picture.storedAs = String(reply[`key_name_${at}`])
      const parts: Part[] = [
        ['spId', id],
        ['token', String(reply[`token${at}`])],
        ['key', picture.storedAs],
        ['file', picture.file!],
        ['x:imgOrder', String(at + 1)],
      ]
      // Back stops it, and with it those after it.
      const wait = waiting(`正在上传第 ${count + 1} 张图片`, signal)
      await relayUpload(parts, wait.signal).finally(wait.close)
    }
  }
  return { id, isDone: !unsent.length || (await sendPictures(form.kind, sendEach, signal)) }
}

/**
 * Asks which pictures of an earlier save the server has, though that has failed: they stay there, and only the others are
 * sent again. Gives whether it is known; otherwise the user has been told.
 */
export async function findArrived(item: string, form: ItemForm, signal: AbortSignal): Promise<boolean> {
  const sent = slotsOf(form).filter((picture) => picture?.storedAs && !picture.address)
  if (!sent.length) return true
  const reply = await send(
    'getSpDetail_0111_061122',
    { spId: item, dw: 'zuixin', dwm: 'memo' },
    { signal, timeout: PATIENCE },
  )
  if (!reply) return false
  for (const { address, size } of picturesOf(reply.sp0).filter((picture) => picture !== undefined)) {
    const [path] = address!.split('?')
    const picture = sent.find((picture) => path!.endsWith(`/${picture!.storedAs}`))
    if (picture) Object.assign(picture, { address, size })
  }
  return true
}

/** The answer to an edit may leave out which item it was. */
function storedItem(reply: SaveReply, task: Task): Id | undefined {
  const isFromServer = reply.code !== undefined || reply.token0 !== undefined
  return reply.spId ?? (task.is === 'edit' && isFromServer ? task.item : undefined)
}

/** The server's own words, else `text`. */
function tell(error: unknown, text: string, signal: AbortSignal) {
  if (!signal.aborted) toast(error instanceof UploadRefused ? error.message : text)
}
