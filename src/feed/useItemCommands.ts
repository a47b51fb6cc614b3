import { openPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { followScanned } from '@/people/follows'
import { toast } from '@/platform/dialogs'
import { useSend } from '@/server/send'
import type { ItemList } from './useItemList'

type Commands = CommandsOf<'tab-dianpu'>

/** What other screens can tell every list of items. */
export function useItemCommands(items: ItemList) {
  const send = useSend()

  /** Goes on with an export to the outside shop platform, once the user has allowed it there. */
  async function spToWeidian({ sp_id, s, res }: Commands['spToWeidian']) {
    toast('开始同步商品至微店...')
    const reply = await send(
      'getSpDetail_0111',
      { spId: sp_id, dw: 'zuixin', u_token: s, res, afterAuth: 'yes' },
      { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下2' },
    )
    if (!reply) return
    openPage('fabu_shangpin_toweidian', 'showEditSp', {
      spId: sp_id,
      spDataJson: reply,
      weidian_token: reply.userWeidian_access_token,
    })
  }

  function refreshNow2ANDclearOld({ userId }: Commands['refreshNow2ANDclearOld']) {
    items.list.clear()
    items.turnTo({ owner: String(userId), category: '0', order: 'zuixin', kind: '0' })
    items.reload()
  }

  return {
    refreshSpLine: ({ spId }: Commands['refreshSpLine']) => items.refreshItem(spId),
    search: ({ str }: Commands['search']) => items.search(String(str)),
    refreshNow2: () => items.turnTo({ search: '' }),
    refreshNow2ANDclearOld,
    scanedBarcode: ({ barcode }: Commands['scanedBarcode']) => void followScanned(barcode),
    spToWeidian,
  }
}
