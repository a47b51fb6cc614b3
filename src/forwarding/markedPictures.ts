import { saveToGallery } from '@/pictures/savePictures'
import { waiting } from '@/platform/dialogs'
import type { SpRecord } from '@/server/records'
import { send } from '@/server/send'
import { signedFields } from '@/server/signing'

const PREPARING = '正在准备图片...'

export type MarkedItem = Pick<SpRecord, 'sp_id' | 's' | 'ss'>

/** Gives the addresses of an item's pictures with their watermark, under a waiting dialog. */
export async function getMarkedPictures(
  { sp_id, s, ss }: MarkedItem,
  signal?: AbortSignal,
): Promise<string[] | undefined> {
  const wait = waiting(PREPARING, signal)
  const reply = await send('get_sp_shuiyin_pic', { spId: sp_id, s, ss, ...signedFields() }, { signal })
  wait.close()
  return reply && (reply.sp_pic_720_arr ?? '').split('||')
}

/** Saves such pictures to the gallery. */
export const saveMarkedPictures = (addresses: string[], signal?: AbortSignal, title = PREPARING) =>
  saveToGallery(addresses, { title, done: '图片保存成功，打开微信粘贴商品详情及图片。', linger: 2500, signal })
