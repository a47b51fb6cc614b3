import { openPage } from '@/openPage'
import { whileAwaited } from '@/platform/front'
import type { Screen } from '@/platform/screens'
import type { Id } from '@/server/records'
import { send, wordsOr } from '@/server/send'

const GONE = wordsOr('网络不畅，再试一下？')

/** Opens an article in its preview, from where it is read and forwarded. `from`: the screen that shows its card. */
export async function previewArticle(sp_id: Id, from: Screen) {
  const reply = await send(
    'getSpDetail_0111_061122',
    { spId: sp_id, dw: 'tw', dwm: 'memo' },
    { refused: GONE, signal: whileAwaited() },
  )
  if (!reply) return
  if (!Number(reply.sp0?.sp_id)) return GONE(reply)
  openPage('tuiwen_preview', 'showDetail', {
    sp_id,
    spDataJson: reply,
    dw: 'tw',
    doc_type: String(reply.sp0.doc_type),
    fromWebviewId: from.id,
  })
}
