import { sharePicture } from '@/forwarding/sharing'
import { cachePath, fetchInto } from '@/pictures/cache'
import { toast, waiting } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import { addressOf } from '@/server/send'

/** Has the server draw an article as one picture and hands that on. `withCard`: the own QR code stands at its end. */
export async function shareArticle(sp_id: Id, withCard: boolean, signal: AbortSignal) {
  const address = addressOf('spQrCode_zhuantuiwen', {
    dw: 'returnImgUrl',
    sp_id,
    dai_erweima: withCard ? 'yes' : 'no',
    viewUserId_: store.get('userId'),
    surl: '',
    scontent: '',
    user_token: store.get('userToken'),
    t: Date.now(),
  })
  const path = cachePath(address)
  const wait = waiting('正在生成推文图片...', signal, { tapCloses: true })
  const isDrawn = await fetchInto(path, address, signal).then(
    () => true,
    () => false,
  )
  wait.close()
  if (signal.aborted) return
  if (!isDrawn) return toast('图片未能成功生成...')
  toast('图片生成成功...')
  await sharePicture(path)
}
