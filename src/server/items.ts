import { store } from '@/platform/store'
import { type ItemKind, type Slot, SLOTS, type SpRecord } from './records'

/** How the kinds are called in what editors are told. */
export const KIND_WORDS: Record<ItemKind, 'sp' | 'wa' | 'tw'> = { '1': 'sp', '2': 'wa', '4': 'tw' }

export const kindOf = (item: Pick<SpRecord, 'doc_type'>) => String(item.doc_type) as ItemKind

export const isOwn = (item: Pick<SpRecord, 'userId'>) => String(item.userId) === store.get('userId')

export interface Picture {
  slot: Slot
  small: string
  /** 720 pixels wide. */
  large: string
  /** The picture itself, in its full size. */
  stored: string
  /** What cards show: the small one, or the large one where it is the only one. */
  shown: string
}

/** The filled slots, in their order. */
export const picturesOf = (item: SpRecord): Picture[] =>
  SLOTS.flatMap((slot) => {
    const small = item[`sp_detail_pic${slot}`]
    const large = item[`sp_detail_pic${slot}_720`] || small
    if (!small || !large) return []
    return [{ slot, small, large, stored: large.split('?')[0]!, shown: Number(item.spImgCount) === 1 ? large : small }]
  })
