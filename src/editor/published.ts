import { isSameText } from '@/server/isSameText'
import { loadOwnItems } from '@/server/items'
import type { SpRecord } from '@/server/records'
import { rememberTries, type Tries } from '@/server/tries'
import { PATIENCE } from '@/server/upload'
import { isEmptyString } from '@/server/values'

interface Numbered {
  sp_bianhao?: string | null
}

/** Lists may come without them, and users may leave theirs out. */
const haveNumbers = (...items: Numbered[]) => items.every(({ sp_bianhao }) => !isEmptyString(sp_bianhao))

/**
 * Finds out whether what was published without an answer stands in the user's shop. `isBlind`: no list came before the
 * first try, so that an item which only says the same may have stood there before.
 */
export function rememberPublished<Sent>(isSame: (item: SpRecord, sent: Sent, isBlind: boolean) => boolean) {
  const tries: Tries<Sent> = new Map()
  let isBlind = false

  async function load(page: number) {
    // To the end of a long shop it may take minutes, and what was published a moment ago stands at its beginning.
    if (page && isBlind) return []
    const items = await loadOwnItems('wode', page, PATIENCE)
    if (tries.size) return items
    // Before the first try nothing is in doubt: a list that doesn't come keeps nobody from publishing.
    isBlind = !items
    return items ?? []
  }

  return rememberTries<Sent, SpRecord>(
    { load, numberOf: ({ sp_id }) => sp_id, isSame: (item, sent) => isSame(item, sent, isBlind) },
    tries,
  )
}

/** Whether an item is what was sent, as far as lists tell. A copy has nothing that tells it from an older one. */
export const isAlike = (item: SpRecord, sent: Partial<SpRecord>) =>
  Object.entries(sent).every(([name, value]) => {
    const own = item[name as keyof SpRecord]
    return own == null || isSameText(own, value)
  })

/** The same for a new item: it has a number of its own, whatever has become of its texts. */
export const isNewOne = (item: SpRecord, { sp_bianhao, ...texts }: Partial<SpRecord>, isBlind: boolean) =>
  haveNumbers(item, { sp_bianhao }) ? isSameText(item.sp_bianhao, sp_bianhao) : !isBlind && isAlike(item, texts)
