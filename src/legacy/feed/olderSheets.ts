/*
 * Builds the rows of both sheets from a few shared offers. Some offers carry their own function,
 * which copies the description and may then save the pictures; others only name an action for
 * whoever shows the sheet. The first sheet copies the price along with the text, the second one
 * the text alone.
 */
import { COPY, EDIT, EXPORT, type MoreRow, ORDER } from '@/feed/moreSheet'
import { saveToGallery } from '@/pictures/savePictures'
import { copyText } from '@/platform/clipboard'
import { toast } from '@/platform/dialogs'
import { picturesOf } from '@/server/items'
import type { SpRecord } from '@/server/records'

/** Two sheets that the cards once had, by the commands that still open them. They save pictures without a watermark. */
export function olderSheets(signal: AbortSignal) {
  // An empty text isn't copied, and the toast comes only once copying has worked.
  async function copy(text: string, told: string) {
    if (text && (await copyText(text))) toast(told)
  }
  const copyPlain = ({ sp_desc }: SpRecord) => copy(sp_desc, '介绍已复制到剪贴板')
  // With a price of 25 the text begins with "【 ￥25】"; without one it is the description alone.
  const copyWithPrice = (item: SpRecord) =>
    item.sp_price ? copy(`【 ￥${item.sp_price}】${item.sp_desc}`, '价格、介绍已复制到剪贴板') : copyPlain(item)
  const andSave = (copy: (item: SpRecord) => Promise<void>) => ({
    title: COPY.title,
    async act(item: SpRecord) {
      // The pictures wait for the copying but don't depend on it: an item without a description
      // still has them saved.
      await copy(item)
      const pictures = picturesOf(item).map(({ large }) => large)
      if (pictures.length) await saveToGallery(pictures, { title: '正在准备图片', signal })
    },
  })

  const text = { title: '复制文字描述', act: copyWithPrice }
  const all = andSave(copyWithPrice)
  const plain = andSave(copyPlain)
  const remove = { title: '删除图文', act: 'remove' } as const
  const toMyShop = (title: string) => ({ title, act: 'copyToMyShop' }) as const

  // Rows for own items come first, since the later ones don't ask who owns the item. The last row
  // takes the kinds other than '1' and '2'.
  return {
    openMore_bak: [
      { when: { isOwn: true, kind: '2' }, offers: [text, all, EDIT, remove] },
      { when: { isOwn: true }, offers: [text, all, EXPORT, EDIT, remove] },
      { when: { kind: '1' }, offers: [text, all, EXPORT, ORDER] },
      { when: { kind: '2' }, offers: [text, all] },
      { when: {}, offers: [text, all, EXPORT] },
    ],
    openMore1233333333333333: [
      { when: { isOwn: true, kind: '2' }, offers: [toMyShop('复制到我的店铺2'), plain, EDIT, remove] },
      { when: { isOwn: true }, offers: [toMyShop('复制到我的店铺1'), plain, EXPORT, EDIT, remove] },
      { when: { kind: '1' }, offers: [ORDER, toMyShop('复制到我的墨维'), plain, EXPORT] },
      { when: { kind: '2' }, offers: [toMyShop('复制到我的店铺3'), plain] },
      { when: {}, offers: [toMyShop('复制到我的店铺4'), plain, EXPORT] },
    ],
  } satisfies Record<string, MoreRow[]>
}
