import { store } from '@/platform/store'
import type { ReplyOf } from '@/server/commands'
import { isSameText } from '@/server/isSameText'
import { listOf, type OrderConsignee, type ShrRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'
import { cleaned } from '@/server/values'
import type { Detail } from './OrderPanel.vue'

export const NO_ANSWER = '连接失败了,一会儿再试吧'

export const ADDRESS_TEXTS = [
  'shr_xingming',
  'shr_dianhua',
  'you_bian',
  'shr_sheng',
  'shr_shi',
  'shr_qu',
  'shr_jiedao',
  'shr_dizhi',
] as const

/** Servers may leave out what an address doesn't have: here it is empty. */
const completed = (address: ShrRecord): ShrRecord => ({
  ...address,
  ...Object.fromEntries(ADDRESS_TEXTS.map((name) => [name, address[name] ?? ''])),
})

/** What a user writes of an address. Which one is the default the server may decide by itself. */
export type AddressTexts = Record<(typeof ADDRESS_TEXTS)[number], string>

/**
 * Whether an address reads just as it was sent: a hyphen more or less is another door. Only its post code may have become
 * a number, which is 0 where there was none.
 */
export const isSameAddress = (one: ShrRecord, sent: AddressTexts) =>
  ADDRESS_TEXTS.every(
    (name) =>
      cleaned(String(one[name])) === sent[name] || (name === 'you_bian' && Number(one[name]) === Number(sent[name])),
  )

/** Whether a new one is what was sent. Its post code doesn't tell. */
export const isAlike = (one: ShrRecord, sent: AddressTexts) =>
  ADDRESS_TEXTS.every((name) => name === 'you_bian' || isSameText(one[name], sent[name]))

/** By user, the highest number in their address book when it came last. */
const newest = new Map<string | null, number>()
/** The same for whoever is signed in; nothing as long as no book has come. */
export const newestAddress = () => newest.get(store.get('userId'))

/** The user's address book. */
export async function loadAddresses(expected: Expected<ReplyOf<'getAllShouHuoRen'>>) {
  const userId = store.get('userId')
  const reply = await send('getAllShouHuoRen', { dw: '' }, expected)
  const book = reply && listOf(reply.shr).map(completed)
  if (book) newest.set(userId, Math.max(0, ...book.map(({ shr_id }) => Number(shr_id))))
  return book
}

/** Where an address is, from the province to the door. */
export const placeOf = ({ shr_sheng, shr_shi, shr_qu, shr_jiedao, shr_dizhi }: ShrRecord) =>
  [shr_sheng, shr_shi, shr_qu, shr_jiedao, shr_dizhi].filter(Boolean)

/** An address of the book, as an order has it. */
export const consigneeOf = (address: ShrRecord): OrderConsignee => ({
  order_shr_name: address.shr_xingming.trim(),
  order_shr_tel: address.shr_dianhua.trim(),
  order_shr_youbian: String(address.you_bian).trim(),
  order_address_daifa: placeOf(address).join(' '),
})

/** Orders of the older form have none. */
export const isSameConsignee = (one: Partial<OrderConsignee> = {}, sent: Partial<OrderConsignee>) =>
  (['order_shr_name', 'order_shr_tel', 'order_address_daifa'] as const).every((field) =>
    isSameText(one[field], sent[field]),
  )

export const consigneeDetails = (consignee: OrderConsignee): Detail[] => [
  { label: '收货人', text: consignee.order_shr_name ?? '空' },
  { label: '联系电话', text: consignee.order_shr_tel ?? '空' },
  { label: '邮编', text: consignee.order_shr_youbian ?? '空' },
  { label: '收货地址', text: consignee.order_address_daifa ?? '空' },
]
