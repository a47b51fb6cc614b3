/*
 * Maps glyph names to Lucide icon components in one constant table, from which the type of
 * permitted names is derived. Several names may share an icon: `icon-like` and `icon-liked` both
 * use Heart, and only the `filled` flag tells them apart.
 */
import {
  Camera, ChevronLeft, CircleEllipsis, CloudUpload, Copy, Ellipsis, Eye, EyeClosed, Heart, Plus, Share2, Star, Store,
  Trash2, Type, UserPlus,
} from 'lucide-vue-next'

/** The product's glyph names, and the icons that they are drawn with. `filled`: the same icon as a solid shape. */
export const glyphs = {
  'icon-back1': { icon: ChevronLeft },
  'icon-biyan2': { icon: EyeClosed },
  'icon-dianpu_20170718': { icon: Store },
  'icon-font': { icon: Type },
  'icon-fuzhi': { icon: Copy },
  'icon-gengduo_0913_2': { icon: CircleEllipsis },
  'icon-guanzhu1': { icon: UserPlus },
  'icon-jia-copy': { icon: Plus },
  'icon-like': { icon: Heart },
  'icon-liked': { icon: Heart, filled: true },
  'icon-more': { icon: Ellipsis },
  'icon-pengyouquan2': { icon: Share2 },
  'icon-pengyouquan_20161212_1': { icon: Share2 },
  'icon-shanchu': { icon: Trash2 },
  'icon-shangchuan_20161212': { icon: CloudUpload },
  'icon-shareto': { icon: Share2 },
  'icon-shoucang7': { icon: Star },
  'icon-star2': { icon: Star, filled: true },
  'icon-trash2': { icon: Trash2 },
  'icon-xiangji12345': { icon: Camera },
  'icon-zhengyan2': { icon: Eye },
  'icon-zhuanfa': { icon: Share2 },
} as const

/**
 * Follows the table's keys: a new entry is accepted at once, and removing one turns its remaining
 * typed uses into compile errors.
 */
export type GlyphName = keyof typeof glyphs
