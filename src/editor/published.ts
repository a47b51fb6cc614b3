import { isSameText } from '@/server/isSameText'
import { loadOwnItems } from '@/server/items'
import type { SpRecord } from '@/server/records'
import { rememberTries } from '@/server/tries'
import { PATIENCE } from '@/server/upload'
import { isEmptyString } from '@/server/values'

/**
 * Finds out whether what was published without an answer stands in the user's shop. A list that doesn't come keeps nobody
 * from publishing.
 */
export const rememberPublished = <Sent>(
  isSame: (item: SpRecord, sent: Sent, isBlind: boolean) => boolean,
  name?: string,
) =>
  rememberTries<Sent, SpRecord>({
    name,
    startsBlind: true,
    load: (page) => loadOwnItems('wode', page, PATIENCE),
    numberOf: ({ sp_id }) => sp_id,
    isSame,
  })

/**
 * Whether an item is what was sent, as far as lists tell. A copy has little that tells it from an older one: only that it
 * has no number where none was sent.
 */
export const isAlike = (item: SpRecord, sent: Partial<SpRecord>, isBlind = false) =>
  !(isBlind && sent.sp_bianhao === '' && !isEmptyString(item.sp_bianhao)) &&
  Object.entries(sent).every(([name, value]) => {
    const own = item[name as keyof SpRecord]
    return own == null || isSameText(own, value)
  })

/** The same for a new item: it has a number of its own, whatever has become of its texts. Lists may come without it. */
export const isNewOne = (item: SpRecord, { sp_bianhao, ...texts }: Partial<SpRecord>, isBlind: boolean) =>
  isEmptyString(item.sp_bianhao) || isEmptyString(sp_bianhao)
    ? !isBlind && isAlike(item, texts)
    : isSameText(item.sp_bianhao, sp_bianhao)
