import type { Screen } from '@/platform/screens'
import { store } from '@/platform/store'
import { askServer } from '../ask'
import { get_GatGet_detail_url___20161122 } from './endpoints'
import { openScreen } from './opening'

/** Opens an article in its preview, from where it is read and forwarded. `from`: the screen that shows its card. */
export async function preview_tuiwen(sp_id: string | number, from: Screen) {
  const reply = await askServer<{ sp0?: { doc_type?: string | number } }>(
    get_GatGet_detail_url___20161122(),
    { dt: 'getSpDetail_0111_061122', spId: sp_id, userId: store.get('userId'), dw: 'tw', dwm: 'memo' },
    { ok: '017', refused: '网络不畅，再试一下？', signal: from.signal },
  )
  if (!reply) return
  openScreen({
    id: 'tuiwen_preview_',
    page: 'tuiwen_preview',
    animation: 'slide-in-right',
    duration: 300,
    command: {
      dt: 'showDetail',
      sp_id,
      spDataJson: reply,
      dw: 'tw',
      doc_type: String(reply.sp0?.doc_type),
      fromWebviewId: from.id,
    },
  })
}
