import { loadOwnItems } from '@/server/items'
import type { SpRecord } from '@/server/records'

/** A list that repeats its pages would have no end. */
const MOST_PAGES = 50

/** Whether the user's own items, or their forwards, still have that one. Where nobody can tell, it counts as there. */
export async function isListed(scope: 'wode' | 'zhuanfa', isIt: (item: SpRecord) => boolean): Promise<boolean> {
  for (let page = 0; page < MOST_PAGES; page++) {
    const items = await loadOwnItems(scope, page)
    if (!items) return true
    if (!items.length) return false
    if (items.some(isIt)) return true
  }
  return true
}
