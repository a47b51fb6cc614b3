import * as a_js from '@/frame/a_js'
import type { ServerReply } from '@/frame/ask'
import { store } from '@/platform/store'

/** Comes as number or text. */
export type Id = string | number

const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const
type Slot = (typeof SLOTS)[number]

/** "1" product, "2" dynamic post, "4" article. */
export type ItemKind = '1' | '2' | '4'

/** How the kinds are called in what editors are told. */
export const KIND_WORDS: Record<ItemKind, 'sp' | 'wa' | 'tw'> = { '1': 'sp', '2': 'wa', '4': 'tw' }

/** One published item, as lists bring it. */
export interface SpRecord extends Partial<Record<`sp_detail_pic${Slot}` | `sp_detail_pic${Slot}_720`, string>> {
  sp_id: Id
  doc_type: ItemKind | 1 | 2 | 4
  /** Its publisher. */
  userId: Id
  userNickName: string
  user_tx: string
  /** Of a product; an article's title. */
  sp_name: string
  sp_desc: string
  sp_price: string
  sp_bianhao?: string | null
  /** The specification rows, as JSON text. */
  sp_gui_ges: string
  /** The publisher's private note. */
  sp_owner_memo?: string
  spImgCount: Id
  sp_add_date: string
  sp_add_date_ymd: string
  /** 0: not among the viewer's favourites. */
  isMyLikeIt: Id
  /** Two opaque tokens, which requests for the pictures send back. */
  s: string
  ss: string
  tw_url?: string
  /** The forward record that put the item into the list of forwards. */
  zf_id?: Id
}

/** A detail reply travels whole from screen to screen. */
export interface SpDetailReply extends ServerReply {
  sp0: SpRecord & Record<string, unknown>
}

export const kindOf = (item: SpRecord) => String(item.doc_type) as ItemKind

export const isOwn = (item: SpRecord) => String(item.userId) === store.get('userId')

export interface Picture {
  slot: Slot
  small: string
  /** 720 pixels wide. What stands before its query is the stored picture itself. */
  large: string
  /** What cards show: the small one, or the large one where it is the only one. */
  shown: string
}

/** The filled slots, in their order. */
export const picturesOf = (item: SpRecord): Picture[] =>
  SLOTS.flatMap((slot) => {
    const small = item[`sp_detail_pic${slot}`]
    const large = item[`sp_detail_pic${slot}_720`] || small
    return small && large ? [{ slot, small, large, shown: Number(item.spImgCount) === 1 ? large : small }] : []
  })

export const avatarOf = (address?: string | null) => address || `${a_js.get_G_txurl()}/img/default_tx.png`

/** The order form, the forward screen and messages take an item's texts in this form. */
export const escaped = (text?: string | null) => escape(text ?? '')
