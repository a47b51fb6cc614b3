import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { toast } from '@/platform/dialogs'
import type { Command } from '@/platform/screens'
import { store } from '@/platform/store'
import type { Id, SpDetailReply } from './records'
import type { ItemList } from './useItemList'

/** What other screens can tell every list of items. */
export function useItemCommands(items: ItemList) {
  const { ask } = useServer()

  /** Follows the merchant whose code was scanned. */
  async function scanedBarcode({ barcode }: Command) {
    const reply = await ask(
      a_js.get_Gaturl(),
      {
        dt: 'doGuanZhu',
        beiGzUserIdMd5: barcode,
        beiGzUserId: '0',
        userId: store.get('userId'),
        dw: 'addGuanzhu',
      },
      { failed: false },
    )
    if (reply) toast(reply.msg)
  }

  /** Goes on with an export to the outside shop platform, once the user has allowed it there. */
  async function spToWeidian({ sp_id, s, res }: Command) {
    toast('开始同步商品至微店...')
    const reply = await ask<SpDetailReply & { userWeidian_access_token: string }>(
      a_js.get_GatGet_detail_url(),
      { dt: 'getSpDetail_0111', spId: sp_id, dw: 'zuixin', u_token: s, res, afterAuth: 'yes' },
      { ok: '017', refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下2' },
    )
    if (!reply) return
    a_js.openScreen({
      id: 'fabu_shangpin_toweidian',
      page: 'fabu_shangpin_toweidian',
      animation: 'pop-in',
      tellExisting: true,
      command: { dt: 'showEditSp', spId: sp_id, spDataJson: reply, weidian_token: reply.userWeidian_access_token },
    })
  }

  function refreshNow2ANDclearOld({ userId }: Command) {
    items.list.clear()
    Object.assign(items.question, { owner: String(userId), category: '0', order: 'zuixin', kind: '0' })
    items.reload()
  }

  return {
    refreshSpLine: ({ spId }: Command) => items.refreshItem(spId as Id),
    search: ({ str }: Command) => items.search(String(str)),
    refreshNow2: () => (items.question.search = ''),
    refreshNow2ANDclearOld,
    scanedBarcode,
    spToWeidian,
  }
}
