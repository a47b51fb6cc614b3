import { loads } from '@/pictures/remote'
import { toast, waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { inTime } from '@/platform/isPicture'
import type { Part } from '@/platform/transfer'
import type { Id, SaveReply } from '@/server/records'
import { send } from '@/server/send'
import { PATIENCE, relayUpload, sendForm, UploadRefused } from '@/server/upload'
import { sendPictures } from './cutOffSave'
import { type ItemForm, picturesOf } from './form'
import { saveFields, slotsOf, type Task } from './saveFields'

export interface Saved {
  /** The item's id, where the server has told it: also when a picture has failed. */
  id?: Id
  isDone: boolean
}

/** The server has nothing of the form. */
export const NOT_SAVED: Saved = { isDone: false }

/**
 * Stores the item in two phases: the form, whose answer lets each new picture be sent, then the pictures one by one.
 * Whatever goes wrong, the user has been told, and the form can be sent again. Gives nothing when nobody knows whether it
 * was stored: then the user reads `failed`.
 */
export async function saveItem(
  form: ItemForm,
  task: Task,
  { failed, signal }: { failed: string; signal: AbortSignal },
): Promise<Saved | undefined> {
  const unsent = slotsOf(form).flatMap((picture, at) => (picture?.file && !picture.address ? [{ at, picture }] : []))

  let reply: SaveReply
  let id: Id | undefined
  try {
    const name = task.is === 'edit' ? 'updateShangPin_0120_0407_061112' : 'addShangPin_0120_0407_061122'
    reply = await sendForm(name, saveFields(form, task), { signal, patience: PATIENCE })
    // The answer to an edit need not say which item it was.
    id = task.is === 'edit' ? task.item : Number(reply.spId) || undefined
    const isFromServer = (reply.code ?? reply.spId ?? reply.token0) !== undefined
    const hasGrants = unsent.every(({ at }) => id && reply[`token${at}`] && reply[`key_name_${at}`])
    if (!isFromServer || !hasGrants) throw new RequestFailed('an answer without what was asked for')
  } catch (error) {
    const isRefused = error instanceof UploadRefused
    if (!signal.aborted) toast(isRefused ? error.message : failed)
    return isRefused ? NOT_SAVED : undefined
  }

  const sendEach = async () => {
    for (const [count, { at, picture }] of unsent.entries()) {
      picture.storedAs = String(reply[`key_name_${at}`])
      const parts: Part[] = [
        ['spId', String(id)],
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
export async function findArrived(item: Id, form: ItemForm, signal: AbortSignal): Promise<boolean> {
  const sent = slotsOf(form).filter((picture) => picture?.storedAs && !picture.address)
  if (!sent.length) return true
  const reply = await send(
    'getSpDetail_0111_061122',
    { spId: item, dw: 'zuixin', dwm: 'memo' },
    { signal, timeout: PATIENCE },
  )
  if (!reply) return false
  // An item that has been deleted has none.
  const listed = reply.sp0 ? picturesOf(reply.sp0).filter((picture) => picture !== undefined) : []
  await Promise.all(
    listed.map(async ({ address, size }) => {
      const [path] = address!.split('?')
      const picture = sent.find((picture) => path!.endsWith(`/${picture!.storedAs}`))
      // The server may name the address before the picture is there.
      if (picture && (await isThere(address!))) Object.assign(picture, { address, size })
    }),
  )
  return true
}

const isThere = (address: string) => inTime(loads(address)).catch(() => false)
