/*
 * Supplies the wording and the options from which shop goods can be made up: cuts of clothing, and
 * of shoes and bags. Each `Model` joins one cut with three nouns, three cloths, a palette, a list
 * of sizes and a sentence of praise. Cloths, palettes and sizes are constants shared by reference
 * between many models, so a change to one of them reaches every model that names it. Nothing is
 * computed here except the small `cloth` objects.
 */
import type { Goods, Pattern } from './drawing/recipe'

/**
 * The name is no key: CANVAS and SHOE_CANVAS carry the same one and differ in `feel`. `pattern`
 * has the drawing recipe's type, while `name` and `feel` are words for the reader.
 */
export interface Cloth {
  name: string
  pattern: Pattern
  feel: string
}

/** One cut; a shop sells it in three cloths, each time under another noun. */
export interface Model {
  /**
   * Its type comes from the drawing recipe, which ties the words of a model to what is drawn for
   * it.
   */
  goods: Goods
  category: string
  price: number
  /**
   * A tuple rather than an array, so a model with two or four nouns does not compile; the same
   * goes for `cloths`.
   */
  nouns: [string, string, string]
  /**
   * A cloth may stand here more than once, as DOWN does three times for the puffer. To tell the
   * three versions apart, use the noun or the position, not the cloth.
   */
  cloths: [Cloth, Cloth, Cloth]
  colours: Colours
  /**
   * Unlike the colours, this is a mutable array, and many models hold the very same one. Sorting
   * or extending it in place would change them all.
   */
  sizes: string[]
  /** What a merchant says about this cut. */
  praise: string
}

/**
 * Pairs of the name a buyer reads and the hex value. Both levels are readonly because several
 * models share one palette.
 */
export type Colours = readonly (readonly [name: string, colour: string])[]

/**
 * A name that occurs in several palettes has the same hex value in each: 焦糖色 is #b3703c here, in
 * WINTER and in HIDE. A changed shade has to be changed in all of them.
 */
const SOFT: Colours = [
  ['雾霾蓝', '#7d94ad'],
  ['砖红色', '#a8503f'],
  ['燕麦色', '#d8c7ac'],
  ['墨绿色', '#3f5b4c'],
  ['豆沙粉', '#cf9a94'],
  ['芥末黄', '#cfa03f'],
  ['炭灰色', '#55565c'],
  ['奶油白', '#efe6d8'],
  ['焦糖色', '#b3703c'],
  ['浅紫色', '#a99bc0'],
]
/**
 * Six of these seven are also in SOFT, but in another order, so a position in one palette means
 * nothing in the other.
 */
const WINTER: Colours = [
  ['焦糖色', '#b3703c'],
  ['燕麦色', '#d8c7ac'],
  ['炭灰色', '#55565c'],
  ['墨绿色', '#3f5b4c'],
  ['豆沙粉', '#cf9a94'],
  ['藏青色', '#3a4763'],
  ['奶油白', '#efe6d8'],
]
/**
 * Goes with the two cuts whose cloths are all of the 'denim' pattern, jeans and jacket. With only
 * four colours, these have the least choice.
 */
const DENIM: Colours = [
  ['复古蓝', '#6484a8'],
  ['深蓝色', '#3f5a80'],
  ['浅蓝色', '#8fabc9'],
  ['黑灰色', '#4a4b52'],
]
/**
 * Serves the whole of SHOES_AND_BAGS, also where the cloth is canvas or nylon.
 */
const HIDE: Colours = [
  ['焦糖色', '#b3703c'],
  ['黑色', '#3b3a3f'],
  ['奶油白', '#efe6d8'],
  ['酒红色', '#8c3f3f'],
  ['墨绿色', '#3f5b4c'],
  ['杏粉色', '#d7a79a'],
  ['雾霾蓝', '#7d94ad'],
  ['深棕色', '#6b4a36'],
]

const LETTERS = ['S', 'M', 'L', 'XL']
/**
 * Sizes are strings even when they look like numbers, because they stand in the same field as S or
 * 均码.
 */
const WAISTS = ['26', '27', '28', '29', '30']
const SHOES = ['35', '36', '37', '38', '39', '40']
/**
 * One entry rather than an empty list: where colours are crossed with sizes, as `choicesOf` in the
 * seed does, an empty list would leave no choice at all.
 */
const ONE = ['均码']

/**
 * `name` and `feel` are both strings, so the compiler does not notice when they change places.
 */
const cloth = (name: string, pattern: Pattern, feel: string): Cloth => ({ name, pattern, feel })

/**
 * Many of the cloths below are 'plain'; cotton, satin and suiting differ in their words but not in
 * their pattern.
 */
const COTTON = cloth('纯棉', 'plain', '精梳棉，贴身穿不闷，机洗不变形')
const LINEN = cloth('棉麻', 'plain', '棉麻混纺，透气吸汗，越洗越软')
const FLORAL = cloth('碎花', 'floral', '雪纺面料垂感好，里面有衬，不透')
const DOTS = cloth('波点', 'dots', '复古小波点，显白，怎么拍都好看')
const STRIPES = cloth('条纹', 'stripes', '条纹对得齐，显瘦显高')
const CHECKS = cloth('格纹', 'checks', '色织格纹，正反面一样清晰，不掉色')
const SATIN = cloth('缎面', 'plain', '醋酸缎面，光泽柔和，有垂感')
const SUITING = cloth('西装料', 'plain', '抗皱西装料，坐一天也不起褶')
const WOOL = cloth('双面羊毛', 'plain', '双面羊毛呢，手工缝制，挺括不压身')
/**
 * The only ribbed cloth. CASHMERE, which stands between two of these in both sweater cuts, is
 * plain.
 */
const KNITTED = cloth('粗针', 'ribbed', '粗针织法，厚实柔软，不起球')
const CASHMERE = cloth('羊绒混纺', 'plain', '含三成羊绒，贴身穿也不扎')
const FLEECE = cloth('加绒', 'plain', '里面是短绒，风吹不透，洗了不掉毛')
const DOWN = cloth('白鸭绒', 'plain', '九成白鸭绒，轻，塞进包里也能回弹')
const JEAN = cloth('水洗牛仔', 'denim', '12盎司牛仔布，洗过一遍，不缩水')
const STRETCH = cloth('弹力牛仔', 'denim', '有弹力，不勒肚子，蹲下也舒服')
const COWHIDE = cloth('头层牛皮', 'leather', '头层牛皮，越用越软，走线细密')
const SOFT_HIDE = cloth('软皮', 'leather', '超纤软皮，轻便耐磨，下雨也不怕')
/**
 * Plain, although it is sold beside the two hides, which have the 'leather' pattern.
 */
const PATENT = cloth('漆皮', 'plain', '亮面漆皮，脏了一擦就干净')
const NYLON = cloth('尼龙', 'plain', '防泼水尼龙，轻，不显脏')
const CANVAS = cloth('帆布', 'plain', '16安帆布，装重东西不变形')
/**
 * Kept apart from CANVAS for the sake of the sentence: that one speaks of carrying heavy things,
 * this one of feet.
 */
const SHOE_CANVAS = cloth('帆布', 'plain', '透气帆布，软，不闷脚')
const CHECKED_CANVAS = cloth('格纹帆布', 'checks', '格纹帆布，耐脏好打理')

/**
 * Categories are repeated as text, 上衣 for four of the cuts. The seed makes one category per shop
 * and name, so a different spelling would become a category of its own. `praise` has to hold for
 * all three cloths, which is why it speaks of the cut and leaves the material to `feel`.
 */
export const CLOTHES: Model[] = [
  {
    goods: 'dress',
    category: '连衣裙',
    price: 139,
    nouns: ['收腰连衣裙', 'V领系带连衣裙', '短袖A字裙'],
    cloths: [FLORAL, LINEN, DOTS],
    colours: SOFT,
    sizes: LETTERS,
    praise: '腰线高，小肚子完全看不出来',
  },
  {
    goods: 'cardigan',
    category: '毛衣',
    price: 119,
    nouns: ['开衫毛衣', 'V领毛衣外套', '口袋开衫'],
    cloths: [KNITTED, CASHMERE, KNITTED],
    colours: WINTER,
    sizes: ONE,
    praise: '扣上当毛衣，敞开当外套',
  },
  {
    goods: 'coat',
    category: '外套',
    price: 299,
    nouns: ['双排扣大衣', '中长款大衣', '西装领呢子大衣'],
    cloths: [WOOL, CHECKS, WOOL],
    colours: WINTER,
    sizes: LETTERS,
    praise: '肩线合身，里面能穿厚毛衣',
  },
  {
    goods: 'jeans',
    category: '裤装',
    price: 109,
    nouns: ['高腰直筒裤', '九分烟管裤', '显瘦直筒裤'],
    cloths: [JEAN, STRETCH, JEAN],
    colours: DENIM,
    sizes: WAISTS,
    praise: '后袋位置往上提了一点，腿显长',
  },
  {
    goods: 'blouse',
    category: '上衣',
    price: 85,
    nouns: ['泡泡袖上衣', 'V领小衫', '收腰娃娃衫'],
    cloths: [DOTS, FLORAL, STRIPES],
    colours: SOFT,
    sizes: LETTERS,
    praise: '袖子蓬蓬的，遮手臂',
  },
  {
    goods: 'hoodie',
    category: '上衣',
    price: 95,
    nouns: ['连帽卫衣', '抽绳卫衣', '宽松帽衫'],
    cloths: [FLEECE, COTTON, FLEECE],
    colours: SOFT,
    sizes: LETTERS,
    praise: '帽子有型不塌，男生也能穿',
  },
  {
    goods: 'skirt',
    category: '半身裙',
    price: 89,
    nouns: ['百褶半身裙', '高腰伞裙', '中长款半身裙'],
    cloths: [CHECKS, SATIN, FLORAL],
    colours: SOFT,
    sizes: LETTERS,
    praise: '走起路来裙摆很好看，配毛衣配T恤都行',
  },
  {
    goods: 'shirt',
    category: '上衣',
    price: 79,
    nouns: ['宽松衬衫', '翻领衬衫', '口袋长袖衬衫'],
    cloths: [STRIPES, COTTON, CHECKS],
    colours: SOFT,
    sizes: LETTERS,
    praise: '领子硬挺，单穿叠穿都可以',
  },
  {
    goods: 'puffer',
    category: '外套',
    price: 259,
    nouns: ['立领羽绒服', '短款羽绒服', '面包服'],
    cloths: [DOWN, DOWN, DOWN],
    colours: WINTER,
    sizes: LETTERS,
    praise: '零下十度里面一件毛衣就够',
  },
  {
    goods: 'slipdress',
    category: '连衣裙',
    price: 99,
    nouns: ['吊带裙', '打底吊带长裙', '细肩带连衣裙'],
    cloths: [SATIN, FLORAL, SATIN],
    colours: SOFT,
    sizes: LETTERS,
    praise: '肩带可以调，外面搭开衫正好',
  },
  {
    goods: 'trousers',
    category: '裤装',
    price: 118,
    nouns: ['阔腿长裤', '高腰拖地裤', '直筒阔腿裤'],
    cloths: [SUITING, STRIPES, LINEN],
    colours: SOFT,
    sizes: WAISTS,
    praise: '裤线笔直，一米五八也能穿',
  },
  {
    goods: 'knit',
    category: '毛衣',
    price: 105,
    nouns: ['圆领毛衣', '慵懒套头毛衣', '宽松打底衫'],
    cloths: [KNITTED, CASHMERE, KNITTED],
    colours: WINTER,
    sizes: ONE,
    praise: '胖瘦都能穿，130斤以内没问题',
  },
  {
    goods: 'jacket',
    category: '外套',
    price: 149,
    nouns: ['短款夹克', '宽松外套', '翻领小外套'],
    cloths: [JEAN, STRETCH, JEAN],
    colours: DENIM,
    sizes: LETTERS,
    praise: '衣长刚到腰，配裙子配裤子都显高',
  },
  {
    goods: 'tshirt',
    category: '上衣',
    price: 45,
    nouns: ['短袖T恤', '圆领T恤', '基础款T恤'],
    cloths: [COTTON, STRIPES, COTTON],
    colours: SOFT,
    sizes: LETTERS,
    praise: '领口包了边，洗多少次都不松',
  },
  {
    goods: 'scarf',
    category: '配饰',
    price: 59,
    nouns: ['流苏围巾', '加厚围巾', '长款披肩'],
    cloths: [CHECKS, CASHMERE, CHECKS],
    colours: WINTER,
    sizes: ONE,
    praise: '长度能绕两圈，送人有礼盒',
  },
  {
    goods: 'shorts',
    category: '裤装',
    price: 69,
    nouns: ['直筒短裤', '高腰短裤', '五分裤'],
    cloths: [SUITING, LINEN, CHECKS],
    colours: SOFT,
    sizes: LETTERS,
    praise: '裤腿宽，坐下不勒腿',
  },
]

/**
 * Shoes and bags take turns, so a run of neighbouring entries shows both. Shoes have SHOES as
 * sizes and everything else has ONE; the wallet is the only entry in a category of its own.
 */
export const SHOES_AND_BAGS: Model[] = [
  {
    goods: 'sneaker',
    category: '女鞋',
    price: 99,
    nouns: ['厚底休闲鞋', '系带板鞋', '运动休闲鞋'],
    cloths: [SOFT_HIDE, SHOE_CANVAS, COWHIDE],
    colours: HIDE,
    sizes: SHOES,
    praise: '鞋底软，站一天脚不酸',
  },
  {
    goods: 'handbag',
    category: '女包',
    price: 158,
    nouns: ['手提小方包', '锁扣手提包', '大方手提包'],
    cloths: [COWHIDE, PATENT, SOFT_HIDE],
    colours: HIDE,
    sizes: ONE,
    praise: '能放下手机、钱包和一把伞',
  },
  {
    goods: 'loafer',
    category: '女鞋',
    price: 118,
    nouns: ['乐福鞋', '平底小皮鞋', '一脚蹬'],
    cloths: [COWHIDE, SOFT_HIDE, PATENT],
    colours: HIDE,
    sizes: SHOES,
    praise: '后跟加了软垫，不磨脚',
  },
  {
    goods: 'tote',
    category: '女包',
    price: 89,
    nouns: ['大容量托特包', '购物袋', '妈咪包'],
    cloths: [CANVAS, SOFT_HIDE, CHECKED_CANVAS],
    colours: HIDE,
    sizes: ONE,
    praise: '能装下14寸电脑，上班上课都够用',
  },
  {
    goods: 'boot',
    category: '女鞋',
    price: 169,
    nouns: ['切尔西短靴', '弹力短靴', '平底短筒靴'],
    cloths: [COWHIDE, SOFT_HIDE, PATENT],
    colours: HIDE,
    sizes: SHOES,
    praise: '两边有松紧，一蹬就进',
  },
  {
    goods: 'crossbody',
    category: '女包',
    price: 128,
    nouns: ['链条斜挎包', '半月包', '马鞍包'],
    cloths: [SOFT_HIDE, COWHIDE, PATENT],
    colours: HIDE,
    sizes: ONE,
    praise: '链条可以取下来，当手拿包用',
  },
  {
    goods: 'maryjane',
    category: '女鞋',
    price: 96,
    nouns: ['玛丽珍鞋', '圆头搭扣鞋', '平底单鞋'],
    cloths: [SOFT_HIDE, COWHIDE, PATENT],
    colours: HIDE,
    sizes: SHOES,
    praise: '搭扣是松紧的，脚背高也能穿',
  },
  {
    goods: 'backpack',
    category: '女包',
    price: 129,
    nouns: ['双肩包', '旅行背包', '书包'],
    cloths: [NYLON, CANVAS, CHECKED_CANVAS],
    colours: HIDE,
    sizes: ONE,
    praise: '背带加宽，装满了也不勒肩',
  },
  {
    goods: 'heel',
    category: '女鞋',
    price: 109,
    nouns: ['浅口高跟鞋', '尖头单鞋', '细跟婚鞋'],
    cloths: [PATENT, SOFT_HIDE, COWHIDE],
    colours: HIDE,
    sizes: SHOES,
    praise: '跟高6厘米，走路稳',
  },
  {
    goods: 'wallet',
    category: '钱包',
    price: 59,
    nouns: ['短款钱包', '翻盖钱包', '零钱卡包'],
    cloths: [COWHIDE, SOFT_HIDE, COWHIDE],
    colours: HIDE,
    sizes: ONE,
    praise: '八个卡位，一个拉链零钱袋',
  },
  {
    goods: 'sandal',
    category: '女鞋',
    price: 79,
    nouns: ['一字带凉鞋', '粗跟凉鞋', '搭扣凉鞋'],
    cloths: [SOFT_HIDE, PATENT, COWHIDE],
    colours: HIDE,
    sizes: SHOES,
    praise: '粗跟5厘米，逛街不累',
  },
]
