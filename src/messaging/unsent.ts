import { store } from '@/platform/store'
import type { Id, ImRecord } from '@/server/records'
import { type Bubble, ownBubble, wireText } from './bubbles'
import { unsentChats, unsentKey } from './forgetUnsent'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

/** It may have arrived though its answer was lost: `after` and `others` tell it from texts that say the same. */
export type Unsent = Outgoing & {
  /** The highest number that the phone had seen by then: it gets a higher one. */
  after?: number
  /** Higher ones that others have got. */
  others?: number[]
  /** Ends when the server has answered its newest try, or won't. */
  answer?: Promise<unknown>
}

/**
 * What one account has not got through to one other user so far, each message by its bubble. Whoever leaves the chat and
 * comes back finds it there. Texts outlive a restart, too: whether one was on its way then, the server can tell.
 */
export function unsentOf(userId: string, imUserId: string) {
  const key = unsentKey(userId, imUserId)
  const newestKey = `${key}_newest`
  if (!unsentChats.has(key)) unsentChats.set(key, readTexts(key, userId))
  const messages = unsentChats.get(key)!

  function keepTexts() {
    const texts = [...messages.values()].filter(({ type }) => type === 'text')
    if (texts.length) store.set(key, JSON.stringify(texts, ['type', 'text', 'after', 'others']))
    else store.remove(key)
  }

  /** The highest number that this phone has seen in the chat, fetched or sent. */
  const newest = () => Number(store.get(newestKey))
  const see = (number: number) => void (number > newest() && store.set(newestKey, number))

  function giveNumber(bubble: Bubble, id: Id) {
    // Its user may have logged out.
    if (!messages.has(bubble)) return
    bubble.id = Number(id)
    see(bubble.id)
    for (const message of messages.values()) (message.others ??= []).push(bubble.id)
    keepTexts()
  }

  return {
    messages: messages as ReadonlyMap<Bubble, Unsent>,
    see,
    add(bubble: Bubble, message: Outgoing) {
      messages.set(bubble, message)
      keepTexts()
    },
    remove(bubble: Bubble) {
      messages.delete(bubble)
      keepTexts()
    },
    /** Lets it go out, and gives it its number. */
    async attempt<Answer extends { lastImId?: Id }>(bubble: Bubble, send: () => Promise<Answer>): Promise<Answer> {
      const message = messages.get(bubble)!
      message.after = newest()
      keepTexts()
      const answer = await (message.answer = send())
      giveNumber(bubble, answer.lastImId!)
      return answer
    },
    /** Whether the server has it among these. Then it gets its number. */
    async isAmong(records: ImRecord[], bubble: Bubble): Promise<boolean> {
      // Another one that says the same may be there, too, and has yet to hear its number.
      const equal = [...messages].filter(([{ content }]) => content === bubble.content)
      await Promise.allSettled(equal.map(([, { answer }]) => answer))
      const message = messages.get(bubble)
      const found = message && records.findLast((record) => isSame(record, bubble, message))
      if (found) giveNumber(bubble, found.id)
      return found !== undefined
    },
  }
}

/** Whether that is the message as the server has it. A picture or a voice has its number before its file is there. */
const isSame = (
  { id, direction, msg_type, msg_content }: ImRecord,
  bubble: Bubble,
  { after = Infinity, others = [] }: Unsent,
) =>
  Number(id) === bubble.id ||
  (bubble.type === 'text' &&
    direction === 'isend' &&
    Number(msg_type) === 1 &&
    msg_content === wireText(bubble.content) &&
    Number(id) > after &&
    !others.includes(Number(id)))

function readTexts(key: string, userId: string) {
  const texts: (Unsent & { type: 'text' })[] = JSON.parse(store.get(key) ?? '[]')
  return new Map<Bubble, Unsent>(
    texts.map((message) => [
      Object.assign(ownBubble('text', message.text, userId), { tip: '发送失败' as const }),
      message,
    ]),
  )
}
