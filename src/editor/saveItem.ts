import { gotoLogin } from '@/account/gotoLogin'
import { toast, type Waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import type { SaveReply } from '@/server/records'
import { relayUpload, sendForm, UploadRefused } from '@/server/upload'
import type { ItemForm } from './form'
import { saveFields, slotsOf, type Task } from './saveFields'

const TIMEOUT = 1_200_000

export interface Saved {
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
  const files = slots.flatMap((picture, at) => (picture?.file ? [{ at, file: picture.file }] : []))
  const options = { signal, timeout: TIMEOUT }

  let reply: SaveReply
  try {
    const name = task.is === 'edit' ? 'updateShangPin_0120_0407_061112' : 'addShangPin_0120_0407_061122'
    reply = await sendForm(name, saveFields(form, task), options)
    const hasGrants = files.every(({ at }) => reply[`token${at}`] && reply[`key_name_${at}`])
    if (!(Number(reply.spId) > 0) || !hasGrants) throw new RequestFailed('an answer without what the pictures need')
  } catch (error) {
    tell(error, task.is === 'edit' ? '更新失败' : '添加失败1', signal)
    return { isDone: false }
  }

  const id = String(reply.spId)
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
        options,
      )
    } catch {
      const what = form.kind === '4' ? '推文' : '商品'
      if (!signal.aborted) toast(`${what}发布成功，但有图片上传失败，请编辑一下`)
      return { id, isDone: false }
    }
  }
  return { id, isDone: true }
}

/** The server's own words, else `text`. Whose session has ended signs in, with the form still there afterwards. */
function tell(error: unknown, text: string, signal: AbortSignal) {
  if (signal.aborted) return
  if (!(error instanceof UploadRefused)) return toast(text)
  toast(error.message)
  if (error.code === '9991') gotoLogin()
}
