import type { Background, Goods, Recipe, View } from './drawing/recipe'
import { CLOTHES, type Model, SHOES_AND_BAGS } from './textsOfGoods'
import { type Article, CLOTHES_ARTICLES, CLOTHES_POSTS, type Post, SHOES_POSTS, type Shown } from './textsOfNews'

export interface CatalogueItem {
  /** "1" product, "2" dynamic post, "4" article. */
  kind: '1' | '2' | '4'
  name: string
  description: string
  /** With choices the first one's; the stock is that of all together. */
  price: string
  stock: string
  number: string
  /** Codes joined by "|": 1 预售, 2 特价, 3 包邮. */
  tags: string
  category: string
  pictures: Recipe[]
  /** Sold in each colour and size; without them there is one price and stock. */
  choices?: Choices
  /** An article's text; paragraph N stands with picture N. */
  paragraphs?: string[]
}

export interface Choices {
  colours: string[]
  sizes: string[]
  /** For each colour all sizes, then the next colour. */
  rows: { price: string; stock: string }[]
}

const STYLES = ['法式', '新款', '韩系', '复古', '通勤', '小众', '气质', '百搭', '减龄']
const EMOJI = ['✨', '🌿', '', '❤️', '', '🧡', '👍']
const DELIVERIES = [
  '现货，48小时内发货，支持一件代发。',
  '拍下当天发，支持7天包换。',
  '工厂直供，三件起批更优惠。',
  '实物拍摄，光线不同会有一点色差。',
]
const TAGS = ['', '3', '2|3', '', '1', '3']
const TAG_LINES: Record<string, string> = {
  '1': '预售款，付款后7天内发出。',
  '3': '全国包邮，偏远地区除外。',
  '2|3': '换季特价，卖完不补，包邮。',
}
const LINE_COUNTS = [6, 5, 6, 1, 4, 6, 3, 5, 2, 6, 4]

const PICTURE_COUNTS = [9, 4, 6, 1, 9, 3, 5, 9, 2, 7, 4, 8]
/** What an item's pictures show, and in which of its colours. */
const SLOTS: [view: View, colour: 0 | 1 | 2][] = [
  ['front', 0],
  ['detail', 0],
  ['colours', 0],
  ['back', 0],
  ['folded', 0],
  ['front', 1],
  ['sizes', 0],
  ['detail', 1],
  ['front', 2],
]
const BACKGROUNDS: Background[] = ['studio', 'wall', 'linen', 'wood']
/** Pale goods stand out from these only. */
const COLOURED: Background[] = ['wall', 'wood']
const PALE = ['奶油白', '燕麦色']

const at = <Value>(list: readonly Value[], index: number): Value => list[index % list.length]!
const yuan = (price: number) => price.toFixed(2)

function picturesOf(model: Model, round: number, index: number): Recipe[] {
  const colours = coloursOf(model, index)
  return SLOTS.slice(0, at(PICTURE_COUNTS, index)).map(([view, place], slot) => {
    const [name, colour] = colours[place]!
    return {
      goods: model.goods,
      colour,
      pattern: model.cloths[round]!.pattern,
      view,
      background: at(PALE.includes(name) ? COLOURED : BACKGROUNDS, index + (view === 'folded' ? 1 : 0)),
      others: colours.filter((_, other) => other !== place).map(([, other]) => other),
      isSquare: index % 5 === 4,
      seed: index * 10 + slot,
    }
  })
}

const coloursOf = (model: Model, index: number) => [0, 1, 2].map((step) => at(model.colours, index * 3 + step))

function choicesOf(colours: string[], sizes: string[], price: number, index: number): Choices {
  const rows = colours.flatMap((_, colour) =>
    sizes.map((_, size) => ({
      price: yuan(price + (size > 2 ? 5 : 0) + (colour === 2 ? 3 : 0)),
      stock: String(4 + ((index * 31 + colour * 17 + size * 11) % 47)),
    })),
  )
  return { colours, sizes, rows }
}

function product(index: number, models: Model[], prefix: string): CatalogueItem {
  const model = at(models, index)
  const round = Math.floor(index / models.length) % model.cloths.length
  const cloth = model.cloths[round]!
  const colours = coloursOf(model, index).map(([name]) => name)
  const tags = at(TAGS, index)
  const name = `${at(STYLES, index + round)}${cloth.name}${model.nouns[round]}`
  const price = model.price + 10 * (index % 2) - (tags.includes('2') ? 20 : 0)
  const choices = index % 3 ? undefined : choicesOf(colours, model.sizes, price, index)
  const lines = [
    `${name}${at(EMOJI, index)}`,
    cloth.feel,
    model.praise,
    ...(model.sizes.length > 1 ? [`尺码：${model.sizes.join(' / ')}`] : []),
    `颜色：${colours.join('、')}`,
    TAG_LINES[tags] ?? at(DELIVERIES, index + round),
  ]
  return {
    kind: '1',
    name,
    description: lines.slice(0, at(LINE_COUNTS, index)).join('\n'),
    price: yuan(price),
    stock: String(
      choices ? choices.rows.reduce((sum, { stock }) => sum + Number(stock), 0) : 20 + ((index * 37) % 180),
    ),
    number: `${prefix}${1001 + index}`,
    tags,
    category: model.category,
    pictures: picturesOf(model, round, index),
    choices,
  }
}

const models = [...CLOTHES, ...SHOES_AND_BAGS]

function picture(shown: Shown, seed: number): Recipe {
  const [goods, view]: [Goods, View] = Array.isArray(shown) ? shown : [shown, 'front']
  const model = models.find((one) => one.goods === goods) ?? CLOTHES[0]!
  const [[, colour], ...others] = coloursOf(model, seed) as [Model['colours'][number], ...Model['colours']]
  return {
    goods,
    colour,
    pattern: model.cloths[0].pattern,
    view,
    background: at(COLOURED, seed),
    others: others.map(([, other]) => other),
    seed,
  }
}

const news = { price: '', stock: '', number: '', tags: '', category: '' }

const post = ({ text, pictures }: Post, index: number): CatalogueItem => ({
  ...news,
  kind: '2',
  name: '',
  description: text,
  pictures: pictures.map((shown, slot) => picture(shown, index * 7 + slot)),
})

const article = ({ title, parts }: Article, index: number): CatalogueItem => ({
  ...news,
  kind: '4',
  name: title,
  description: parts[0]![0],
  pictures: parts.map(([, shown], slot) => picture(shown, 100 + index * 8 + slot)),
  paragraphs: parts.map(([text]) => text),
})

/** Spreads the others evenly among the products. */
function mix(items: CatalogueItem[], others: CatalogueItem[]): CatalogueItem[] {
  const every = Math.floor(items.length / others.length)
  return items.flatMap((item, index) => {
    const other = index % every === every - 1 ? others[(index + 1) / every - 1] : undefined
    return other ? [item, other] : [item]
  })
}

const products = (count: number, models: Model[], prefix: string, first = 0) =>
  Array.from({ length: count }, (_, index) => product(first + index, models, prefix))

/** What the reseller picked for a shop of her own. */
const OWN = models.filter(({ goods }) => ['slipdress', 'cardigan', 'tote', 'maryjane', 'scarf'].includes(goods))

/** What the demo merchants have published, the newest first, by their handle. */
export const catalogue: Record<'yipin' | 'nanhu' | 'zhuanzhuan', CatalogueItem[]> = {
  yipin: mix(products(48, CLOTHES, 'YP'), [...CLOTHES_POSTS.map(post), ...CLOTHES_ARTICLES.map(article)]),
  nanhu: mix(products(30, SHOES_AND_BAGS, 'NH'), SHOES_POSTS.map(post)),
  zhuanzhuan: products(5, OWN, 'ZZ', 40),
}
