import { saveToGallery } from '@/pictures/savePictures'
import { copyText } from '@/platform/clipboard'
import { waiting } from '@/platform/dialogs'
import type { Id } from '@/server/records'
import { send } from '@/server/send'
import { PUB_COMMON_request_params } from '@/server/signing'

const PREPARING = '正在准备图片...'

/** Saves an item's pictures to the gallery. */
export const fn_copy_and_download_onebyone = (addresses: string[], signal?: AbortSignal, title = PREPARING) =>
  saveToGallery(addresses, { title, done: '图片保存成功，打开微信粘贴商品详情及图片。', linger: 2500, signal })

interface Item {
  sp_id: Id
  s: string
  ss: string
}

/** Gives the addresses of an item's pictures with their watermark, under a waiting dialog. */
export async function getMarkedPictures({ sp_id, s, ss }: Item, signal?: AbortSignal): Promise<string[] | undefined> {
  const wait = waiting(PREPARING, signal)
  const reply = await send('get_sp_shuiyin_pic', { spId: sp_id, s, ss, ...PUB_COMMON_request_params() }, { signal })
  wait.close()
  return reply && (reply.sp_pic_720_arr ?? '').split('||')
}

/** Copies an item's text and saves its pictures with their watermark. Gives whether every picture is saved. */
export async function fn_copy_and_download_with_shuiyin(
  item: Item & { sp_desc: string },
  signal?: AbortSignal,
): Promise<boolean> {
  // Phones allow copying only while a tap is fresh.
  if (item.sp_desc) await copyText(item.sp_desc)
  const pictures = await getMarkedPictures(item, signal)
  if (!pictures) return false
  return !(await fn_copy_and_download_onebyone(pictures, signal)).length
}
