/** Words and codes that only older screens and scripts turn into one another. */
import { codeOf, ITEM_TAGS, SEXES, wordOf, type Words } from '@/server/codes'

export {
  codeOfShopKind as get_dp_leixingDB,
  sexOf as sexToApp,
  shopKind as get_dianpuLeixingCN,
  shopService as get_dianpuFuwuCN,
} from '@/server/codes'

/**
 * There is no entry for 0: `get_sp_leibieCN` answers that code with '' itself.
 */
const SP_LEIBIE: Words = {
  1: '连衣裙',
  2: '女套装',
  3: '女T恤',
  4: '女衬衫',
  5: '女外套',
  6: '女裤装',
  7: '女鞋',
  8: '女包',
  9: '配饰',
  10: '男装',
  11: '童装',
  12: '其它',
}
const RENZHENG_ZHUANGTAI: Words = { 0: '未提交认证', 1: '认证审核中', 2: '已认证', 3: '认证失败' }
const RENZHENG_LEIXING: Words = { shangjia: '商家', maishou: '买手' }
const USER_TYPES: Words = { 0: '普通用户', 1: '认证买手', 2: '认证商家' }

/**
 * A missing value that was turned into text arrives as 'undefined', so that word counts as blank,
 * too.
 */
const isBlank = (text: string) => ['', 'undefined'].includes(text)

/**
 * Blanks and '0' give '', while a code without a tag, such as '4', gives undefined.
 */
export const get_sp_tagsCN = (code: string) => (isBlank(code) || code === '0' ? '' : wordOf(ITEM_TAGS, code))
export const get_sp_tagsDB = (word: string) => (isBlank(word) ? '0' : codeOf(ITEM_TAGS, word))
/**
 * Here 'undefined' isn't blank: it is looked up like any other code.
 */
export const get_sp_leibieCN = (code: string) => (['', '0'].includes(code) ? '' : wordOf(SP_LEIBIE, code))
export const get_sp_leibieDB = (word: string) => (isBlank(word) ? '0' : codeOf(SP_LEIBIE, word))
/**
 * A blank code is read as '0', so '' gives '未提交认证'.
 */
export const get_renzhengZhuangtaiCN = (code: string) => wordOf(RENZHENG_ZHUANGTAI, isBlank(code) ? '0' : code)
export const get_renzhengLeixingCN = (kind: string) => wordOf(RENZHENG_LEIXING, kind)
export const userTypeToCn = (code: string) => wordOf(USER_TYPES, code)
/**
 * A word without a code becomes '0', never undefined.
 */
export const sexToDb = (word: string) => codeOf(SEXES, word) ?? '0'

/**
 * The place in this list is the code, counted from 1: '服饰鞋包' is '1' and '其它' is '18'. An entry put
 * in between would shift the codes of those after it.
 */
const ZHU_YING = [
  '服饰鞋包',
  '美妆护肤用品',
  '食品生鲜水果',
  '家居及生活用品',
  '文化娱乐',
  '母婴亲子',
  '首饰配饰',
  '本地生活服务',
  '数码家电',
  '虚拟商品',
  '五金机电办公用品',
  '运动户外用品',
  '餐饮',
  '丽人健身',
  '旅游及出行服务',
  '汽车',
  '休闲娱乐服务',
  '其它',
]

/** The main lines of business that a shop can have. */
export const get_userZhuYing = () => ZHU_YING.map((text, index) => ({ value: String(index + 1), text }))
