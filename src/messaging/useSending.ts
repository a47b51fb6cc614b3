import { onScopeDispose } from 'vue'
import { promiseTimeout } from '@vueuse/core'
import { tellFact } from '@/facts'
import { actionSheet, alert, toast } from '@/platform/dialogs'
import { openQueue, type Queue } from '@/platform/inTurn'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import { askToSignIn } from '@/server/sessionEnd'
import { UploadRefused } from '@/server/upload'
import { type Bubble, ownBubble } from './bubbles'
import { unsentKey } from './forgetUnsent'
import { prepareFile, sendMessage, uploadFile } from './sendMessage'
import type { Outgoing } from './unsent'
import { isNumbered } from './useBubbles'
import type { Conversation } from './useConversation'
import type { Peer } from './useMessages'

/** In milliseconds. Messages arrive in the order in which they were written, but none waits longer for the one before. */
const PATIENCE = 5000
/** By account and partner. Whoever leaves a chat and comes back writes on behind what is still on its way. */
const queues = new Map<string, Queue>()

/** Sends what the user says in a conversation, also when they leave it meanwhile. */
export function useSending(peer: Peer, conversation: Conversation) {
  const { messages, userId, signal, isimok, check, announce } = conversation
  const { unsent, bubbles, add, remove, settle, isLoaded, loadNewest, findArrived, newestNumber } = messages
  const key = unsentKey(userId, peer.imUserId)
  const inOrder = queues.get(key) ?? openQueue(PATIENCE)
  queues.set(key, inOrder)

  // What has not got through yet stands below all others.
  for (const bubble of unsent.messages.keys()) if (!isNumbered(bubble)) bubble.id = Infinity
  add(unsent.messages.keys())

  /** Frees the memory that sent pictures and voices take. */
  onScopeDispose(() => {
    for (const bubble of bubbles.value) if (!unsent.messages.has(bubble)) letGo(bubble)
  })

  /** Shows a message at once and sends it. Gives whether the user may write here. */
  async function say(message: Outgoing): Promise<boolean> {
    const content = message.type === 'text' ? message.text : URL.createObjectURL(message.file)
    const bubble = ownBubble(message.type, content, userId)
    unsent.add(bubble, message)
    add([bubble])
    const isAllowed = await deliver(bubble)
    if (!isAllowed && !signal.aborted) takeAway(bubble)
    return isAllowed
  }

  /** Asks whether to send a message again that has failed, or to take it away. */
  async function decide(bubble: Bubble) {
    const answer = await actionSheet(['重新发送', '删除'], { title: '这条消息没有发出去', signal })
    if (bubble.tip !== '发送失败') return
    if (answer === 0) await deliver(bubble)
    if (answer === 1) takeAway(bubble)
  }

  async function deliver(bubble: Bubble): Promise<boolean> {
    bubble.tip = '发送中'
    // After a “no”, the user may have followed the other one. Several messages wait together for the new answer.
    const asked = isimok.value === 'yes' ? undefined : check()
    const wait = Promise.race([asked, promiseTimeout(PATIENCE)])
    const sending = inOrder(() => wait)
      .then(() => asked)
      .then(() => transmit(bubble))
    announce(sending)
    await sending.catch((error: unknown) => void (isimok.value === 'no' || hasArrived(bubble) || fail(bubble, error)))
    if (isimok.value === 'no') {
      bubble.tip = '发送失败'
      void alert('该用户尚未在您的联系人列表中，消息未能送达。', { title: '提示' })
      return false
    }
    if (signal.aborted) tellFact('conversationsChanged', {})
    return true
  }

  /** Sends what the server doesn't have of a message yet: all of it, its file alone, or nothing. Gives its number. */
  async function transmit(bubble: Bubble): Promise<Id> {
    const message = unsent.messages.get(bubble)
    if (isimok.value !== 'yes' || !message) throw new Error('nobody has said that it may be sent')
    const isRepeat = message.after !== undefined
    const file = await inOrder(async () => {
      // Without an answer, it is looked for among newer messages than these.
      const isKnown = isRepeat ? await findArrived(unsent.doubt(bubble)) : isLoaded.value || (await loadNewest())
      if (!isKnown) throw new Error('nobody says what is there')
      if (hasArrived(bubble)) return
      const file = await prepareFile(message)
      if (!unsent.messages.has(bubble) || store.get('userId') !== userId) throw new Error('its user has left')
      if (message.taken) return file
      bubble.id = Infinity
      await unsent.attempt(bubble, newestNumber(), () => sendMessage(message, userId, peer))
      return file
    })
    if (file) await uploadFile(file, message.taken!)
    unsent.finish(bubble)
    return bubble.id
  }

  async function fail(bubble: Bubble, error: unknown) {
    bubble.tip = '发送失败'
    if (isLoaded.value && !signal.aborted) settle(bubble)
    // The phone has forgotten who they are, or they have left the login without signing in.
    if (!store.get('userId') && !signal.aborted) askToSignIn()
    if (error instanceof UploadRefused) return toast(error.message)
    // It alone: others may be far back, which takes long.
    await findArrived(unsent.doubt(bubble))
    if (!hasArrived(bubble) && signal.aborted) toast('发送失败')
  }

  function takeAway(bubble: Bubble) {
    remove(bubble)
    letGo(bubble)
    unsent.remove(bubble)
  }

  return { say, decide }
}

/** Sent, or found among what the server has. */
const hasArrived = ({ tip }: Bubble) => !tip

function letGo({ type, content }: Bubble) {
  if (type === 'image' || type === 'sound') URL.revokeObjectURL(content)
}
