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

/**
 * Messages get their numbers in the order in which they were sent, unless one has no answer for so long. The first may have
 * to wait for the chat to load, too.
 */
const PATIENCE = 5000
/** One for each account and partner: what is on its way stays first when the user leaves and comes back. */
const queues = new Map<string, Queue>()

/** What the user says in a conversation: each message goes its way to the end, also when they leave. */
export function useSending(peer: Peer, conversation: Conversation) {
  const { messages, userId, signal, isimok, check, announce } = conversation
  const { unsent, bubbles, add, remove, settle, isLoaded, loadNewest, findArrived, newestNumber } = messages
  const key = unsentKey(userId, peer.imUserId)
  const inOrder = queues.get(key) ?? openQueue(PATIENCE)
  queues.set(key, inOrder)

  // Whoever comes back finds it below all others.
  for (const bubble of unsent.messages.keys()) if (!isNumbered(bubble)) bubble.id = Infinity
  add(unsent.messages.keys())

  /** Lets go of the pictures and voices that were drawn from the phone. */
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

  /** What has failed stays in the chat until it is sent or taken away. */
  async function decide(bubble: Bubble) {
    const answer = await actionSheet(['重新发送', '删除'], { title: '这条消息没有发出去', signal })
    if (bubble.tip !== '发送失败') return
    if (answer === 0) await deliver(bubble)
    if (answer === 1) takeAway(bubble)
  }

  async function deliver(bubble: Bubble): Promise<boolean> {
    bubble.tip = '发送中'
    // They may have followed the other one since the last answer. What is sent later waits for it, too, but not once for each.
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

  /** Sends it, or the file that is missing of it, unless it has arrived already. Gives its number. */
  async function transmit(bubble: Bubble): Promise<Id> {
    const message = unsent.messages.get(bubble)
    if (isimok.value !== 'yes' || !message) throw new Error('nobody has said that it may be sent')
    const isRepeat = message.after !== undefined
    const file = await inOrder(async () => {
      // What says the same may be from before.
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
    // Others may be looked for far back, which takes long.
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
