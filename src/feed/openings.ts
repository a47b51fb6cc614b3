/*
 * Opens other screens for a merchant or an item by handing them a command whose dt names what to
 * do. Ids are turned into text, and the order form and the message dialog get the item's texts
 * through escaped. The picture viewer gets its item and position twice, in the phone's store and
 * in the command.
 */
import { openScreen } from '@/frame/a_js'
import { screens } from '@/platform/screens'
import { store } from '@/platform/store'
import { escaped, type Id, picturesOf, type SpRecord } from './records'

/** Shows a merchant's shop. */
export const openShop = (userId: Id) =>
  openScreen({
    id: 'tab-kanxinkuan__showsj',
    page: 'tab-kanxinkuan',
    animation: 'pop-in',
    duration: 200,
    tellExisting: true,
    command: { dt: 'showSj__single', userId: String(userId) },
  })

/**
 * Each large address is followed by "||", the last one too: pictures a and b are joined to
 * "a||b||" before escaping, and no pictures give an empty text.
 */
export function openOrderForm(item: SpRecord) {
  openScreen({
    id: 'order_sp',
    page: 'order_sp',
    animation: 'pop-in',
    duration: 300,
    tellExisting: true,
    command: {
      dt: 'showButton',
      sp_id: String(item.sp_id),
      s: item.s,
      userid: String(item.userId),
      sp_gui_ges_in: escaped(item.sp_gui_ges),
      sp_desc: escaped(item.sp_desc),
      sp_price: escaped(item.sp_price),
      sp_pic_720_arr: escaped(
        picturesOf(item)
          .map(({ large }) => `${large}||`)
          .join(''),
      ),
      sp_bian_hao: item.sp_bianhao ?? '',
    },
  })
}

export function writeToOwner(item: SpRecord) {
  // Without a launch screen nothing is sent, and the caller isn't told.
  screens.launch?.fire({
    dt: 'openDialog_sendMsg',
    imgIn: picturesOf(item)[0]?.large ?? '',
    spId: String(item.sp_id),
    spSenderUserId: String(item.userId),
    spDesc: escaped(item.sp_desc),
    spPrice: escaped(item.sp_price),
  })
}

/** Shows an item's pictures full screen, beginning with the one at `index`. `order`: that of the list they stand in. */
export function viewPictures(item: SpRecord, index: number, order: string) {
  const pictures = picturesOf(item)
  const spId = String(item.sp_id)
  // Counts from 1 to match the keys below: index 0 is "1", the picture under spImg_1.
  const spPicN = String(index + 1)
  store.set('view_dt', 'refreshNow')
  store.set('view_spId', spId)
  store.set('view_spPicN', spPicN)

  // Keys follow the position among the filled slots, not the slot number: with slots 1 and 3
  // filled they are spImg_1 and spImg_2. All three maps come from the same list, so a key means
  // the same picture in each.
  const numbered = (addresses: string[]) =>
    Object.fromEntries(addresses.map((address, at) => [`spImg_${at + 1}`, address]))
  openScreen({
    id: 'spDetailViewBigImg_preview',
    page: 'spDetailViewBigImg_preview',
    style: { background: 'transparent' },
    animation: 'zoom-fade-out',
    duration: 100,
    tellExisting: true,
    command: {
      dt: 'refreshNowX',
      spId,
      spPicN,
      dwx: order,
      all_small_pic_json: numbered(pictures.map(({ shown }) => shown)),
      all_big_pic_json: numbered(pictures.map(({ large }) => large.split('?')[0]!)),
      all_big_pic_json_smaller600: numbered(pictures.map(({ large }) => large)),
    },
  })
}
