import { reactive } from 'vue'
import { store } from '@/platform/store'
import { type Bubble, ownBubble } from './bubbles'

/** What the user has typed, taken or recorded. */
export type Outgoing = { type: 'text'; text: string } | { type: 'image' | 'sound'; file: File }

/** With the number of the newest message that was there when it was said. */
export type Unsent = Outgoing & { after: number }

const chats = new Map<string, Map<Bubble, Unsent>>()

/**
 * What one account has not got through to one other user so far, each message by its bubble. Whoever leaves the chat and
 * comes back finds it there; after `keep` the texts that have failed outlive a restart, too.
 */
export function unsentOf(userId: string, imUserId: string) {
  const key = `unsent_${userId}_${imUserId}`
  const kept: (Unsent & { type: 'text' })[] = JSON.parse(store.get(key) ?? '[]')
  const messages = chats.get(key) ?? new Map(kept.map((message) => [failedBubble(message.text, userId), message]))
  chats.set(key, messages)

  function keep() {
    const failed = [...messages].filter(([{ tip, type }]) => tip === '发送失败' && type === 'text')
    if (failed.length) store.set(key, JSON.stringify(failed.map(([, message]) => message)))
    else store.remove(key)
  }

  return { messages, keep }
}

function failedBubble(text: string, userId: string) {
  const bubble = reactive(ownBubble('text', text, userId))
  bubble.tip = '发送失败'
  return bubble
}
