import { store } from '@/platform/store'
import type { Bubble } from './bubbles'
import type { Unsent } from './unsent'

// Apart from `unsent.ts`: every start needs this, and none of what chats are made of.

const KEYS = 'unsent_'
/** Where the phone keeps the texts of an account's chat with `imUserId`; how the keys of all its chats begin. */
export const unsentKey = (userId: string | null, imUserId = '') => `${KEYS}${userId}_${imUserId}`

/** By that key, what the client itself holds of each chat. */
export const unsentChats = new Map<string, Map<Bubble, Unsent>>()

/** Forgets what others than that user have not got through, also what is still on its way. */
export function forgetOthersUnsent(userId: string | null) {
  const isOthers = (key: string) => !key.startsWith(unsentKey(userId))
  for (const [key, messages] of unsentChats) if (isOthers(key)) messages.clear()
  for (const key of store.keys(KEYS)) if (isOthers(key)) store.remove(key)
}
