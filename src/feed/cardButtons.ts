/*
 * Derives an item's card buttons from the item alone: four in a fixed order, the second chosen by
 * whether it is a favourite and the third by whether it is the user's own. A button carries its
 * act as a plain name, so whoever handles the tap decides what happens.
 */
import { isFavourite, isOwn } from '@/server/items'
import type { SpRecord } from '@/server/records'
import type { GlyphName } from '@/ui/glyphs'

/** What a tap on a card can ask for. */
export type CardAct =
  | 'forward'
  | 'favourite'
  | 'like'
  | 'remove'
  | 'copyToMyShop'
  | 'more'
  | 'order'
  | 'openOwner'
  | 'openArticle'
  | 'viewPictures'
  | 'export'

export interface CardButton {
  label: string
  glyph: GlyphName
  act: CardAct
  /** Of a button that switches something on and off. */
  selected?: boolean
  /** Begins the button's id; the item's follows. */
  id?: string
}

/**
 * These objects are shared by the cards, so a change to one would show on others. The favourite
 * button has two entries with the same act, which differ in glyph and selected.
 */
const buttons = {
  zhuan_fa: { label: '转发', glyph: 'icon-pengyouquan_20161212_1', act: 'forward', id: 'shareto_pyq_' },
  shou_cang: { label: '收藏', glyph: 'icon-like', act: 'favourite', selected: false },
  shou_cang_selected: { label: '收藏', glyph: 'icon-liked', act: 'favourite', selected: true },
  shan_chu: { label: '删除', glyph: 'icon-shanchu', act: 'remove' },
  jia_ru_dian_pu: { label: '上架', glyph: 'icon-shangchuan_20161212', act: 'copyToMyShop' },
  more: { label: '更多', glyph: 'icon-gengduo_0913_2', act: 'more', id: 'openMore_' },
} satisfies Record<string, CardButton>

export const buttonsOf = (item: SpRecord): CardButton[] => [
  buttons.zhuan_fa,
  isFavourite(item) ? buttons.shou_cang_selected : buttons.shou_cang,
  isOwn(item) ? buttons.shan_chu : buttons.jia_ru_dian_pu,
  buttons.more,
]
