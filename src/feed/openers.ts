import { openPage, tellPage } from '@/openPage'
import { store } from '@/platform/store'
import { picturesOf } from '@/server/items'
import type { Id, SpRecord } from '@/server/records'

export const openOrderForm = (item: SpRecord) =>
  openPage('order_sp', 'showButton', {
    sp_id: String(item.sp_id),
    s: item.s,
    userid: String(item.userId),
    sp_gui_ges_in: item.sp_gui_ges,
    sp_desc: item.sp_desc,
    sp_price: item.sp_price,
    sp_pic_720_arr: picturesOf(item)
      .map(({ large }) => `${large}||`)
      .join(''),
    sp_bian_hao: item.sp_bianhao ?? '',
  })

/** Opens the dialog over the launch screen with that id, or over the first one. */
export function writeToOwner(item: SpRecord, launch?: string) {
  const message = {
    imgIn: picturesOf(item)[0]?.large ?? '',
    spId: String(item.sp_id),
    spSenderUserId: String(item.userId),
    spDesc: item.sp_desc,
    spPrice: item.sp_price,
  }
  tellPage('index1', 'openDialog_sendMsg', message, launch)
}

/**
 * Older screens take from the phone's store what was opened last: the item, and the number of the tapped picture, from 1. A
 * tap beside the pictures is 0.
 */
export function storeViewed(spId: Id, spPicN: Id) {
  store.set('view_dt', 'refreshNow')
  store.set('view_spId', spId)
  store.set('view_spPicN', spPicN)
}

/** Shows an item's pictures full screen, beginning with the one at `index`. `order`: that of the list they stand in. */
export function viewPictures(item: SpRecord, index: number, order: string) {
  const pictures = picturesOf(item)
  const spId = String(item.sp_id)
  const spPicN = String(index + 1)
  storeViewed(spId, spPicN)

  const numbered = (addresses: string[]) =>
    Object.fromEntries(addresses.map((address, at) => [`spImg_${at + 1}`, address]))
  openPage('spDetailViewBigImg_preview', 'refreshNowX', {
    spId,
    spPicN,
    dwx: order,
    all_small_pic_json: numbered(pictures.map(({ shown }) => shown)),
    all_big_pic_json: numbered(pictures.map(({ stored }) => stored)),
    all_big_pic_json_smaller600: numbered(pictures.map(({ large }) => large)),
  })
}
