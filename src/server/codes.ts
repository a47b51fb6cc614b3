/** The words that stored codes are shown with, and the codes that picked words are stored with. */
export type Words = Record<string, string>

export const ITEM_TAGS: Words = { 1: '预售', 2: '特价', 3: '包邮' }
/** 1xx sells, 2xx buys. */
const SHOP_KINDS: Words = {
  111: '生产厂家',
  112: '批发商',
  113: '设计师工作室',
  211: '实体店',
  212: '网店',
  213: '微店',
}
const SHOP_SERVICES: Words = { 1: '7天包换', 2: '一件代发', 3: '三件起批' }
export const SEXES: Words = { 1: '女', 2: '男' }

export const wordOf = (words: Words, code: string) => (Object.hasOwn(words, code) ? words[code] : undefined)
export const codeOf = (words: Words, word: string) => Object.keys(words).find((code) => words[code] === word)

export const itemTag = (code: string) => wordOf(ITEM_TAGS, code) ?? ''
export const shopKind = (code: string) => wordOf(SHOP_KINDS, code) ?? ''
export const codeOfShopKind = (word: string) => codeOf(SHOP_KINDS, word) ?? '0'
export const shopService = (code: string) => wordOf(SHOP_SERVICES, code) ?? ''
export const sexOf = (code: string) => wordOf(SEXES, code) ?? ''
