import { openPage } from '@/openPage'
import { toast, waiting } from '@/platform/dialogs'
import type { Screen } from '@/platform/screens'
import type { SpRecord } from '@/server/records'
import type { useSend } from '@/server/send'

const TEXTS = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下2' }

/**
 * Begins to export an item to the outside shop platform. Where the user has yet to allow it there, `screen` goes on
 * afterwards.
 */
export async function startExport(
  { sp_id, s }: Pick<SpRecord, 'sp_id' | 's'>,
  { id, signal }: Screen,
  send: ReturnType<typeof useSend>,
) {
  const kept = await send('getUserWeidianToken_1210', {}, TEXTS)
  if (!kept) return
  if (kept.ifReAuth === 'yes') {
    toast('开始微店认证')
    openPage('toWeidian', '', { sp_id: String(sp_id), s, from_page: id })
    return
  }

  const wait = waiting('', signal)
  const reply = await send(
    'getSpDetail_0111',
    { spId: sp_id, dw: 'zuixin', u_token: '', res: '', afterAuth: 'no' },
    TEXTS,
  )
  wait.close()
  if (!reply) return
  openPage('fabu_shangpin_toweidian', 'showEditSp', {
    spId: sp_id,
    spDataJson: reply,
    weidian_token: kept.userWeidian_access_token,
  })
}
