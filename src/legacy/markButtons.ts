/*
 * Builds a card's buttons for an item's two marks; both go through one builder, which reads the
 * record afresh at each call.
 */
import type { CardButton } from '@/feed/cardButtons'
import type { SpRecord } from '@/server/records'

export type Mark = 'isMyLikeIt' | 'isMyZanIt'

/**
 * A missing flag, 0 and '0' count as unmarked; text that is no number becomes NaN and counts as
 * marked.
 */
export const isMarked = (item: SpRecord, mark: Mark) => Number(item[mark] ?? 0) !== 0

type Glyphs = readonly [plain: CardButton['glyph'], marked: CardButton['glyph']]
const STAR: Glyphs = ['icon-shoucang7', 'icon-star2']
export const HEART: Glyphs = ['icon-like', 'icon-liked']

/** Both buttons show how many have the item among their favourites. */
function markButton(item: SpRecord, mark: Mark, act: CardButton['act'], label: string, [plain, marked]: Glyphs) {
  const selected = isMarked(item, mark)
  // Zero or a missing count becomes '', which leaves the label without a number.
  const count = Number(item.sp_fav_times) || ''
  return { label: `${label}${count}`, glyph: selected ? marked : plain, act, selected }
}

export const favouriteButton = (item: SpRecord, label = '收藏', glyphs = STAR): CardButton =>
  markButton(item, 'isMyLikeIt', 'favourite', label, glyphs)

export const likeButton = (item: SpRecord): CardButton => markButton(item, 'isMyZanIt', 'like', '赞', HEART)
