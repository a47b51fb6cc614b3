import { onScopeDispose, reactive } from 'vue'
import { until } from '@vueuse/core'
import { tellPage } from '@/openPage'
import { forwardPasses } from '@/pictures/compress'
import { tellUnprepared } from '@/pictures/pickPictures'
import { alert, toast } from '@/platform/dialogs'
import { openQueue } from '@/platform/inTurn'
import { preparePicture } from '@/platform/pictures'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import { getGtimeout } from '@/server/settings'
import { relayUpload, sendForm } from '@/server/upload'
import { type Bubble, ownBubble, wireText } from './bubbles'
import type { Conversation, Peer } from './useConversation'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

/** What is on its way, and to whom. Whoever leaves a chat and comes back finds it there. */
const underway = new Map<Bubble, { room: string; sending: Promise<boolean> }>()

export function useSending({ imUserId, wode_im_id }: Peer, conversation: Conversation) {
  const { userId, signal, isimok, bubbles, refresh, check, arrange, settle, remove, announce } = conversation
  const ownRoom = `${userId} ${imUserId}`
  /** Messages get their numbers in the order in which they were sent. */
  const inOrder = openQueue()

  for (const [bubble, { room, sending }] of underway) {
    if (room !== ownRoom) continue
    arrange([bubble])
    void sending.then((isSent) => (isSent ? arrange() : settle(bubble)))
  }

  /** Lets go of the pictures and voices that were drawn from the phone. */
  onScopeDispose(() => {
    for (const bubble of bubbles.value) {
      const isFile = bubble.type === 'image' || bubble.type === 'sound'
      if (isFile && !underway.has(bubble)) URL.revokeObjectURL(bubble.content)
    }
  })

  function draw(message: Outgoing) {
    const content = message.type === 'text' ? message.text : URL.createObjectURL(message.file)
    const bubble = reactive(ownBubble(message.type, content, userId))
    bubble.tip = '发送中'
    arrange([bubble])
    return bubble
  }

  /** Shows a message at once and sends it, also when the user leaves meanwhile. Gives whether it was sent. */
  async function say(message: Outgoing): Promise<boolean> {
    const bubble = draw(message)
    const sending = deliver(message, bubble)
    underway.set(bubble, { room: ownRoom, sending })
    const isSent = await sending
    underway.delete(bubble)
    return isSent
  }

  async function deliver(message: Outgoing, bubble: Bubble): Promise<boolean> {
    if (!isimok.value) await Promise.race([until(isimok).toBeTruthy(), refresh()])
    // They have left before the answer came.
    if (!isimok.value && signal.aborted) await check()
    if (isimok.value === 'no') {
      bubble.tip = '发送失败'
      remove(bubble)
      void alert('该用户尚未在您的联系人列表中，消息未能送达。', { title: '提示' })
      return false
    }
    try {
      if (!isimok.value) throw new Error('nobody has said that it may be sent')
      const sending = transmit(message, bubble)
      announce(sending)
      await sending
      bubble.tip = ''
      return true
    } catch {
      bubble.tip = '发送失败'
      settle(bubble)
      if (signal.aborted) toast('发送失败')
      return false
    } finally {
      if (signal.aborted) tellPage('tab-xiaoxi_', 'refreshNow', {})
    }
  }

  async function transmit(message: Outgoing, bubble: Bubble): Promise<Id> {
    const [file, { token, key_name_, lastImId }] = await inOrder(async () => {
      const prepared = await prepare(message)
      if (store.get('userId') !== userId) throw new Error('somebody else has signed in')
      const answer = await sendForm('sendMsg__0129', formOf(message), { timeout: getGtimeout() })
      if (!answer.lastImId) throw new Error('the server has not taken the message')
      bubble.id = Number(answer.lastImId)
      arrange()
      return [prepared, answer] as const
    })
    if (file) {
      await relayUpload([
        ['token', token!],
        ['file', file],
        ['key', key_name_!],
        ['x:imgOrder', ''],
        ['dttype', 'im'],
      ])
    }
    return lastImId!
  }

  const formOf = (message: Outgoing) => ({
    senderUserId: userId,
    toUserId: imUserId,
    wode_im_id,
    ...(message.type === 'text' && { msg_content: wireText(message.text) }),
    ...(message.type === 'sound' && { tmp_file_in: `_doc/audio/${message.file.name}` }),
    msg_type: MSG_TYPES[message.type],
  })

  return say
}

const MSG_TYPES = { text: '1', image: '2', sound: '3' }

/** Gives the file as it is uploaded. */
async function prepare(message: Outgoing): Promise<File | undefined> {
  if (message.type === 'text') return
  if (message.type === 'sound') return message.file
  try {
    return await preparePicture(message.file, forwardPasses())
  } catch (error) {
    void tellUnprepared(message.file)
    throw error
  }
}
