import { previewArticle } from '@/articles/preview'
import { tellFact } from '@/facts'
import { openPage } from '@/openPage'
import { saveToGallery } from '@/pictures/savePictures'
import { copyText } from '@/platform/clipboard'
import { systemName } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { screens, useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { kindOf, picturesOf } from '@/server/items'
import type { Id, SpRecord } from '@/server/records'
import { useAsk } from '@/server/send'
import { VERSION_NAME } from '@/server/version'

/** Sends an item on: to the forward screen, or its text to the clipboard and its pictures to the gallery. */
export function useForward() {
  const screen = useScreen()
  const ask = useAsk()

  /** Gives the addresses of the pictures with the publisher's watermark, joined by "||". */
  async function askPictures(
    { sp_id, s, ss }: SpRecord,
    sp_user_id: Id,
    { signal = screen.signal, addZfLog = 'no' }: { signal?: AbortSignal; addZfLog?: 'yes' | 'no' } = {},
  ) {
    const reply = await ask(
      'get_sp_shuiyin_pic',
      {
        userId: store.get('userId'),
        spId: sp_id,
        sp_user_id,
        s,
        ss,
        addZfLog,
        fromDevice: systemName(),
        dtVer: VERSION_NAME,
      },
      { signal },
    )
    if (reply && addZfLog === 'yes') tellFact('forwarded', {})
    return reply && (reply.sp_pic_720_arr ?? '')
  }

  const openArticle = (item: SpRecord) => previewArticle(item.sp_id, screen)

  async function forward(item: SpRecord) {
    if (kindOf(item) === '4') return openArticle(item)
    // Its page comes meanwhile. One that can't be loaded now is loaded when the screen opens.
    void screens.load('tab-kanxinkuan_share')?.catch(() => {})
    const pictures = await askPictures(item, item.userId, { signal: whileAwaited() })
    if (pictures === undefined) return
    openPage('tab-kanxinkuan_share', 'refreshNowX', {
      sp_pic_720_arr: pictures,
      sp_pic_240_all_arr: picturesOf(item)
        .map(({ small }) => small)
        .join('||'),
      sp_desc: item.sp_desc,
      sp_price: item.sp_price,
      sp_user_id: String(item.userId),
      sp_id: String(item.sp_id),
    })
  }

  async function copyAndSave(item: SpRecord) {
    // Before the request: phones that let only a tap copy would refuse it after the answer.
    const isCopied = Boolean(item.sp_desc) && (await copyText(item.sp_desc))
    const pictures = await askPictures(item, '-1')
    if (pictures === undefined) return
    if (!pictures.replaceAll('|', '')) return toast(`${isCopied ? '文字内容已复制到剪贴板，' : ''}没有图片可以保存`)
    const copied = item.sp_price ? '文字内容已复制到剪贴板，正在准备图片' : '介绍已复制到剪贴板'
    // Not awaited: whoever has tapped its dialog away can go on with the item.
    void saveToGallery(pictures.split('||'), {
      title: isCopied ? copied : '正在准备图片',
      failed: '加载失败',
      signal: screen.signal,
    })
  }

  return { askPictures, forward, copyAndSave, openArticle }
}
