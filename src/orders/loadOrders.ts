import type { ReplyOf } from '@/server/commands'
import { type Id, type OrderRecord, recordsOf } from '@/server/records'
import { type Expected, send } from '@/server/send'

/** A page of the orders that the user has received or placed, the newest first: of any status, unless one is given. */
export async function loadOrders(
  { side, status = '999', search = '' }: { side: 'seller' | 'buyer'; status?: Id; search?: string },
  page: number,
  expected: Expected<ReplyOf<'get_my_order'>>,
) {
  const orderType_sender_or_receiver = side === 'seller' ? 'order_type_receiver' : 'order_type_sender'
  const fields = { page, orderType_sender_or_receiver, orderType: status, G_dingdan_key: search } as const
  const reply = await send('get_my_order', fields, expected)
  return reply && recordsOf(reply, 'sp')
}

/** To whom an order goes. */
export async function loadConsignees(
  { s_order_id: orderId, s_order_sp_fabu_userId: userId222, s_order_tijiao_userId: uid }: OrderRecord,
  expected: Expected<ReplyOf<'get_order_wuliu'>>,
) {
  const reply = await send('get_order_wuliu', { orderId, userId222, uid }, expected)
  return reply && recordsOf(reply, 'sp')
}
