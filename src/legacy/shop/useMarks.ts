/*
 * Switches a user's favourite or like on an item. Both go through `toggle`, which sends logged-out
 * users to the login, derives the direction from the item's present mark, asks the server, and
 * only after a truthy answer announces the change and shows a toast. The item passed in isn't
 * changed here; listeners learn the new value from the fact.
 */
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { tellFact } from '@/facts'
import { isMarked, type Mark } from '@/legacy/markButtons'
import { toast } from '@/platform/dialogs'
import { findItem } from '@/server/items'
import type { SpRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'

type Ask = (adds: boolean, expected: Expected<object>) => Promise<unknown>

/** The two marks that a user gives to the items of older tabs. */
export function useMarks({ failed = false }: Pick<Expected<object>, 'failed'> = {}) {
  async function toggle(item: SpRecord, mark: Mark, ask: Ask, texts: string[]) {
    if (check_if_logined() === 'no') return gotoLogin()
    const adds = !isMarked(item, mark)
    async function isDone() {
      const now = await findItem(item.sp_id)
      // A record that lacks the field proves nothing: without the first check it could pass for a
      // mark that has been removed.
      return now?.[mark] !== undefined && isMarked(now, mark) === adds
    }
    if (!(await ask(adds, { refused: '操作没有成功, 再试一下吧', failed, isDone }))) return
    tellFact('itemChanged', { id: item.sp_id, now: { [mark]: adds ? 1 : 0 } })
    // `texts` holds the words for adding first, then those for removing.
    toast(texts[adds ? 0 : 1]!)
  }

  const favourite = (item: SpRecord) =>
    toggle(
      item,
      'isMyLikeIt',
      (adds, expected) =>
        send('doLikeItWenAn', { beiLikeSpid: item.sp_id, dw: adds ? 'addLikeIt' : 'delLikeIt' }, expected),
      ['收藏', '已取消收藏'],
    )

  const like = (item: SpRecord) =>
    toggle(
      item,
      'isMyZanIt',
      (adds, expected) =>
        send('doZanItWenAn', { beiZanSpid: item.sp_id, dw: adds ? 'addZanIt' : 'delZanIt' }, expected),
      ['已赞', '已取消赞'],
    )

  return { favourite, like }
}
