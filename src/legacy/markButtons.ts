import type { CardButton } from '@/feed/cardButtons'
import type { SpRecord } from '@/server/records'

export type Mark = 'isMyLikeIt' | 'isMyZanIt'

export const isMarked = (item: SpRecord, mark: Mark) => Number(item[mark] ?? 0) !== 0

/** Both buttons show how many have the item among their favourites. */
const withCount = (label: string, { sp_fav_times }: SpRecord) => `${label}${Number(sp_fav_times) || ''}`

export function favouriteButton(item: SpRecord, label = '收藏'): CardButton {
  const selected = isMarked(item, 'isMyLikeIt')
  const glyph = selected ? 'icon-star2' : 'icon-shoucang7'
  return { label: withCount(label, item), glyph, act: 'favourite', selected }
}

export function likeButton(item: SpRecord): CardButton {
  const selected = isMarked(item, 'isMyZanIt')
  return { label: withCount('赞', item), glyph: selected ? 'icon-liked' : 'icon-like', act: 'like', selected }
}
