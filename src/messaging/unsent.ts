import { store } from '@/platform/store'
import type { ReplyOf } from '@/server/commands'
import { isSameText } from '@/server/isSameText'
import type { ImRecord } from '@/server/records'
import { type Bubble, ownBubble, readText } from './bubbles'
import { unsentChats, unsentKey } from './forgetUnsent'
import { hasFile } from './sendMessage'
import { isNumbered } from './useBubbles'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

/** The server's answer to a message. If it has a file, it says where that is to go. */
export type Taken = ReplyOf<'sendMsg__0129'>

export type Unsent = Outgoing & {
  /** It may have arrived though its answer was lost. `false` once it was looked for since its last try. */
  isInDoubt?: boolean
  /** The newest message before its last try: its own number is higher. */
  after?: number
  /** Higher ones that others have got. They tell it from texts that say the same. */
  others?: number[]
  /** Of a try that is on its way. */
  answer?: Promise<Taken>
  /** The server has it, and waits for its file. */
  taken?: Taken
}

export type Entry = [Bubble, Unsent]

/**
 * What one account has not got through to one other user so far, each message by its bubble. Whoever leaves the chat and
 * comes back finds it there. Texts outlive a restart, too: whether one was on its way then, the server can tell.
 */
export function unsentOf(userId: string, imUserId: string) {
  const key = unsentKey(userId, imUserId)
  if (!unsentChats.has(key)) unsentChats.set(key, readTexts(key, userId))
  const messages = unsentChats.get(key)!

  function keepTexts() {
    const texts = [...messages.values()].filter(({ type }) => type === 'text')
    if (texts.length) store.set(key, JSON.stringify(texts, ['type', 'text', 'after', 'others', 'isInDoubt']))
    else store.remove(key)
  }

  function giveNumber(bubble: Bubble, number: number) {
    bubble.id = number
    for (const message of messages.values()) (message.others ??= []).push(number)
    keepTexts()
  }

  function remove(bubble: Bubble) {
    messages.delete(bubble)
    keepTexts()
  }

  function finish(bubble: Bubble) {
    bubble.tip = ''
    remove(bubble)
  }

  return {
    messages: messages as ReadonlyMap<Bubble, Unsent>,
    add(bubble: Bubble, message: Outgoing) {
      messages.set(bubble, message)
      keepTexts()
    },
    remove,
    finish,

    /** Lets it go out, and gives it its number. */
    async attempt(bubble: Bubble, after: number, send: () => Promise<Taken>) {
      const message = messages.get(bubble)!
      message.after = after
      delete message.isInDoubt
      keepTexts()
      // Whoever waits for the answer finds the number given.
      message.answer = send().then((taken) => {
        giveNumber(bubble, Number(taken.lastImId))
        return taken
      })
      message.taken = await message.answer.finally(() => delete message.answer)
    },

    /** Whether that may be one whose answer has yet to say so. */
    isOnItsWay: (record: ImRecord) =>
      [...messages].some(([bubble, message]) => message.answer && isSame(record, bubble, message)),

    /** Gives it as one of the `doubts`, if it is still there. */
    doubt(bubble: Bubble): Entry[] {
      const message = messages.get(bubble)
      if (message) message.isInDoubt = true
      return message ? [[bubble, message]] : []
    },

    doubts: (): Entry[] => [...messages].filter(([, { isInDoubt }]) => isInDoubt),

    /** Finds it among all messages since, the oldest first, if it has arrived. */
    async recognise(bubble: Bubble, message: Unsent, records: ImRecord[]) {
      // Another one that says the same may be there, too, and has yet to hear its number.
      const equal = [...messages].filter((other) =>
        records.some((record) => isSame(record, bubble, message) && isSame(record, ...other)),
      )
      await Promise.allSettled(equal.map(([, { answer }]) => answer))
      // Each text is one of them: the one that reads exactly like it, or else one that is no other text's by that.
      const left = new Set(records)
      function take(fits: typeof isSame, ...text: Entry) {
        const taken = [...left].find((record) => fits(record, ...text))
        if (taken) left.delete(taken)
        return taken
      }
      const exact = take(isExactly, bubble, message)
      for (const other of equal) if (other[1].isInDoubt !== false) take(isExactly, ...other)
      const found = exact ?? take(isSame, bubble, message)
      const hasArrived = found && (message.type === 'text' || (await hasFile(found)))
      // Nobody has looked for a newer try.
      if (!message.answer) message.isInDoubt = false
      if (hasArrived && messages.has(bubble)) {
        giveNumber(bubble, Number(found.id))
        finish(bubble)
      } else keepTexts()
    },
  }
}

/** Whether that is the message as the server has it. */
const isSame = (
  { id, direction, msg_type, msg_content }: ImRecord,
  bubble: Bubble,
  { type, after = Infinity, others = [] }: Unsent,
) =>
  type === 'text' && !isNumbered(bubble)
    ? direction === 'isend' &&
      Number(msg_type) === 1 &&
      isSameText(msg_content, bubble.content) &&
      Number(id) > after &&
      !others.includes(Number(id))
    : Number(id) === bubble.id

/** Whether it also reads as it was written. */
const isExactly: typeof isSame = (record, bubble, message) =>
  isSame(record, bubble, message) && readText(record.msg_content).trim() === String(bubble.content).trim()

function readTexts(key: string, userId: string) {
  const texts: (Unsent & { type: 'text' })[] = JSON.parse(store.get(key) ?? '[]')
  return new Map<Bubble, Unsent>(
    texts.map((message) => [
      Object.assign(ownBubble('text', message.text, userId), { tip: '发送失败' as const }),
      { isInDoubt: true, ...message },
    ]),
  )
}
