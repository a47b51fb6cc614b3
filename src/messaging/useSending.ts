import { onScopeDispose, watch } from 'vue'
import { whenever } from '@vueuse/core'
import { tellFact } from '@/facts'
import { actionSheet, alert, toast } from '@/platform/dialogs'
import { openQueue } from '@/platform/inTurn'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import { UploadRefused } from '@/server/upload'
import { type Bubble, ownBubble } from './bubbles'
import { prepareFile, sendMessage, uploadFile } from './sendMessage'
import { type Outgoing, unsentOf } from './unsent'
import { isNumbered } from './useBubbles'
import type { Conversation } from './useConversation'
import type { Peer } from './useMessages'

/** Messages get their numbers in the order in which they were sent, unless one has no answer for so long. */
const PATIENCE = 3000

/** What the user says in a conversation: each message goes its way to the end, also when they leave. */
export function useSending(peer: Peer, conversation: Conversation) {
  const { messages, userId, signal, isimok, state, check, announce } = conversation
  const { bubbles, add, remove, settle, newestNumber, isAllShown, findSince } = messages
  const unsent = unsentOf(userId, peer.imUserId)
  const inOrder = openQueue(PATIENCE)

  // What goes out gets a higher number than all that the phone has seen: that tells it from what says the same.
  unsent.see(Number(peer.last_refresh_detail_id))
  watch(newestNumber, unsent.see)

  // Whoever comes back finds it below all others.
  for (const bubble of unsent.messages.keys()) if (!isNumbered(bubble)) bubble.id = Infinity
  add(unsent.messages.keys())

  /** What has failed, until the server says whether it has arrived all the same. */
  const inDoubt = new Set(unsent.messages.keys())
  // After what has come was marked as read, which a look would hold up.
  whenever(isAllShown, () => inDoubt.forEach(lookUp), { flush: 'post' })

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
    if (!isimok.value) await check()
    try {
      if (isimok.value !== 'yes') throw new Error('nobody has said that it may be sent')
      const sending = transmit(bubble)
      announce(sending)
      await sending
    } catch (error) {
      // While it waited, it may have been recognised.
      if (bubble.tip) fail(bubble, error)
    }
    if (signal.aborted) tellFact('conversationsChanged', {})
    if (isimok.value !== 'no') return true
    void alert('该用户尚未在您的联系人列表中，消息未能送达。', { title: '提示' })
    return false
  }

  /** Sends it, unless it has arrived already. Gives its number. */
  async function transmit(bubble: Bubble): Promise<Id> {
    const relay = await inOrder(async () => {
      if (await recognise(bubble)) return
      const message = unsent.messages.get(bubble)
      const file = message && (await prepareFile(message))
      if (!message || store.get('userId') !== userId) throw new Error('its user has left')
      bubble.id = Infinity
      const taken = await unsent.attempt(bubble, () => sendMessage(message, userId, peer))
      return file && (() => uploadFile(file, taken))
    })
    await relay?.()
    markSent(bubble)
    return bubble.id
  }

  /** Gives whether it has arrived, though its answer may have been lost. Fails when the server doesn't say. */
  async function recognise(bubble: Bubble): Promise<boolean> {
    const after = unsent.messages.get(bubble)?.after
    if (after !== undefined && (await unsent.isAmong(await findSince(after), bubble))) markSent(bubble)
    return !bubble.tip
  }

  function fail(bubble: Bubble, error: unknown) {
    bubble.tip = '发送失败'
    inDoubt.add(bubble)
    if (state.value === 'ready' && !signal.aborted) settle(bubble)
    if (isAllShown.value) void lookUp(bubble)
    if (error instanceof UploadRefused) toast(error.message)
    else if (signal.aborted) toast('发送失败')
  }

  /** What has failed stays under what is there by now, or it has arrived and finds its place. */
  async function lookUp(bubble: Bubble) {
    if (bubble.tip === '发送中') return
    inDoubt.delete(bubble)
    // Whoever has left may see it in the chat that they have opened since.
    if (!signal.aborted) settle(bubble)
    try {
      await recognise(bubble)
    } catch {
      // It is looked up again when the server answers.
      inDoubt.add(bubble)
    }
  }

  function markSent(bubble: Bubble) {
    bubble.tip = ''
    unsent.remove(bubble)
  }

  function takeAway(bubble: Bubble) {
    remove(bubble)
    letGo(bubble)
    unsent.remove(bubble)
  }

  return { say, decide }
}

function letGo({ type, content }: Bubble) {
  if (type === 'image' || type === 'sound') URL.revokeObjectURL(content)
}
