import { onScopeDispose, reactive } from 'vue'
import { until, whenever } from '@vueuse/core'
import { tellFact } from '@/facts'
import { actionSheet, alert, toast } from '@/platform/dialogs'
import { openQueue } from '@/platform/inTurn'
import { store } from '@/platform/store'
import type { Id, ImRecord } from '@/server/records'
import { UploadRefused } from '@/server/upload'
import { type Bubble, ownBubble, wireText } from './bubbles'
import { prepareFile, sendMessage, uploadFile } from './sendMessage'
import { type Outgoing, type Unsent, unsentOf } from './unsent'
import { isNumbered } from './useBubbles'
import type { Conversation } from './useConversation'
import type { Peer } from './useMessages'

/** Messages get their numbers in the order in which they were sent, unless one has no answer for so long. */
const PATIENCE = 3000

/** Ends when the server has given a message its number, or won't; also after its chat was left. */
const numberings = new WeakMap<Bubble, Promise<unknown>>()

/** What the user says in a conversation: each message goes its way to the end, also when they leave. */
export function useSending(peer: Peer, conversation: Conversation) {
  const { userId, signal, isimok, state, isAllShown, check, find, announce } = conversation
  const { bubbles, arrange, settle, remove, newestNumber } = conversation
  const unsent = unsentOf(userId, peer.imUserId)
  const inOrder = openQueue(PATIENCE)
  const oneByOne = openQueue()
  /** What has failed, while nobody can say whether it has arrived: it is looked up when the server answers again. */
  const inDoubt = new Set<Bubble>()

  for (const bubble of unsent.messages.keys()) show(bubble)

  whenever(isAllShown, () => inDoubt.forEach((bubble) => recognise(bubble)))

  /** Lets go of the pictures and voices that were drawn from the phone. */
  onScopeDispose(() => {
    for (const bubble of bubbles.value) if (!unsent.messages.has(bubble)) letGo(bubble)
  })

  /** Shows a message at once and sends it. Gives whether the user may write here. */
  async function say(message: Outgoing): Promise<boolean> {
    const content = message.type === 'text' ? message.text : URL.createObjectURL(message.file)
    const bubble = reactive(ownBubble(message.type, content, userId))
    const isAllowed = await deliver(message, bubble)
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

  async function deliver(message: Unsent, bubble: Bubble): Promise<boolean> {
    unsent.add(bubble, message)
    Object.assign(bubble, { id: Infinity, tip: '发送中' })
    void show(bubble)
    if (!isimok.value) await check()
    try {
      if (isimok.value !== 'yes') throw new Error('nobody has said that it may be sent')
      const sending = transmit(message, bubble)
      announce(sending)
      await sending
      markSent(bubble)
    } catch (error) {
      bubble.tip = '发送失败'
      if (error instanceof UploadRefused) toast(error.message)
      else if (signal.aborted) toast('发送失败')
    }
    if (signal.aborted) tellFact('conversationsChanged', {})
    if (isimok.value !== 'no') return true
    void alert('该用户尚未在您的联系人列表中，消息未能送达。', { title: '提示' })
    return false
  }

  /** Gives the message's number. */
  async function transmit(message: Unsent, bubble: Bubble): Promise<Id> {
    const numbering = inOrder(async () => {
      const file = await prepareFile(message)
      if (store.get('userId') !== userId) throw new Error('somebody else has signed in')
      if (state.value === 'ready') unsent.add(bubble, { after: newestNumber(), ...message })
      const taken = await sendMessage(message, userId, peer)
      giveNumber(bubble, taken.lastImId!)
      return [file, taken] as const
    })
    numberings.set(bubble, numbering)
    const [file, taken] = await numbering
    if (file) await uploadFile(file, taken)
    return bubble.id
  }

  /** Puts a bubble below all others, until it has its place among them. */
  async function show(bubble: Bubble) {
    if (!isNumbered(bubble)) bubble.id = Infinity
    arrange([bubble])
    await until(() => state.value === 'ready' && bubble.tip !== '发送中').toBe(true)
    if (signal.aborted) return
    settle(bubble)
    if (bubble.tip === '发送失败') await recognise(bubble)
  }

  /** Perhaps the server has it, and only its answer was lost. Gives whether that is so; nothing when it doesn't say. */
  const recognise = (bubble: Bubble) =>
    oneByOne(async () => {
      inDoubt.delete(bubble)
      // What the server has may be another one that says the same.
      await Promise.allSettled(unsent.twinsOf(bubble).map(([twin]) => numberings.get(twin)))
      const message = unsent.messages.get(bubble)
      const found = message && (await find((record) => isSame(record, bubble, message), message.after))
      // It was sent or taken away meanwhile.
      if (!unsent.messages.has(bubble)) return true
      if (found === undefined) inDoubt.add(bubble)
      if (!found) return found
      giveNumber(bubble, found.id)
      markSent(bubble)
      return true
    })

  function giveNumber(bubble: Bubble, id: Id) {
    bubble.id = Number(id)
    unsent.note(bubble, bubble.id)
    arrange()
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

/** Whether that is the message as the server has it. */
const isSame = ({ id, direction, msg_content }: ImRecord, bubble: Bubble, message: Unsent) =>
  Number(id) === bubble.id ||
  (message.type === 'text' &&
    direction === 'isend' &&
    Number(id) > (message.after ?? Infinity) &&
    !message.others?.includes(Number(id)) &&
    msg_content === wireText(message.text))

function letGo({ type, content }: Bubble) {
  if (type === 'image' || type === 'sound') URL.revokeObjectURL(content)
}
