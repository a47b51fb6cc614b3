import { CLOTHES, type Model, SHOES_AND_BAGS } from './textsOfGoods'
import { type Article, CLOTHES_ARTICLES, CLOTHES_POSTS, type Post, SHOES_POSTS } from './textsOfNews'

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
  /** Names of demo pictures. */
  pictures: string[]
  /** Sold in each colour and size; without them there is one price and stock. */
  choices?: Choices
  /** An article's text; paragraph N stands with picture N. */
  paragraphs?: string[]
}

interface Choices {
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

/** The goods that are shown from every side, in nine pictures. The others have four: their colours, and from near by. */
const SHOWN_WHOLE = ['dress', 'coat', 'sneaker', 'handbag']
const PICTURE_COUNTS = [4, 3, 1, 2]

const at = <Value>(list: readonly Value[], index: number): Value => list[index % list.length]!
const yuan = (price: number) => price.toFixed(2)
/** The round's own colour leads. */
const turned = <Value>(list: readonly Value[], round: number) => [...list.slice(round), ...list.slice(0, round)]

function picturesOf({ goods }: Model, round: number, index: number) {
  const isWhole = SHOWN_WHOLE.includes(goods)
  const rest = isWhole ? [4, 5, 6, 7, 8, 9] : [4]
  const numbers = [...turned([1, 2, 3], round), ...rest]
  return numbers.slice(0, isWhole ? 9 : at(PICTURE_COUNTS, index)).map((number) => `${goods}-${number}`)
}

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
  const round = Math.floor(index / models.length) % 3
  const colours = turned(model.colours, round)
  const tags = at(TAGS, index)
  const name = `${at(STYLES, index + round)}${model.names[round]}`
  const price = model.price + 10 * (index % 2) - (tags.includes('2') ? 20 : 0)
  const choices = index % 3 ? undefined : choicesOf(colours, model.sizes, price, index)
  const lines = [
    `${name}${at(EMOJI, index)}`,
    model.feel,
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

const news = { price: '', stock: '', number: '', tags: '', category: '' }

const post = ({ title = '', text, pictures }: Post): CatalogueItem => ({
  ...news,
  kind: '2',
  name: title,
  description: text,
  pictures,
})

const article = ({ title, parts }: Article): CatalogueItem => ({
  ...news,
  kind: '4',
  name: title,
  description: '',
  pictures: parts.map(([, picture]) => picture),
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
const OWN = [...CLOTHES, ...SHOES_AND_BAGS].filter(({ goods }) =>
  ['slipdress', 'cardigan', 'tote', 'maryjane', 'scarf'].includes(goods),
)

/** What the demo merchants have published, the newest first, by their handle. */
export const catalogue: Record<'yipin' | 'nanhu' | 'zhuanzhuan', CatalogueItem[]> = {
  yipin: mix(products(48, CLOTHES, 'YP'), [...CLOTHES_POSTS.map(post), ...CLOTHES_ARTICLES.map(article)]),
  nanhu: mix(products(30, SHOES_AND_BAGS, 'NH'), SHOES_POSTS.map(post)),
  zhuanzhuan: products(5, OWN, 'ZZ', 40),
}
