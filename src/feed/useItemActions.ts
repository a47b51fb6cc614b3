/*
 * Turns a tap on a card into the work behind it. `act` looks the tap's name up in `acts`, which
 * leads to a request made here, to the editors or the forwarding, or to the "more" sheet, whose
 * chosen row goes through the second table, `moreActs`. Rows of the list change only after the
 * server's reply has come, so a failed request leaves the list as it was. `act` awaits the whole
 * chain, and `unanswered` holds the tap that has taken longer than 300 ms, from which `busy` is
 * derived.
 */
import { computed, shallowRef } from 'vue'
import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { identity } from '@/frame/identity'
import { copyText } from '@/platform/clipboard'
import { actionSheet, shown, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { CardAct } from './cardButtons'
import { feedRows, type MoreAct, type MoreRow, rowFor } from './moreSheet'
import { openOrderForm, openShop, viewPictures, writeToOwner } from './openings'
import { isOwn, kindOf, type SpRecord } from './records'
import { type EditorOptions, useEditors } from './useEditors'
import { useForward } from './useForward'
import type { ItemList } from './useItemList'

const NOT_DONE = '操作没有成功, 再试一下吧'

/**
 * By kind of item. A kind without an entry, such as '4', gets the general question in `remove`.
 */
const DELETES: Record<string, string> = { '1': '确定删除这个商品?', '2': '确定删除这个动态?' }

export interface ActionOptions extends EditorOptions {
  moreRows?: MoreRow[]
}

/** What can be done with the items of a list. Each action holds on to the item that it was called for. */
export function useItemActions(items: ItemList, { moreRows = feedRows, ...editorOptions }: ActionOptions = {}) {
  const { ask } = useServer()
  const screen = useScreen()
  const { signal } = screen
  const { copyToMyShop, edit } = useEditors(items, editorOptions)
  const { forward, copyAndSave, openArticle } = useForward()

  // Only the first row, index 0, confirms; the cancel row gives 1 and so leaves the item alone.
  const confirmsRemoval = async (question: string) =>
    (await actionSheet([question, '取消删除'], { title: '请选择', signal })) === 0

  async function favourite({ sp_id, isMyLikeIt }: SpRecord) {
    if (a_js.check_if_logined() === 'no') return a_js.gotoLogin()
    const adds = Number(isMyLikeIt) === 0
    const reply = await ask(
      a_js.get_Gaturl(),
      { dt: 'doLikeIt', beiLikeSpid: sp_id, userId: store.get('userId'), dw: adds ? 'addLikeIt' : 'delLikeIt' },
      { ok: '0000', refused: () => toast(NOT_DONE), failed: false },
    )
    if (!reply) return
    // Among the favourites, an item that stops being one has to leave the list; elsewhere its row
    // stays and only the mark flips.
    const leaves = !adds && items.question.scope === 'shoucang'
    items.change(sp_id, (item) => (leaves ? undefined : { ...item, isMyLikeIt: adds ? 1 : 0 }))
    toast(adds ? '收藏' : '已取消收藏')
  }

  async function remove(item: SpRecord) {
    // Read before the question opens, so the request carries the order the list had at the tap,
    // even if it changes while the sheet is up.
    const dwx = items.question.order
    if (!(await confirmsRemoval(DELETES[kindOf(item)] ?? '确定删除?'))) return
    const reply = await ask(
      a_js.get_Gaturl(),
      { dt: 'doDelIt', spId: item.sp_id, userId: store.get('userId'), dwx },
      { ok: '0000', refused: () => toast(NOT_DONE), failed: '网络连接故障, 重新试一下2' },
    )
    if (!reply) return
    items.change(item.sp_id, () => undefined)
    toast('删除成功')
  }

  async function removeForward({ sp_id, zf_id }: SpRecord) {
    if (!(await confirmsRemoval('确定删除这个转发记录?'))) return
    const reply = await ask(
      a_js.get_Gat_updateUrl_1_1129(),
      { dt: 'removeFromZhuanFaList', sp_id, zf_id, ...identity() },
      { ok: '0000', refused: false },
    )
    if (!reply) return
    toast(reply.msg)
    // The same item may have been forwarded twice: with forwards 7 and 9 of one `sp_id`, removing
    // 7 must keep the row of 9.
    items.change(sp_id, (item) => (item.zf_id === zf_id ? undefined : item))
  }

  async function toTop({ sp_id }: SpRecord) {
    const reply = await ask(
      a_js.get_Gat0217_url(),
      { dt: 'shuaxin_zhiding_sp', spId: sp_id, ...identity() },
      { ok: '0000', refused: false },
    )
    if (reply) toast(reply.msg)
  }

  /** `text`: as the card shows it. */
  async function copyFromCard(text: string) {
    if ((await actionSheet(['确定'], { title: '复制文字内容到剪贴板？', signal })) !== 0) return
    if (await copyText(text)) toast('文字内容已复制到剪贴板')
  }

  const moreActs: Record<MoreAct, (item: SpRecord) => unknown> = {
    order: openOrderForm,
    message: writeToOwner,
    copyAndSave,
    removeForward,
    toTop,
    edit,
  }

  async function more(item: SpRecord) {
    const { offers, notice } = rowFor(moreRows, {
      kind: kindOf(item),
      menu: items.menu.value,
      tab: items.tab.value,
      isOwn: isOwn(item),
    })
    if (notice) toast(notice)
    // The sheet answers with a row's index, so 1 picks the second offer. An index that has no
    // offer gives undefined, and nothing is done.
    const chosen =
      offers[
        await actionSheet(
          offers.map(({ title }) => title),
          { title: '请选择', signal },
        )
      ]
    if (chosen?.act) await moreActs[chosen.act](item)
  }

  const acts: Record<CardAct, (item: SpRecord, picture?: number) => unknown> = {
    forward,
    favourite,
    remove,
    copyToMyShop,
    more,
    order: openOrderForm,
    openOwner: ({ userId }) => openShop(userId),
    openArticle,
    viewPictures: (item, picture = 0) => viewPictures(item, picture, items.question.order),
  }

  // Shallow, because `act` compares by identity: a deep ref would hand back a proxy that never
  // equals the plain `tap`.
  const unanswered = shallowRef<{ act: CardAct; item: SpRecord }>()
  /** The last tap, when its answer takes its time. While a question is open, it is the user who takes it. */
  const busy = computed(() => (shown.questions.length ? undefined : unanswered.value))

  async function act(act: CardAct, item: SpRecord, picture?: number) {
    const tap = { act, item }
    // Work done within 300 ms stops this timer first, so quick actions never show as busy.
    const stop = screen.after(300, () => (unanswered.value = tap))
    try {
      await acts[act](item, picture)
    } finally {
      stop()
      // A later tap may have taken the place by now; its mark must outlast the end of this one.
      if (unanswered.value === tap) unanswered.value = undefined
    }
  }

  return { act, busy, copyFromCard }
}

export type ItemActions = ReturnType<typeof useItemActions>
