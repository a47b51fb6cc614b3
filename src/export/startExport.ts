import { openPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { toast, waiting } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import type { Screen } from '@/platform/screens'
import type { FieldsOf } from '@/server/commands'
import type { SpRecord } from '@/server/records'
import { send } from '@/server/send'

type Detail = 'getSpDetail_0111' | 'getSpDetail'

const TEXTS = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下2' }

/** Fetches the item, and opens the form that exports it. `token`: the server's, if it has kept one. */
async function openForm(detail: Detail, fields: FieldsOf<'getSpDetail_0111'>, token?: string) {
  const reply = await send(detail, fields, { ...TEXTS, signal: whileAwaited() })
  if (!reply) return
  // The item has been deleted.
  if (!reply.sp0) return toast(TEXTS.refused)
  openPage('fabu_shangpin_toweidian', 'showEditSp', {
    spId: fields.spId,
    spDataJson: reply,
    weidian_token: token ?? reply.userWeidian_access_token,
  })
}

/**
 * Begins to export an item to the outside shop platform. Where the user has yet to allow it there, `screen` goes on
 * afterwards.
 */
export async function startExport({ sp_id, s }: Pick<SpRecord, 'sp_id' | 's'>, { id, signal }: Screen) {
  const kept = await send('getUserWeidianToken_1210', {}, { ...TEXTS, signal: whileAwaited() })
  if (!kept) return
  if (kept.ifReAuth === 'yes') {
    toast('开始微店认证')
    openPage('toWeidian', '', { sp_id: String(sp_id), s, from_page: id })
    return
  }
  const wait = waiting('', signal)
  const fields = { spId: sp_id, dw: 'zuixin', u_token: '', res: '', afterAuth: 'no' } as const
  await openForm('getSpDetail_0111', fields, kept.userWeidian_access_token)
  wait.close()
}

/** Goes on with an export, once the user has allowed it. */
export function continueExport(
  { sp_id, s, res }: CommandsOf<'tab-dianpu'>['spToWeidian'],
  detail: Detail = 'getSpDetail_0111',
) {
  toast('开始同步商品至微店...')
  return openForm(detail, { spId: sp_id, dw: 'zuixin', u_token: s, res, afterAuth: 'yes' })
}
