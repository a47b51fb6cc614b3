import type { Sharing } from '@/pages'
import { copyText } from '@/platform/clipboard'
import { isIOS } from '@/platform/device'
import { getMarkedPictures, saveMarkedPictures } from './markedPictures'
import { postPictures } from './postPictures'

/** Puts an item on the messaging app's timeline. An iPhone gets its text and pictures ready for that. */
export async function shareNinePictures(
  { sp_id = '', s = '', ss = '', sp_desc = '', sp_price, doc_type = '' }: Sharing,
  signal: AbortSignal,
) {
  // Before the request: an iPhone lets only a tap copy.
  const isCopied = isIOS() && Boolean(sp_desc) && (await copyText(sp_desc))
  const pictures = await getMarkedPictures({ sp_id, s, ss }, signal)
  if (!pictures) return
  if (isIOS()) {
    const copied = sp_price ? '文字内容已复制到剪贴板' : '介绍已复制到剪贴板'
    await saveMarkedPictures(pictures, signal, isCopied ? copied : undefined)
  } else {
    await postPictures(sp_desc, ['1', '2'].includes(doc_type) ? pictures.slice(0, 9).filter(Boolean) : [], signal)
  }
}
