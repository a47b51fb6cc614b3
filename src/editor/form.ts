import { modelsOf, namesIn } from '@/attributes/combinations'
import type { GridPicture } from '@/pictures/PictureGrid.vue'
import { kindOf } from '@/server/items'
import { type GuiGeSet, type ItemKind, listOf, SLOTS, type SpDetailRecord, type SpDetailReply } from '@/server/records'

/** A picture that the item has on the server, or one that will be sent there. One with both has arrived already. */
export interface ItemPicture extends GridPicture {
  /** The size text that the server keeps with its own. */
  size?: string
  /** The name under which the server was to store it, from the moment that it was sent. */
  storedAs?: string
}

/** One combination of specifications, with its own price and stock. */
export interface SpecRow {
  key: number
  /** What people read. */
  model: string
  combination?: GuiGeSet
  price: string
  stock: string
}

export interface Paragraph {
  key: number
  /** Shown before it; the others keep theirs when one goes. */
  number: number
  text: string
  picture?: ItemPicture
}

/** The service's tags of one family, as lists that end with a comma. */
interface SystemTags {
  titles: string
  ids: string
  /** The ids that the item came with. */
  idsBefore: string
}

export type TagFamily = 'sp_xiaoshou' | 'sp_fengge' | 'wa_wanan'

/** An item while it is being written. */
export interface ItemForm {
  kind: ItemKind
  name: string
  description: string
  memo: string
  number: string
  price: string
  stock: string
  rows: SpecRow[]
  /** What rows were before they went, the last at the end: one that is chosen again has its price and stock back. */
  rowsBefore: SpecRow[]
  /** The value of a second-level category, "0" for none. */
  category: string
  ownCategories: string[]
  /** Sales-tag codes joined by "|". No editor shows them. */
  tags: string
  systemTags: Record<TagFamily, SystemTags>
  pictures: ItemPicture[]
  paragraphs: Paragraph[]
}

let made = 0
export const newKey = () => ++made

const NO_TAGS = (): SystemTags => ({ titles: '', ids: '', idsBefore: '' })

export const newParagraph = (number: number, text = '', picture?: ItemPicture): Paragraph => ({
  key: newKey(),
  number,
  text,
  picture,
})

export const emptyForm = (kind: ItemKind): ItemForm => ({
  kind,
  name: '',
  description: '',
  memo: '',
  number: String(Math.floor(Date.now() / 1000)),
  price: '',
  stock: '',
  rows: [],
  rowsBefore: [],
  category: '0',
  ownCategories: [],
  tags: '',
  systemTags: { sp_xiaoshou: NO_TAGS(), sp_fengge: NO_TAGS(), wa_wanan: NO_TAGS() },
  pictures: [],
  paragraphs: kind === '4' ? [newParagraph(1)] : [],
})

const text = (value: unknown) => (value == null || value === 'null' ? '' : String(value))

/** The form of an item that exists already. */
export function formOf({ sp0: item }: SpDetailReply): ItemForm {
  const kind = kindOf(item)
  const rows = rowsOf(item)
  const places = picturesOf(item)
  return {
    kind,
    name: text(item.sp_name),
    description: text(item.sp_desc),
    memo: text(item.sp_owner_memo),
    number: text(item.sp_bianhao),
    price: kind === '1' ? text(item.sp_price) : '',
    stock: rows[0]?.stock ?? text(item.sp_kucun),
    rows,
    rowsBefore: [],
    category: text(item.sp_leibie) || '0',
    ownCategories: text(item.sp_fenlei_DB).split('|').filter(Boolean),
    tags: text(item.sp_tags),
    systemTags: {
      sp_xiaoshou: tagsOf(item.sp_sys_xiaoshou_tags, item.sp_sys_xiaoshou_tags_id),
      sp_fengge: tagsOf(item.sp_sys_fengge_tags, item.sp_sys_fengge_tags_id),
      wa_wanan: tagsOf(item.sp_sys_wenan_tags, item.sp_sys_wenan_tags_id),
    },
    pictures: kind === '4' ? [] : places.flatMap((picture) => picture ?? []),
    paragraphs: kind === '4' ? paragraphsOf(item, places) : [],
  }
}

const tagsOf = (titles: unknown, ids: unknown): SystemTags => ({
  titles: text(titles),
  ids: text(ids),
  idsBefore: text(ids),
})

/** What the server has in each of the item's places. */
export function picturesOf(item: SpDetailRecord): (ItemPicture | undefined)[] {
  const width = kindOf(item) === '4' ? '_720' : ''
  return SLOTS.map((slot) => {
    const address = item[`sp_detail_pic${slot}${width}`]
    return address ? { key: newKey(), address, size: text(item[`sp_pic_wh_${slot}`]) } : undefined
  })
}

const paragraphsOf = (item: SpDetailRecord, places: (ItemPicture | undefined)[]) =>
  SLOTS.flatMap((slot) => {
    const picture = places[slot - 1]
    const words = text(item[`sp_desc_${slot}`])
    return picture || words ? [newParagraph(slot, words, picture)] : []
  })

/** Models that are names alone have the item's own price and stock. */
const rowsOf = ({ sp_gui_ges, sp_price: price, sp_kucun: stock }: SpDetailRecord) =>
  modelsOf(sp_gui_ges).map(({ sp_xinghao_new_json, sp_xinghao, sp_price, sp_kucun }): SpecRow => {
    const gg_list = listOf(sp_xinghao_new_json?.gg_list)
    const combination = gg_list.length ? { ...sp_xinghao_new_json!, gg_list } : undefined
    return {
      key: newKey(),
      // Some rows are older than the combinations: their words are all there is.
      model: combination ? namesIn(combination) : text(sp_xinghao),
      combination,
      price: text(sp_price ?? price),
      stock: text(sp_kucun ?? stock),
    }
  })
