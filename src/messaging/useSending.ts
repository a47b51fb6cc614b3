import { onScopeDispose, reactive } from 'vue'
import { until } from '@vueuse/core'
import { tellPage } from '@/openPage'
import { forwardPasses } from '@/pictures/compress'
import { tellUnprepared } from '@/pictures/pickPictures'
import { actionSheet, alert, toast } from '@/platform/dialogs'
import { openQueue } from '@/platform/inTurn'
import { preparePicture } from '@/platform/pictures'
import { store } from '@/platform/store'
import { type Id, type ImRecord, recordsOf } from '@/server/records'
import { getGtimeout } from '@/server/settings'
import { relayUpload, sendForm } from '@/server/upload'
import { type Bubble, ownBubble, wireText } from './bubbles'
import { type Outgoing, type Unsent, unsentOf } from './unsent'
import { isNumbered } from './useBubbles'
import type { Conversation, Peer } from './useConversation'

/** Messages get their numbers in the order in which they were sent, unless one has no answer for so long. */
const PATIENCE = 3000

export function useSending({ imUserId, wode_im_id }: Peer, conversation: Conversation) {
  const { userId, signal, isimok, state, refresh, check, askForTen, announce } = conversation
  const { bubbles, arrange, settle, remove, newestNumber } = conversation
  const unsent = unsentOf(userId, imUserId)
  const inOrder = openQueue(PATIENCE)

  for (const bubble of unsent.messages.keys()) show(bubble)

  /** Lets go of the pictures and voices that were drawn from the phone. */
  onScopeDispose(() => {
    for (const bubble of bubbles.value) if (!unsent.messages.has(bubble)) letGo(bubble)
  })

  /** Below all others, until it has its place among them. */
  async function show(bubble: Bubble) {
    if (!isNumbered(bubble)) bubble.id = Infinity
    arrange([bubble])
    await until(() => state.value === 'loaded' && bubble.tip !== '发送中').toBe(true)
    if (signal.aborted) return
    settle(bubble)
    if (bubble.tip === '发送失败') await recognise(bubble)
  }

  /** Perhaps the server has it, and only its answer was lost. Gives whether that is so; nothing when it doesn't say. */
  async function recognise(bubble: Bubble): Promise<boolean | undefined> {
    for (let before: Id | undefined; ;) {
      const reply = await askForTen(before)
      const message = unsent.messages.get(bubble)
      if (!message) return true
      if (!reply) return
      const records = recordsOf(reply, 'im')
      const found = records.find((record) => isSame(record, bubble, message))
      if (found) {
        bubble.id = Number(found.id)
        arrange()
        markSent(bubble)
        return true
      }
      before = records.at(-1)?.id
      if (!before || Number(before) <= message.after) return false
    }
  }

  function markSent(bubble: Bubble) {
    bubble.tip = ''
    unsent.remove(bubble)
  }

  /** Shows a message at once and sends it, also when the user leaves meanwhile. Gives whether they may write here. */
  async function say(message: Outgoing): Promise<boolean> {
    const content = message.type === 'text' ? message.text : URL.createObjectURL(message.file)
    const bubble = reactive(ownBubble(message.type, content, userId))
    const after = state.value === 'loaded' ? newestNumber() : Number.MAX_SAFE_INTEGER
    const isAllowed = await deliver({ ...message, after }, bubble)
    if (!isAllowed && !signal.aborted) takeAway(bubble)
    return isAllowed
  }

  /** What has failed stays in the chat until it is sent or taken away. */
  async function decide(bubble: Bubble) {
    const answer = await actionSheet(['重新发送', '删除'], { title: '这条消息没有发出去', signal })
    const message = unsent.messages.get(bubble)
    if (!message || bubble.tip === '发送中') return
    if (answer === 1) takeAway(bubble)
    if (answer !== 0) return
    bubble.tip = '发送中'
    const isThere = await recognise(bubble)
    if (isThere === undefined) bubble.tip = '发送失败'
    if (isThere !== false) return
    remove(bubble)
    await deliver(message, bubble)
  }

  function takeAway(bubble: Bubble) {
    remove(bubble)
    letGo(bubble)
    unsent.remove(bubble)
  }

  async function deliver(message: Unsent, bubble: Bubble): Promise<boolean> {
    unsent.add(bubble, message)
    Object.assign(bubble, { id: Infinity, tip: '发送中' })
    void show(bubble)
    if (!isimok.value) await Promise.race([until(isimok).toBeTruthy(), refresh()])
    // They have left before the answer came.
    if (!isimok.value && signal.aborted) await check()
    try {
      if (isimok.value !== 'yes') throw new Error('nobody has said that it may be sent')
      const sending = transmit(message, bubble)
      announce(sending)
      await sending
      markSent(bubble)
    } catch {
      bubble.tip = '发送失败'
      if (signal.aborted) toast('发送失败')
    }
    if (signal.aborted) tellPage('tab-xiaoxi_', 'refreshNow', {})
    if (isimok.value !== 'no') return true
    void alert('该用户尚未在您的联系人列表中，消息未能送达。', { title: '提示' })
    return false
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

  return { say, decide }
}

const MSG_TYPES = { text: '1', image: '2', sound: '3' }

/** Whether that is the message as the server has it. */
const isSame = ({ id, direction, msg_content }: ImRecord, bubble: Bubble, message: Unsent) =>
  Number(id) === bubble.id ||
  (message.type === 'text' &&
    direction === 'isend' &&
    Number(id) > message.after &&
    msg_content === wireText(message.text))

function letGo({ type, content }: Bubble) {
  if (type === 'image' || type === 'sound') URL.revokeObjectURL(content)
}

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
