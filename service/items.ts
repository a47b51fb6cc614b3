/*
 * Turns stored items into the replies that lists and detail screens show, and checks who owns an
 * item or was shown it. itemPage reads one page of rows and passes each one that isn't deleted to
 * itemRecord; itemDetail takes that same record and adds what it needs on top. Pictures,
 * paragraphs, categories and specs lie in tables of their own, so a single record costs several
 * queries. The tokens that itemRecord puts into a record are the ones viewerOf later makes again
 * and compares.
 */
import { createHmac, timingSafeEqual } from 'node:crypto'
import { avatarOf, fileAddress, large, linkTo, thumbnail } from './addresses'
import { type Call, list, PAGE_SIZE, read, refuse, type Reply } from './commands'
import type { Row, Value } from './database'
import { isFollowing } from './follows'
import type { Service } from './service'
import { displayTime } from './time'

/**
 * forward_id is worked out by the query: findItem selects null for it, itemPage whatever
 * expression its caller gives. Columns used below but not listed here, such as memo or tags, rest
 * on Row.
 */
export interface Item extends Row {
  id: number
  deleted: number
  user_id: number
  kind: string
  name: string
  description: string
  price: string
  created_at: number
  /** In the list of forwards: the record that put the item there. */
  forward_id: number | null
}

/**
 * Records walk this whole list, so the reply has its fields for each slot, filled or not.
 */
export const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9]

/** The item, unless it has been deleted or never was. */
export const findItem = (call: Call, id: number) =>
  call.store.get<Item>('select *, null as forward_id from items where id = ? and deleted = 0', id) ??
  refuse('没有找到这个内容，可能已经被删除')

/**
 * A missing item is refused by findItem first, so the owner is compared only on a row that exists.
 */
export function findOwnItem(call: Call, id: number) {
  const item = findItem(call, id)
  return item.user_id === call.user().id ? item : refuse('这不是您发布的内容')
}

/** The filled slots: slot and file. */
export const picturesOf = ({ store }: Service, item: number) =>
  store.all<{ slot: number; file: string; size: string }>(
    'select slot, file, size from item_pictures where item_id = ? order by slot',
    item,
  )

/** An article's texts, by the slot whose picture they stand with. */
export const paragraphsOf = ({ store }: Service, item: number) =>
  new Map(
    store
      .all<{ slot: number; text: string }>('select slot, text from item_paragraphs where item_id = ?', item)
      .map(({ slot, text }) => [slot, text]),
  )

/**
 * A placeholder can't stand for a table's name, so it goes into the SQL text; the type admits just
 * these two.
 */
export const has = (call: Call, table: 'favourites' | 'likes', viewer: number, item: number) =>
  call.store.get(`select 1 as yes from ${table} where user_id = ? and item_id = ?`, viewer, item) ? 1 : 0

/** An item as lists show it. */
function itemRecord(call: Call, item: Item, viewer: number): Reply {
  const { store, service } = call
  // An item's owner has to exist, as the nickname and avatar are read without a check.
  const owner = service.findUser('id', item.user_id)!
  const pictures = new Map(picturesOf(service, item.id).map(({ slot, file }) => [slot, file]))
  // A forward that the list brought along wins. Otherwise the viewer's latest one counts, by
  // highest id; with none, zf_id is left out of the record.
  const forward =
    item.forward_id ??
    store.get<{ id: number }>(
      'select id from forwards where user_id = ? and item_id = ? order by id desc',
      viewer,
      item.id,
    )?.id
  const added = displayTime(item.created_at)
  return {
    sp_id: item.id,
    doc_type: item.kind,
    userId: item.user_id,
    userNickName: owner.nickname,
    user_tx: avatarOf(call, owner.avatar),
    sp_name: item.name,
    sp_desc: item.description,
    ...(viewer === item.user_id && call.text('dwm') === 'memo' ? { sp_owner_memo: item.memo } : {}),
    sp_price: item.price,
    sp_bianhao: item.number,
    sp_gui_ges: JSON.stringify(specsOf(service, item.id)),
    sp_tags: item.tags,
    spImgCount: pictures.size,
    ...Object.fromEntries(
      SLOTS.flatMap((slot) => {
        // With a file in slot 2 alone, sp_detail_pic2 gets its thumbnail and sp_detail_pic2_720
        // the large picture, while the fields of slot 1 are there as ''.
        const file = pictures.get(slot)
        return [
          [`sp_detail_pic${slot}`, file ? thumbnail(call, file) : ''],
          [`sp_detail_pic${slot}_720`, file ? large(call, file) : ''],
          ...(call.text('dt') === 'getXinKuan' ? [[`sp_detail_pic${slot}_long`, file ? large(call, file) : '']] : []),
        ]
      }),
    ),
    sp_add_date: added,
    sp_add_date_ymd: added.slice(0, 10),
    isMyLikeIt: has(call, 'favourites', viewer, item.id),
    isMyZanIt: has(call, 'likes', viewer, item.id),
    isMyGuanZhu: isFollowing(service, viewer, item.user_id) ? 1 : 0,
    sp_fav_times: store.count('favourites where item_id = ?', item.id),
    ...itemTokens(service, item.id, viewer),
    tw_url: item.kind === '4' ? linkTo(call, `article.php?id=${item.id}`) : '',
    ...(forward ? { zf_id: forward } : {}),
  }
}

/**
 * A page of items. `from`: where they come from, in order; `forward`: what holds the viewer's forward of each. The place
 * of one that has been deleted is counted, and empty.
 */
export function itemPage(call: Call, from: string, values: Value[], forward = 'null') {
  // `from` and `forward` become SQL text, so they have to be written in code; what a request
  // brings belongs in `values`. Placeholders are filled in the order of the text: those in
  // `forward`, those in `from`, then limit and offset. Pages count from 0, so page 2 skips two
  // full pages.
  const found = call.store.all<Item>(
    `select items.*, ${forward} as forward_id from ${from} limit ? offset ?`,
    ...values,
    PAGE_SIZE,
    call.page() * PAGE_SIZE,
  )
  const viewer = call.viewer()
  const records = found.map((item) => (item.deleted ? undefined : itemRecord(call, item, viewer)))
  // Deleted items still count in records.length, so a page of nothing else remains a list; only a
  // page without rows gives {}.
  return read(records.length ? list('sp', records) : {})
}

/** The item that the field names, as a list of one. One that has been deleted has no number any more. */
export function oneItem(field: string) {
  return (call: Call) => {
    const reply = itemPage(call, 'items where id = ? and deleted = 0', [call.number(field)])
    // Without a row the page has no c, and a single record with number 0 tells the client that the
    // item is gone.
    return reply.c ? reply : read(list('sp', [{ sp_id: 0 }]))
  }
}

/** An item with all that its editors and its own screen need. */
export function itemDetail(call: Call, item: Item, viewer: number): Reply {
  const { store, service } = call
  // itemRecord reads the same pictures but keeps only their files; the sizes are needed here, too.
  const pictures = new Map(picturesOf(service, item.id).map((picture) => [picture.slot, picture]))
  const paragraphs = paragraphsOf(service, item.id)
  // Sent as one text: categories 3 and 7 become "3|7", and none becomes "".
  const categories = store.all<{ category_id: number }>(
    'select category_id from item_categories where item_id = ?',
    item.id,
  )
  const owner = service.findUser('id', item.user_id)!
  return {
    ...itemRecord(call, item, viewer),
    sp_doc_type: item.kind,
    sp_kucun: item.stock,
    sp_leibie: item.category,
    sp_fenlei_DB: categories.map(({ category_id }) => category_id).join('|'),
    sp_sys_xiaoshou_tags: item.sales_titles,
    sp_sys_xiaoshou_tags_id: item.sales_ids,
    sp_sys_fengge_tags: item.style_titles,
    sp_sys_fengge_tags_id: item.style_ids,
    sp_sys_wenan_tags: item.post_titles,
    sp_sys_wenan_tags_id: item.post_ids,
    sp_add_date_only_date: displayTime(item.created_at).slice(0, 10),
    user_weixin_qrpic: owner.promotion_qr ? fileAddress(call, owner.promotion_qr) : '',
    ...Object.fromEntries(
      SLOTS.flatMap((slot) => {
        // Text and picture are looked up separately, so a paragraph shows even where its slot has
        // no picture.
        const picture = pictures.get(slot)
        return [
          [`sp_desc_${slot}`, paragraphs.get(slot) ?? ''],
          [`sp_detail_pic${slot}_ori`, picture ? fileAddress(call, picture.file) : ''],
          [`sp_pic_wh_${slot}`, picture?.size ?? ''],
        ]
      }),
    ),
  }
}

function specsOf({ store }: Service, item: number) {
  const rows = store.all<{ combination: string; model: string; price: string; stock: string }>(
    'select * from item_specs where item_id = ? order by row',
    item,
  )
  // The combination is stored as JSON text and itemRecord encodes the whole result, so without
  // parsing it here it would be encoded twice.
  return {
    all_guige_c: rows.length,
    all_guige_list: rows.map(({ combination, model, price, stock }) => ({
      sp_xinghao_new_json: JSON.parse(combination),
      sp_xinghao: model,
      sp_price: price,
      sp_kucun: stock,
    })),
  }
}

/** Two texts that prove who was shown which item. */
function itemTokens(service: Service, item: number, viewer: number) {
  // The word keeps the two signatures apart for the same item and viewer. For item 12 and viewer
  // 3, "s 12 3" is signed, and s becomes "12-3-" with 32 hex digits behind it.
  const sign = (word: string) =>
    createHmac('sha256', service.secret('items')).update(`${word} ${item} ${viewer}`).digest('hex').slice(0, 32)
  return { s: `${item}-${viewer}-${sign('s')}`, ss: sign('ss') }
}

/** Whom an item's token was made for; the item's number and the rest of the token have to fit. */
export function viewerOf(service: Service, item: number, s: string, ss?: string): number | undefined {
  // At this point the viewer is only a claim. Both tokens are made again for it and for the item
  // asked about, so one made for another item doesn't match.
  const viewer = Number(s.split('-')[1])
  const own = itemTokens(service, item, viewer)
  return isSame(s, own.s) && (ss === undefined || isSame(ss, own.ss)) ? viewer : undefined
}

function isSame(a: string, b: string) {
  const [first, second] = [Buffer.from(a), Buffer.from(b)]
  // timingSafeEqual throws on buffers of different length, so the lengths are compared first.
  return first.length === second.length && timingSafeEqual(first, second)
}
