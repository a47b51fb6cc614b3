import { loadOwnItems } from '@/server/items'
import type { SpRecord } from '@/server/records'
import { rememberTries, type Tries } from '@/server/tries'
import { PATIENCE } from '@/server/upload'

/** Finds out whether what was published without an answer stands in the user's shop. */
export function rememberPublished<Sent>(isSame: (item: SpRecord, sent: Sent) => boolean) {
  const tries: Tries<Sent> = new Map()
  /** Whether no list came before the first try: all that stands there may be new. */
  let isBlind = false

  async function load(page: number) {
    // To the end of a long shop it may take minutes, and what was published a moment ago stands at its beginning.
    if (page && isBlind) return []
    const items = await loadOwnItems('wode', page, PATIENCE)
    // Before the first try nothing is in doubt: a list that doesn't come keeps nobody from publishing.
    if (!tries.size) isBlind = !items
    return items ?? (tries.size ? undefined : [])
  }

  return rememberTries<Sent, SpRecord>({ load, numberOf: ({ sp_id }) => sp_id, isSame }, tries)
}

/** A text may come back with other line breaks than it was typed with, and without its emoji. */
const lettersIn = (text: unknown) => String(text).replace(/[^\p{L}\p{N}]/gu, '')

/** Whether an item is what was sent, as far as lists tell. */
export const isAlike = (item: SpRecord, sent: Partial<SpRecord>) =>
  Object.entries(sent).every(([name, value]) => {
    const own = item[name as keyof SpRecord]
    return own == null || lettersIn(own) === lettersIn(value)
  })
