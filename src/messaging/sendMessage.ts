/*
 * Brings one outgoing message to the server in steps: `prepareFile` readies its file,
 * `sendMessage` posts the form, and the reply's token and key then let `uploadFile` send the file
 * itself. So an upload needs the reply first. `hasFile` looks from the other side: it fetches what
 * a record lists to learn whether the file is there.
 */
import { fetchRemote } from '@/pictures/cache'
import { forwardPasses } from '@/pictures/compress'
import { tellUnprepared } from '@/pictures/pickPictures'
import { preparePicture } from '@/platform/pictures'
import { fetchFile } from '@/platform/transfer'
import type { ImRecord } from '@/server/records'
import { TIMEOUT } from '@/server/settings'
import { relayUpload, sendForm } from '@/server/upload'
import { wireText } from './bubbles'
import type { Outgoing, Taken } from './unsent'
import type { Peer } from './useMessages'

const MSG_TYPES = { text: '1', image: '2', sound: '3' }

/** Gives a message's file as it is uploaded; a text has none. */
export async function prepareFile(message: Outgoing): Promise<File | undefined> {
  if (message.type === 'text') return
  if (message.type === 'sound') return message.file
  try {
    return await preparePicture(message.file, forwardPasses())
  } catch (error) {
    // Not awaited: the caller gets the error without waiting for this.
    void tellUnprepared(message.file)
    throw error
  }
}

/** Puts a message on the server, all but its file. */
export async function sendMessage(message: Outgoing, userId: string, { imUserId, wode_im_id }: Peer): Promise<Taken> {
  const form = {
    senderUserId: userId,
    toUserId: imUserId,
    wode_im_id,
    ...(message.type === 'text' && { msg_content: wireText(message.text) }),
    ...(message.type === 'sound' && { tmp_file_in: `_doc/audio/${message.file.name}` }),
    msg_type: MSG_TYPES[message.type],
  }
  const taken = await sendForm('sendMsg__0129', form, { timeout: TIMEOUT })
  // A missing number becomes NaN and an empty one 0; both throw, so `attempt` never gives a bubble
  // such a number.
  if (!Number(taken.lastImId)) throw new Error('the server has not taken the message')
  return taken
}

export const uploadFile = (file: File, { token, key_name_ }: Taken) =>
  relayUpload([
    ['token', token!],
    ['file', file],
    ['key', key_name_!],
    ['x:imgOrder', ''],
    ['dttype', 'im'],
  ])

/** A picture or a voice may be listed before its file is there. */
export async function hasFile({ msg_type, msg_content }: ImRecord): Promise<boolean> {
  if (!msg_content) return false
  try {
    await (Number(msg_type) === 2 ? fetchRemote : fetchFile)(msg_content)
    return true
  } catch {
    // A lost network counts as no file, too: `recognise` then keeps the message among the unsent.
    return false
  }
}
