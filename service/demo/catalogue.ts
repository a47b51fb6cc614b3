import type { Background, Goods, Pattern, Recipe, View } from './drawing/recipe'

export interface CatalogueItem {
  /** "1" product, "2" dynamic post, "4" article. */
  kind: '1' | '2' | '4'
  name: string
  description: string
  price: string
  number: string
  /** Codes joined by "|": 1 预售, 2 特价, 3 包邮. */
  tags: string
  category: string
  pictures: Recipe[]
  /** Sold in each colour and size; without them there is one price and stock. */
  choices?: { colours: string[]; sizes: string[] }
  /** An article's text; paragraph N stands with picture N. */
  paragraphs?: string[]
}

type Colours = readonly (readonly [name: string, colour: string])[]

interface Model {
  goods: Goods
  noun: string
  category: string
  price: number
  sizes: string[]
  /** What it is always made of, and the colours of that. */
  cloth?: Cloth
  colours?: Colours
}

interface Cloth {
  name: string
  pattern: Pattern
  feel: string
}

const COLOURS: Colours = [
  ['雾霾蓝', '#7d94ad'], ['燕麦色', '#d8c7ac'], ['砖红色', '#a8503f'], ['墨绿色', '#3f5b4c'], ['奶油白', '#efe6d8'],
  ['焦糖色', '#b3703c'], ['豆沙粉', '#cf9a94'], ['炭灰色', '#55565c'], ['芥末黄', '#cfa03f'], ['浅紫色', '#a99bc0'],
]
const DENIM_COLOURS: Colours = [['深蓝色', '#3f5a80'], ['浅蓝色', '#8fabc9'], ['黑灰色', '#4a4b52'], ['复古蓝', '#6484a8']]

const CLOTHES_SIZES = ['S', 'M', 'L', 'XL']
const WAISTS = ['26', '27', '28', '29', '30']
const SHOE_SIZES = ['35', '36', '37', '38', '39', '40']

const WOOL: Cloth = { name: '双面羊毛', pattern: 'plain', feel: '双面羊毛呢，挺括不压身，里面能穿毛衣' }
const KNIT: Cloth = { name: '粗针', pattern: 'ribbed', feel: '粗针织法，厚实柔软，不起球' }
const DENIM: Cloth = { name: '牛仔', pattern: 'denim', feel: '12盎司牛仔布，有弹不勒肚子' }

const CLOTHES: Model[] = [
  { goods: 'dress', noun: '连衣裙', category: '连衣裙', price: 129, sizes: CLOTHES_SIZES },
  { goods: 'blouse', noun: '泡泡袖上衣', category: '上衣', price: 79, sizes: CLOTHES_SIZES },
  { goods: 'coat', noun: '中长款大衣', category: '外套', price: 269, sizes: CLOTHES_SIZES, cloth: WOOL },
  { goods: 'knit', noun: '宽松毛衣', category: '上衣', price: 98, sizes: ['均码'], cloth: KNIT },
  { goods: 'jeans', noun: '高腰直筒裤', category: '裤装', price: 109, sizes: WAISTS, cloth: DENIM, colours: DENIM_COLOURS },
  { goods: 'skirt', noun: '半身裙', category: '半身裙', price: 88, sizes: CLOTHES_SIZES },
  { goods: 'tshirt', noun: '短袖T恤', category: '上衣', price: 45, sizes: CLOTHES_SIZES },
  { goods: 'trousers', noun: '阔腿西裤', category: '裤装', price: 118, sizes: CLOTHES_SIZES },
  { goods: 'shirt', noun: '衬衫', category: '上衣', price: 85, sizes: CLOTHES_SIZES },
  { goods: 'scarf', noun: '大披肩围巾', category: '配饰', price: 52, sizes: ['均码'] },
]

const SHOES_AND_BAGS: Model[] = [
  { goods: 'handbag', noun: '手提小方包', category: '女包', price: 138, sizes: ['均码'] },
  { goods: 'sneaker', noun: '厚底休闲鞋', category: '女鞋', price: 96, sizes: SHOE_SIZES },
  { goods: 'loafer', noun: '乐福鞋', category: '女鞋', price: 108, sizes: SHOE_SIZES },
  { goods: 'tote', noun: '大容量托特包', category: '女包', price: 89, sizes: ['均码'] },
  { goods: 'boot', noun: '短靴', category: '女鞋', price: 159, sizes: SHOE_SIZES },
  { goods: 'backpack', noun: '双肩包', category: '女包', price: 119, sizes: ['均码'] },
  { goods: 'heel', noun: '浅口单鞋', category: '女鞋', price: 99, sizes: SHOE_SIZES },
  { goods: 'wallet', noun: '短款钱包', category: '钱包', price: 48, sizes: ['均码'] },
  { goods: 'sandal', noun: '一字带凉鞋', category: '女鞋', price: 69, sizes: SHOE_SIZES },
]

const FABRICS: Cloth[] = [
  { name: '纯棉', pattern: 'plain', feel: '精梳棉，贴身穿不闷，机洗不变形' },
  { name: '格纹', pattern: 'checks', feel: '色织格纹，正反面一样清晰，不掉色' },
  { name: '碎花', pattern: 'floral', feel: '垂感雪纺，里面有衬，不透不扎' },
  { name: '条纹', pattern: 'stripes', feel: '条纹对得齐，显瘦显高' },
  { name: '波点', pattern: 'dots', feel: '复古波点，怎么拍都好看' },
]

const LEATHERS: Cloth[] = [
  { name: '头层牛皮', pattern: 'leather', feel: '头层牛皮，越用越软，走线细密' },
  { name: '软皮', pattern: 'plain', feel: '超纤软皮，轻便耐磨，下雨也不怕' },
  { name: '编织纹', pattern: 'checks', feel: '手工编织纹理，每一只都有一点不一样' },
]

const FITS = ['法式', '韩版', '复古', '通勤', '小众', '慵懒风']
const CLOSINGS = ['48小时内发货，支持一件代发。', '现货，拍下当天发。支持7天包换。', '工厂直供，三件起批更优惠。', '实物拍摄，光线不同会有一点色差。']
const PICTURE_COUNTS = [9, 4, 6, 1, 9, 3, 5, 9, 2, 7, 4, 8]
const VIEWS: View[] = ['front', 'detail', 'colours', 'folded', 'sizes', 'front', 'back', 'detail', 'front']
const BACKGROUNDS: Background[] = ['studio', 'linen', 'wall', 'wood']

const at = <Value>(list: readonly Value[], index: number): Value => list[index % list.length]!

function product(index: number, models: Model[], cloths: Cloth[], prefix: string): CatalogueItem {
  const model = at(models, index)
  const round = Math.floor(index / models.length)
  const cloth = model.cloth ?? at(cloths, index + round)
  const colours = [0, 3, 6].map((step) => at(model.colours ?? COLOURS, index * 7 + round + step))
  const name = `${at(FITS, index + 2 * round)}${cloth.name}${model.noun}`
  const price = model.price + ((index * 13) % 5) * 10 - round
  const hasChoices = index % 3 === 0
  const sizes = model.sizes.join(' / ')
  return {
    kind: '1',
    name,
    description: [
      `${name}${at(['✨', '🌿', '❤️', ''], index)}`,
      cloth.feel,
      `颜色：${colours.map(([colour]) => colour).join('、')}`,
      `尺码：${sizes}`,
      at(CLOSINGS, index + round),
    ].join('\n'),
    price: `${price}.00`,
    number: `${prefix}${String(1001 + index)}`,
    tags: at(['', '3', '2|3', '', '1', '3'], index),
    category: model.category,
    pictures: Array.from({ length: at(PICTURE_COUNTS, index) }, (_, slot) => ({
      goods: model.goods,
      colour: (slot < 5 ? colours[0]! : at(colours, slot))[1],
      pattern: cloth.pattern,
      view: at(VIEWS, slot),
      background: at(BACKGROUNDS, index + (slot > 5 ? 1 : 0)),
      others: colours.slice(1).map(([, colour]) => colour),
      seed: index * 10 + slot,
    })),
    choices: hasChoices ? { colours: colours.map(([colour]) => colour), sizes: model.sizes } : undefined,
  }
}

const scene = (goods: Goods, seed: number): Recipe => ({
  goods,
  colour: at(COLOURS, seed)[1],
  pattern: 'plain',
  view: 'front',
  background: at(BACKGROUNDS, seed),
  seed,
})

const SCENES: Goods[] = ['rail', 'parcels', 'shopfront', 'fabrics']

const post = (text: string, index: number): CatalogueItem => ({
  kind: '2',
  name: '',
  description: text,
  price: '',
  number: '',
  tags: '',
  category: '',
  pictures: Array.from({ length: at([1, 3, 4, 2, 6], index) }, (_, slot) => scene(at(SCENES, index + slot), index * 10 + slot)),
})

const article = (name: string, paragraphs: string[], index: number): CatalogueItem => ({
  kind: '4',
  name,
  description: paragraphs[0]!,
  price: '',
  number: '',
  tags: '',
  category: '',
  pictures: paragraphs.map((_, slot) => scene(at(SCENES, index + slot), 200 + index * 10 + slot)),
  paragraphs,
})

const YIPIN_POSTS = [
  '今天到了一批秋冬新款，正在拍照，晚上八点陆续上架🍂',
  '仓库打包中，今天下单的都发出了📦 单号晚上统一回传。',
  '周末不打烊，有急单的老板直接留言。',
  '新到的面料，摸起来真的很舒服，下周做成连衣裙。',
  '上周的爆款补货了，S码和M码都有，数量不多。',
  '直播间同款已经整理好，图片都带编号，放心转发。',
  '本月前三名转发的分销商，月底有礼物🎁',
  '降温了，大衣和毛衣可以准备起来了。',
  '老客户反馈图，谢谢大家的信任❤️',
  '工厂放假通知：元旦休息一天，1月2日正常发货。',
]

const NANHU_POSTS = [
  '南湖市场二楼新店面装修好了，欢迎来拿样。',
  '短靴今天又到了两百双，35到40码都齐。',
  '包包出货前每一只都检查拉链和五金，请放心。',
  '今天发货最后一单截止下午四点。',
  '新款样品到店，先给大家看看颜色👀',
  '一件代发不加价，包装可以不放价格单。',
]

const YIPIN_ARTICLES: [string, string[]][] = [
  ['一件大衣是怎样做出来的', ['从选面料开始，我们要比较十几种样布，挑出厚度和垂感都合适的一种。', '版师画好纸样，先做一件样衣，请不同身材的同事试穿。', '裁剪、缝制、整烫，一件大衣要经过四十多道工序。', '最后逐件检查，剪掉线头，挂上吊牌，装箱发货。']],
  ['秋冬怎样搭配不显臃肿', ['内薄外厚，里面选贴身的针织衫，外面配有型的大衣。', '颜色不超过三种，同色系最不容易出错。', '露出脚踝或手腕，整个人会轻盈很多。']],
  ['新手开店第一周做什么', ['先关注几家靠谱的商家，看他们每天上什么新。', '挑十件自己也想买的，转发的时候写一句真实感受。', '有人问价就及时回，第一单往往来自熟悉的朋友。', '每天固定时间发，让大家知道你一直在。', '记下哪几件问的人最多，下周就多发同类的。']],
  ['教你看懂洗涤标签', ['水盆里的数字是最高水温，画叉就是不能水洗。', '三角形说的是漂白，圆圈说的是干洗，方框说的是烘干。']],
]

const products = (count: number, models: Model[], cloths: Cloth[], prefix: string) =>
  Array.from({ length: count }, (_, index) => product(index, models, cloths, prefix))

/** What the demo merchants have published, the newest first, by their handle. */
export const catalogue: Record<'yipin' | 'nanhu' | 'zhuanzhuan', CatalogueItem[]> = {
  yipin: mix(products(48, CLOTHES, FABRICS, 'YP'), [
    ...YIPIN_POSTS.map((text, index) => post(text, index)),
    ...YIPIN_ARTICLES.map(([name, paragraphs], index) => article(name, paragraphs, index)),
  ]),
  nanhu: mix(products(30, SHOES_AND_BAGS, LEATHERS, 'NH'), NANHU_POSTS.map((text, index) => post(text, index + 3))),
  zhuanzhuan: products(45, CLOTHES, FABRICS, 'ZZ').slice(40),
}

/** Spreads the others evenly among the products. */
function mix(items: CatalogueItem[], others: CatalogueItem[]): CatalogueItem[] {
  const every = Math.floor(items.length / others.length)
  return items.flatMap((item, index) => {
    const other = index % every === every - 1 ? others[(index + 1) / every - 1] : undefined
    return other ? [item, other] : [item]
  })
}
