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

/** Finds out whether what was published without an answer stands in the user's shop. */
export function rememberPublished<Sent extends Numbered>(isSame: (item: SpRecord, sent: Sent) => boolean) {
  const tries: Tries<Sent> = new Map()
  /** Whether no list came before the first try: all that stands there may be new. */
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
    {
      load,
      numberOf: ({ sp_id }) => sp_id,
      // One that only says the same may have stood there before.
      isSame: (item, sent) => (!isBlind || haveNumbers(item, sent)) && isSame(item, sent),
    },
    tries,
  )
}

/** Whether an item is what was sent, as far as lists tell. */
export const isAlike = (item: SpRecord, sent: Partial<SpRecord>) =>
  Object.entries(sent).every(([name, value]) => {
    const own = item[name as keyof SpRecord]
    return own == null || isSameText(own, value)
  })

/** The same for a new item: it has a number of its own, whatever has become of its texts. */
export const isNewOne = (item: SpRecord, { sp_bianhao, ...texts }: Partial<SpRecord>) =>
  haveNumbers(item, { sp_bianhao }) ? isSameText(item.sp_bianhao, sp_bianhao) : isAlike(item, texts)
