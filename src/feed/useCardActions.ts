import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { startExport } from '@/export/startExport'
import { tellFact } from '@/facts'
import { openShop } from '@/people/openers'
import { actionSheet, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import { findItem, isFavourite, isOwn, kindOf } from '@/server/items'
import { priceIn } from '@/server/price'
import type { Id, SpRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'
import { askToCopy } from '@/ui/askToCopy'
import { useSlowTap } from '@/ui/useSlowTap'
import type { CardAct } from './cardButtons'
import { isListed } from './isListed'
import { feedRows, type MoreAct, type MoreRow, type Place, rowFor } from './moreSheet'
import { openOrderForm, viewPictures, writeToOwner } from './openers'
import { type EditorOptions, useEditors } from './useEditors'
import { useForward } from './useForward'

/** Forwards whose removal got no answer: of those alone a refusal may mean that they have gone. */
const unanswered = new Set<string>()

const DELETES: Record<string, string> = { '1': '确定删除这个商品?', '2': '确定删除这个动态?' }

type Act = (item: SpRecord, picture?: number) => unknown

/** What a screen says in its own words. */
interface Words {
  isFavourite: string
  isNoFavourite: string
  /** The question before a removal. With `false` nothing is asked. */
  removal: string | false
  /** The server has not changed a favourite, or has not removed the item. */
  refused: () => void
  /** The same without an answer. */
  failed: Expected<object>['failed']
}

export interface CardOptions extends EditorOptions {
  /** The order of the list that the items stand in, for the editors and the picture viewer. */
  order?: () => string
  /** What the "more" sheet goes by. */
  place?: () => Place
  /** What the "more" sheet offers. */
  moreRows?: MoreRow[]
  words?: Partial<Words>
  /** What the screen does in its own way. */
  acts?: Partial<Record<CardAct, Act>>
}

/** What can be done with an item. Each action holds on to the item that it was called for. */
export function useCardActions({
  order = () => 'zuixin',
  place = () => ({ menu: 'guanzhu', tab: 'suoyou' }),
  moreRows = feedRows,
  words = {},
  acts: ownActs,
  ...editorOptions
}: CardOptions) {
  const screen = useScreen()
  const { signal } = screen
  const { copyToMyShop, edit } = useEditors(editorOptions)
  const { forward, copyAndSave, openArticle } = useForward()
  const { refused = () => toast('操作没有成功, 再试一下吧') } = words

  const confirmsRemoval = async (question: string) =>
    (await actionSheet([question, '取消删除'], { title: '请选择', signal })) === 0

  async function favourite(item: SpRecord) {
    if (check_if_logined() === 'no') return gotoLogin()
    const { sp_id } = item
    const adds = !isFavourite(item)
    async function isDone() {
      const now = await findItem(sp_id)
      return now ? isFavourite(now) === adds : false
    }
    const reply = await send(
      'doLikeIt',
      { beiLikeSpid: sp_id, dw: adds ? 'addLikeIt' : 'delLikeIt' },
      { refused, failed: words.failed ?? false, isDone },
    )
    if (!reply) return
    tellFact('itemChanged', { id: sp_id, now: { isMyLikeIt: adds ? 1 : 0 } })
    toast(adds ? (words.isFavourite ?? '收藏') : (words.isNoFavourite ?? '已取消收藏'))
  }

  async function remove(item: SpRecord) {
    const dwx = order()
    const question = words.removal ?? DELETES[kindOf(item)] ?? '确定删除?'
    if (question && !(await confirmsRemoval(question))) return
    const failed = words.failed ?? '网络连接故障, 重新试一下2'
    const isDone = () => isGone(item)
    if (!(await send('doDelIt', { spId: item.sp_id, dwx }, { refused, failed, isDone }))) return
    tellFact('itemGone', { id: item.sp_id })
    toast('删除成功')
  }

  async function isGone({ sp_id }: SpRecord) {
    const now = await findItem(sp_id)
    if (now !== undefined) return now === null
    // Of what is gone the server may not speak at all.
    return !(await isListed('wode', (item) => String(item.sp_id) === String(sp_id)))
  }

  async function removeForward(item: SpRecord) {
    const { sp_id, zf_id } = item
    if (!(await confirmsRemoval('确定删除这个转发记录?'))) return
    const id = String(zf_id)
    const isDone = async () => unanswered.has(id) && !(await isListed('zhuanfa', (other) => String(other.zf_id) === id))
    function failed() {
      unanswered.add(id)
      toast('网络连接故障, 重新试一下')
    }
    const reply = await send('removeFromZhuanFaList', { sp_id, zf_id }, { isDone, failed })
    if (!reply) return
    toast(reply.msg || '删除成功')
    tellFact('forwardGone', item)
  }

  async function toTop({ sp_id }: SpRecord) {
    const reply = await send('shuaxin_zhiding_sp', { spId: sp_id })
    if (reply) toast(reply.msg || '已刷新置顶')
  }

  const moreActs: Record<MoreAct, Act> = {
    order: openOrderForm,
    message: (item) => writeToOwner(item, screen.parent?.id),
    copyAndSave,
    removeForward,
    toTop,
    export: (item) => startExport(item, screen),
    edit: (item) => edit(item, order()),
    remove,
    copyToMyShop: (item) => copyToMyShop(item, order()),
  }

  /** Shows a sheet of what can be done with the item. */
  async function offer(item: SpRecord, rows: MoreRow[]) {
    const { offers: all, notice } = rowFor(rows, { ...place(), kind: kindOf(item), isOwn: isOwn(item) })
    if (notice) toast(notice)
    const offers = all.filter(({ act }) => act !== 'order' || priceIn(item.sp_price))
    const titles = offers.map(({ title }) => title)
    const act = offers[await actionSheet(titles, { title: '请选择', signal })]?.act
    if (act) await (typeof act === 'function' ? act : moreActs[act])(item)
  }

  const acts: Partial<Record<CardAct, Act>> = {
    forward,
    favourite,
    remove,
    copyToMyShop: moreActs.copyToMyShop,
    more: (item) => offer(item, moreRows),
    order: openOrderForm,
    openOwner: ({ userId }) => openShop(userId),
    openArticle,
    viewPictures: (item, picture = 0) => viewPictures(item, picture, order()),
    export: moreActs.export,
    ...ownActs,
  }

  // Not by the item itself: the list may come anew meanwhile.
  const { busy, run } = useSlowTap<{ act: CardAct; id: Id; forward?: Id }>()
  const act = (act: CardAct, item: SpRecord, picture?: number) =>
    run({ act, id: item.sp_id, forward: item.zf_id }, () => acts[act]?.(item, picture))

  return { act, busy, offer, copyFromCard: (text: string) => askToCopy(text, signal) }
}
