import { reactive } from 'vue'
import { store } from '@/platform/store'
import { type Bubble, ownBubble } from './bubbles'
import { unsentChats, unsentKey } from './forgetUnsent'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

export type Unsent = Outgoing & {
  /** The number of the newest message that was there when it first went out, if the chat knew that. */
  after?: number
  /** The numbers of others that say the same. */
  others?: number[]
}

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
    if (texts.length) store.set(key, JSON.stringify(texts))
    else store.remove(key)
  }

  /** What says the same. */
  function twinsOf(bubble: Bubble) {
    const own = messages.get(bubble)
    const isTwin = (other: Unsent) => own?.type === 'text' && other.type === 'text' && other.text === own.text
    return [...messages].filter(([other, message]) => other !== bubble && isTwin(message))
  }

  return {
    messages: messages as ReadonlyMap<Bubble, Unsent>,
    add(bubble: Bubble, message: Unsent) {
      messages.set(bubble, message)
      keepTexts()
    },
    twinsOf,
    /** The server has given the message that number: it is none of those that say the same. */
    note(bubble: Bubble, number: number) {
      for (const [, twin] of twinsOf(bubble)) (twin.others ??= []).push(number)
      keepTexts()
    },
    remove(bubble: Bubble) {
      messages.delete(bubble)
      keepTexts()
    },
  }
}

function readTexts(key: string, userId: string) {
  const texts: (Unsent & { type: 'text' })[] = JSON.parse(store.get(key) ?? '[]')
  return new Map<Bubble, Unsent>(
    texts.map((message) => [reactive({ ...ownBubble('text', message.text, userId), tip: '发送失败' }), message]),
  )
}
