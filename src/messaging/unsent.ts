import { reactive } from 'vue'
import { store } from '@/platform/store'
import { type Bubble, ownBubble } from './bubbles'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

const chats = new Map<string, Map<Bubble, Outgoing>>()

/**
 * What one account has not got through to one other user so far, each message by its bubble. Whoever leaves the chat and
 * comes back finds it there; after `keep` the texts that have failed outlive a restart, too.
 */
export function unsentOf(userId: string, imUserId: string) {
  const key = `unsent_${userId}_${imUserId}`
  const messages = chats.get(key) ?? new Map(readTexts(key).map((text) => failedText(text, userId)))
  chats.set(key, messages)

  function keep() {
    const texts = [...messages].flatMap(([{ tip }, message]) =>
      tip === '发送失败' && message.type === 'text' ? message.text : [],
    )
    if (texts.length) store.set(key, JSON.stringify(texts))
    else store.remove(key)
  }

  return { messages, keep }
}

const readTexts = (key: string): string[] => JSON.parse(store.get(key) ?? '[]')

function failedText(text: string, userId: string): [Bubble, Outgoing] {
  const bubble = reactive(ownBubble('text', text, userId))
  bubble.tip = '发送失败'
  return [bubble, { type: 'text', text }]
}
