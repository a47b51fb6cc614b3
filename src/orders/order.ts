import { modelsOf } from '@/attributes/combinations'
import type { Orderable } from '@/pages'
import type { FieldsOf } from '@/server/commands'
import { isSameText } from '@/server/isSameText'
import { priceIn, totalOf } from '@/server/price'
import { type OrderRecord, type ShrRecord, SLOTS } from '@/server/records'

/** What the server knows an order without a model by. */
const NO_MODEL = '选择型号'

/** What the buyer has filled in. */
export interface OrderForm {
  model?: string
  /** As typed. */
  quantity: number | string
  memo: string
  /** Where it goes. */
  address?: ShrRecord
}

/** The price of a piece, how many, and the total. */
export function costOf(item: Orderable, { model, quantity }: OrderForm) {
  const row = modelsOf(item.sp_gui_ges_in).find(({ sp_xinghao }) => sp_xinghao === model)
  const price = priceIn(row?.sp_price ?? item.sp_price)
  const pieces = Math.max(1, Math.floor(Number(quantity)) || 1)
  return { price, pieces: String(pieces), total: String(totalOf(price, pieces)) }
}

/** What every order says. */
export function fieldsOf(item: Orderable, form: OrderForm): FieldsOf<'tijiao_order'> {
  const { price, pieces, total } = costOf(item, form)
  return {
    userid_of_sp: item.userid,
    selected_gui_ge_name: form.model ?? NO_MODEL,
    selected_gui_ge_price: price,
    total_order_nums: pieces,
    total_order_price: total,
    selected_sp_desc: item.sp_desc,
    sp_id: item.sp_id,
  }
}

/** Whether a list may show that order: to whom it goes, lists don't say. What it costs is for the shop to say. */
export const isAlike = (record: OrderRecord, order: FieldsOf<'tijiao_order'>) =>
  String(record.sp_id) === String(order.sp_id) &&
  String(record.s_order_nums) === String(order.total_order_nums) &&
  isSameText(record.s_order_sp_xinghao || NO_MODEL, order.selected_gui_ge_name || NO_MODEL) &&
  isSameText(record.s_order_memo, order.order_memo)

/** What tells an order from the user's others for the same item. */
export const nameOf = ({ order_shr_name, selected_gui_ge_name, total_order_nums }: FieldsOf<'tijiao_order'>) =>
  [order_shr_name, selected_gui_ge_name.replace(NO_MODEL, ''), `${total_order_nums}件`].filter(Boolean).join(' ')

/** The addresses of an item's pictures, each followed by "||", as the server takes them. */
export function picturesField(addresses: string) {
  const pictures = addresses.split('||').filter(Boolean)
  return JSON.stringify(SLOTS.map((slot) => pictures[slot - 1] ?? ''))
}
