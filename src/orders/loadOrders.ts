import { awaitOrders } from '@/account/ownDetail'
import { store } from '@/platform/store'
import type { ReplyOf } from '@/server/commands'
import { type OrderRecord, recordsOf } from '@/server/records'
import { type Expected, QUIETLY, send } from '@/server/send'
import { LISTS } from './statuses'

/** There is no list of all orders that a user has ever seen: whoever looks for one looks into each. */
export const ALL_LISTS = LISTS.map(({ value }) => value)

/** A page of the orders that the user has received or placed, the newest first: that page of each of the lists. */
export async function loadOrders(
  side: 'seller' | 'buyer',
  statuses: string[],
  page: number,
  expected: Expected<ReplyOf<'get_my_order'>>,
): Promise<OrderRecord[] | undefined> {
  const orderType_sender_or_receiver = side === 'seller' ? 'order_type_receiver' : 'order_type_sender'
  const look = side === 'seller' && page === 0 && awaitOrders()
  // Nobody waits for this one, and beside many lists the look may come too late.
  if (expected.failed === false) await look
  const lists = statuses.map((orderType) =>
    send('get_my_order', { page, orderType_sender_or_receiver, orderType, G_dingdan_key: '' }, expected),
  )
  const orders = (await Promise.all(lists)).map((reply) => reply && recordsOf(reply, 'sp'))
  return orders.every((found) => found !== undefined) ? orders.flat() : undefined
}

export const isSameOrder = (one: OrderRecord, other: OrderRecord) => String(one.s_order_id) === String(other.s_order_id)

/** The order as it is now: `null` when none of the lists has it, nothing when the server doesn't say. */
export async function findOrder(order: OrderRecord, statuses = ALL_LISTS): Promise<OrderRecord | null | undefined> {
  const side = String(order.s_order_sp_fabu_userId) === store.get('userId') ? 'seller' : 'buyer'
  for (let page = 0; ; page++) {
    const found = await loadOrders(side, statuses, page, QUIETLY)
    if (!found) return
    const now = found.find((other) => isSameOrder(other, order))
    if (now) return now
    // Behind older ones it doesn't stand.
    if (!found.some(({ s_order_id }) => Number(s_order_id) > Number(order.s_order_id))) return null
  }
}

/** To whom an order goes. */
export async function loadConsignees(
  { s_order_id: orderId, s_order_sp_fabu_userId: userId222, s_order_tijiao_userId: uid }: OrderRecord,
  expected: Expected<ReplyOf<'get_order_wuliu'>>,
) {
  const reply = await send('get_order_wuliu', { orderId, userId222, uid }, expected)
  return reply && recordsOf(reply, 'sp')
}
