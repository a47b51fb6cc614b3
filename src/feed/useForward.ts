import { md5 } from 'js-md5'
import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { copyText } from '@/platform/clipboard'
import { systemName } from '@/platform/device'
import { waiting } from '@/platform/dialogs'
import { files } from '@/platform/files'
import { openAlbum } from '@/platform/gallery'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { download } from '@/platform/transfer'
import { type Id, kindOf, picturesOf, type SpRecord } from './records'

/** Sends an item on: to the forward screen, or its text to the clipboard and its pictures to the gallery. */
export function useForward() {
  const screen = useScreen()
  const { ask } = useServer()
  let latest = new AbortController()

  /** Gives the addresses of the pictures with the publisher's watermark, joined by "||". */
  async function askPictures({ sp_id, s, ss }: SpRecord, sp_user_id: Id, signal = screen.signal) {
    const reply = await ask<{ sp_pic_720_arr?: string }>(
      a_js.get_GatGet_sp_shuiyin_url(),
      {
        dt: 'get_sp_shuiyin_pic',
        userId: store.get('userId'),
        spId: sp_id,
        sp_user_id,
        s,
        ss,
        addZfLog: 'no',
        fromDevice: systemName(),
        dtVer: a_js.get_G_CURRENT_VERSION_NAME(),
      },
      { ok: '0000', refused: false, signal },
    )
    return reply && (reply.sp_pic_720_arr ?? '')
  }

  const openArticle = (item: SpRecord) => a_js.preview_tuiwen(item.sp_id, screen)

  /** The item that was tapped last is the one that the forward screen opens with. */
  async function forward(item: SpRecord) {
    latest.abort()
    if (kindOf(item) === '4') return openArticle(item)
    latest = new AbortController()
    const pictures = await askPictures(item, item.userId, AbortSignal.any([latest.signal, screen.signal]))
    if (pictures === undefined) return
    a_js.openScreen({
      id: 'tab-kanxinkuan_share',
      page: 'tab-kanxinkuan_share',
      animation: 'pop-in',
      duration: 300,
      tellExisting: true,
      command: {
        dt: 'refreshNowX',
        sp_pic_720_arr: pictures,
        sp_pic_240_all_arr: escape(picturesOf(item).map(({ small }) => small).join('||')),
        sp_desc: escape(item.sp_desc),
        sp_price: escape(item.sp_price ?? ''),
        sp_user_id: String(item.userId),
        sp_id: String(item.sp_id),
      },
    })
  }

  async function copyAndSave(item: SpRecord) {
    const pictures = await askPictures(item, '-1')
    if (pictures === undefined) return
    const isCopied = await copyText(item.sp_desc)
    const titles = item.sp_price ? ['文字内容已复制到剪贴板', '正在准备图片'] : ['介绍已复制到剪贴板']
    const wait = waiting((isCopied ? titles : titles.slice(1)).join('，'), screen.signal)
    await savePictures(pictures.split('||'), wait.title)
    screen.after(1500, wait.close)
  }

  async function savePictures(addresses: string[], tell: (title: string) => void) {
    const album = openAlbum()
    for (const [index, address] of addresses.entries()) {
      if (!address) continue
      const path = `_downloads/image/${md5(address)}${Date.now()}.jpg`
      const picture = await download(address, path, { signal: screen.signal }).catch(() => undefined)
      if (screen.isClosed) return
      tell(`图片 ${index + 1} ${picture && album.add(picture) ? '已保存至相册' : '加载失败'}`)
      void files.remove(path)
    }
    await album.close()
  }

  return { forward, copyAndSave, openArticle }
}
