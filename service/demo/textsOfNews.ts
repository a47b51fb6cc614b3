/**
 * Holds the texts of demo posts for a clothing shop and a shoe shop, and of longer articles on
 * clothes. Pictures are given by name only: a name such as 'coat-1' starts with the `goods` of a
 * model, while others such as 'rolls' stand for a scene. These names are plain strings, so the
 * compiler does not catch a misspelt one. The order within `pictures` and `parts` is the order of
 * the content.
 */
export interface Post {
  /** Of a text that others may use for their own goods. */
  title?: string
  text: string
  /** Names of demo pictures. */
  pictures: string[]
}

/**
 * Each paragraph carries exactly one picture, unlike a post, where one text has a whole list. The
 * tuple keeps the two together when parts are moved.
 */
export interface Article {
  title: string
  parts: [text: string, picture: string][]
}

/**
 * Only the post with a title is meant for others to reuse. The same picture may appear in several
 * posts.
 */
export const CLOTHES_POSTS: Post[] = [
  { text: '今天到了一批秋冬新款，正在拍照，晚上八点陆续上架🍂', pictures: ['rail'] },
  { text: '仓库打包中，今天下单的都发出了📦 单号晚上统一回传。', pictures: ['packing', 'parcels', 'knit-3'] },
  { text: '周末不打烊，有急单的老板直接留言。', pictures: ['shopfront', 'interior', 'rail', 'fabrics'] },
  { text: '新到的面料，摸起来真的很舒服，下周做成连衣裙。', pictures: ['rolls', 'fabrics'] },
  {
    text: '上周的爆款补货了，S码和M码都有，数量不多。',
    pictures: ['cardigan-1', 'dress-1', 'skirt-1', 'jacket-1', 'blouse-1', 'coat-1'],
  },
  { text: '直播间同款已经整理好，图片都带编号，放心转发。', pictures: ['dress-7'] },
  { text: '本月前三名转发的分销商，月底有礼物🎁', pictures: ['packing', 'scarf-3', 'scarf-1'] },
  {
    title: '降温那天发',
    text: '降温了，大衣和毛衣可以准备起来了。',
    pictures: ['coat-1', 'knit-1', 'puffer-1', 'scarf-1'],
  },
  { text: '老客户反馈：洗了三次还是这个颜色。谢谢大家的信任❤️', pictures: ['hoodie-1', 'hoodie-4'] },
  {
    text: '工厂放假通知：元旦休息一天，1月2日正常发货。',
    pictures: ['sewing', 'rolls', 'fabrics', 'rail', 'interior', 'parcels'],
  },
]

/**
 * The post on short boots names 'boot-3' twice. A list like this, stored by `publish` in the seed,
 * gives two slots that share one file.
 */
export const SHOES_POSTS: Post[] = [
  { text: '南湖市场二楼新店面装修好了，欢迎来拿样。', pictures: ['shelves', 'shopfront'] },
  {
    text: '短靴今天又到了两百双，35到40码都齐。',
    pictures: ['boot-1', 'boot-2', 'boot-4', 'boot-3', 'boot-3', 'parcels'],
  },
  { title: '卖包时这样说', text: '包包出货前每一只都检查拉链和五金，请放心。', pictures: ['handbag-4'] },
  { text: '今天发货最后一单截止下午四点。', pictures: ['parcels', 'sneaker-6', 'maryjane-3'] },
  {
    text: '新款样品到店，先给大家看看颜色👀',
    pictures: ['crossbody-2', 'tote-2', 'loafer-2', 'shelves'],
  },
  { title: '一件代发怎么介绍', text: '一件代发不加价，包装可以不放价格单。', pictures: ['maryjane-3', 'parcels'] },
]

/**
 * Between three and five parts each. The numbered pictures are all clothes, so these suit the
 * clothing shop.
 */
export const CLOTHES_ARTICLES: Article[] = [
  {
    title: '一件大衣是怎样做出来的',
    parts: [
      ['从选面料开始，我们要比较十几种样布，挑出厚度和垂感都合适的一种。', 'rolls'],
      ['版师画好纸样，先做一件样衣，请不同身材的同事试穿。', 'coat-1'],
      ['裁剪、缝制、整烫，一件大衣要经过四十多道工序。', 'sewing'],
      ['最后逐件检查，剪掉线头，挂上吊牌，装箱发货。', 'packing'],
    ],
  },
  {
    title: '秋冬怎样搭配不显臃肿',
    parts: [
      ['内薄外厚，里面选贴身的针织衫，外面配有型的大衣。', 'coat-1'],
      ['颜色不超过三种，同色系最不容易出错。', 'cardigan-2'],
      ['露出脚踝或手腕，整个人会轻盈很多。', 'trousers-1'],
    ],
  },
  {
    title: '新手开店第一周做什么',
    parts: [
      ['先关注几家靠谱的商家，看他们每天上什么新。', 'shopfront'],
      ['挑十件自己也想买的，转发的时候写一句真实感受。', 'rail'],
      ['有人问价就及时回，第一单往往来自熟悉的朋友。', 'packing'],
      ['每天固定时间发，让大家知道你一直在。', 'interior'],
      ['记下哪几件问的人最多，下周就多发同类的。', 'dress-7'],
    ],
  },
  {
    title: '教你看懂洗涤标签',
    parts: [
      ['水盆里的数字是最高水温，画叉就是不能水洗。', 'shirt-4'],
      ['三角形说的是漂白，圆圈说的是干洗，方框说的是烘干。', 'knit-3'],
      ['实在看不懂就冷水手洗，平铺晾干，基本不会出错。', 'fabrics'],
    ],
  },
]
