import { copyText } from '@/platform/clipboard'
import { type Waiting, waiting } from '@/platform/dialogs'
import * as a_js from '../a_js'
import { askServer } from '../ask'
import { savePictures } from '../savePictures'

/** Saves pictures to the gallery behind a dialog, which tells how each went and closes by itself. */
export async function fn_copy_and_download_onebyone(addresses: string[], wait: Waiting, signal?: AbortSignal) {
  const lost = await savePictures(addresses, { tell: wait.title, signal })
  wait.title(lost.length ? `图片 ${lost.join('、')} 保存至相册失败` : '图片保存成功，打开微信粘贴商品详情及图片。')
  setTimeout(wait.close, 2500)
}

/** Copies an item's text and saves its pictures with their watermark. */
export async function fn_copy_and_download_with_shuiyin(
  { sp_id, s, ss, sp_desc }: { sp_id: string | number; s: string; ss: string; sp_desc: string },
  signal?: AbortSignal,
) {
  const wait = waiting('正在准备图片...', signal)
  const reply = await askServer<{ sp_pic_720_arr?: string }>(
    a_js.get_GatGet_sp_shuiyin_url(),
    { dt: 'get_sp_shuiyin_pic', spId: sp_id, s, ss, ...a_js.PUB_COMMON_request_params() },
    { ok: '0000', refused: false, signal },
  )
  if (!reply) return wait.close()
  await copyText(sp_desc)
  await fn_copy_and_download_onebyone((reply.sp_pic_720_arr ?? '').split('||'), wait, signal)
}
