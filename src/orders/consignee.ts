import type { OrderConsignee, ShrRecord } from '@/server/records'
import type { Fact } from './OrderPanel.vue'

export const NO_ANSWER = '连接失败了,一会儿再试吧'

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

export const consigneeFacts = (consignee: OrderConsignee): Fact[] => [
  { label: '收货人', text: consignee.order_shr_name ?? '空' },
  { label: '联系电话', text: consignee.order_shr_tel ?? '空' },
  { label: '邮编', text: consignee.order_shr_youbian ?? '空' },
  { label: '收货地址', text: consignee.order_address_daifa ?? '空' },
]
