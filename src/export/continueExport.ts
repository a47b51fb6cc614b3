import { openPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { toast } from '@/platform/dialogs'
import type { useSend } from '@/server/send'

/** Goes on with an export to the outside shop platform, once the user has allowed it there. */
export async function continueExport(
  { sp_id, s, res }: CommandsOf<'tab-dianpu'>['spToWeidian'],
  send: ReturnType<typeof useSend>,
  detail: 'getSpDetail_0111' | 'getSpDetail' = 'getSpDetail_0111',
) {
  toast('开始同步商品至微店...')
  const reply = await send(
    detail,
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
