import {
  Camera,
  ChevronLeft,
  CircleEllipsis,
  CloudUpload,
  Ellipsis,
  Eye,
  EyeClosed,
  Forward,
  Heart,
  Share2,
  Star,
  Trash2,
  UserPlus,
} from '@lucide/vue'

/** The product's glyph names, and the icons that they are drawn with. `filled`: the same icon as a solid shape. */
export const glyphs = {
  'icon-back1': { icon: ChevronLeft },
  'icon-biyan2': { icon: EyeClosed },
  'icon-gengduo_0913_2': { icon: CircleEllipsis },
  'icon-guanzhu1': { icon: UserPlus },
  'icon-like': { icon: Heart },
  'icon-liked': { icon: Heart, filled: true },
  'icon-more': { icon: Ellipsis },
  'icon-pengyouquan_20161212_1': { icon: Share2 },
  'icon-shanchu': { icon: Trash2 },
  'icon-shangchuan_20161212': { icon: CloudUpload },
  'icon-shareto': { icon: Share2 },
  'icon-shoucang7': { icon: Star },
  'icon-star2': { icon: Star, filled: true },
  'icon-xiangji12345': { icon: Camera },
  'icon-zhengyan2': { icon: Eye },
  'icon-zhuanfa': { icon: Forward },
} as const

export type GlyphName = keyof typeof glyphs
