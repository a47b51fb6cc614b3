/*
 * Places, lists, moves on and cancels orders between a buyer and the owner of an item. An order is
 * a copy made at that moment: price, description, pictures and address are stored with it, so
 * later changes to the item don't reach it. Commands that take an order id go through findOrder,
 * which lets only its two sides in, and then check which side may act. A change of status also
 * goes into order_log, which serves both as history and to recognise a repeated request.
 */
import { priceIn, totalOf } from '../src/server/price'
import { avatarOf, large, thumbnail } from './addresses'
import { type Call, type Commands, done, list, PAGE_SIZE, read, refuse, type Reply } from './commands'
import type { Row } from './database'
import { findItem, type Item, picturesOf } from './items'
import { displayTime, fullTime } from './time'

/**
 * buyer and seller are user ids, pictures is a JSON array of file names, and status is a key of
 * STATUSES. Commands take the id; number is what users are shown.
 */
interface Order extends Row {
  id: number
  number: string
  buyer: number
  seller: number
  pictures: string
  status: number
  created_at: number
}

/**
 * The keys are stored in orders and order_log and sent by clients, so they can't be renumbered
 * without changing the rows too. They don't follow the course of an order: 3, sent, comes before
 * 2, finished.
 */
const STATUSES: Record<number, string> = { 0: '待付款', 1: '待发货', 3: '已发货', 2: '已完成', 8: '退款/退货' }

/** What the order form shows while no model is chosen. */
const NO_MODEL = '选择型号'

/** The price as the shop has it now. */
function priceOf({ store }: Call, item: Item, model: string): string {
  // An order without a model takes the item's own price. A named model must still be in
  // item_specs, or the order is refused instead of falling back to that price.
  if (!model) return priceIn(item.price)
  const row = store.get<{ price: string }>(
    'select price from item_specs where item_id = ? and model = ?',
    item.id,
    model,
  )
  return row ? priceIn(row.price) : refuse('这个型号已经没有了，请重新选择')
}

/** What a piece costs. Whoever has confirmed another price than the shop's is told first. */
function agreedPrice(call: Call, item: Item, model: string): string {
  const price = priceOf(call, item, model)
  // The total of one piece is 0 when the price has no readable amount or is zero; both are
  // refused, so nothing is ordered for free.
  if (!totalOf(price, 1)) refuse('这个商品还没有标价，请先联系商家')
  // A form that confirms no readable price gets the shop's.
  const confirmed = priceIn(call.text('selected_gui_ge_price'))
  if (!confirmed) return price
  // The older form may know a single price for all models.
  const known = call.has('order_shr_name') ? [price] : [price, priceIn(item.price)]
  // Compared as numbers, so '10' and '10.00' agree, and what is returned is the shop's figure, not
  // the client's text. For a model at 20 of an item at 10, the older form may confirm either and
  // pays what it confirmed; 15 is refused.
  return (
    known.find((one) => Number(one) === Number(confirmed)) ?? refuse(`商家已经把价格改为${price}元，请核对后再提交`)
  )
}

/**
 * All checks come before the insert, so a refused order leaves no row.
 */
function placeOrder(call: Call) {
  const { store, service } = call
  const buyer = call.user().id
  const item = findItem(call, call.number('sp_id'))
  // The placeholder becomes an empty model, which priceOf takes as the item itself.
  const model = call.text('selected_gui_ge_name').replace(NO_MODEL, '')
  const quantity = call.number('total_order_nums')
  if (quantity < 1) refuse('请输入正确的数量')
  // The older form has no consignee.
  if (call.has('order_shr_name') && !call.text('order_shr_name').trim()) refuse('请选择收货人')
  const price = agreedPrice(call, item, model)
  const now = Date.now()
  // The number is the time's digits and the count of orders in four places: 41 orders give 0041,
  // 12345 give 2345. Orders of the same moment differ by that count, which holds because nothing
  // is awaited between counting and inserting, and because cancelling keeps the row.
  store.insert('orders', {
    number: `${fullTime(now).replace(/\D/g, '')}${String(store.count('orders') % 10_000).padStart(4, '0')}`,
    buyer,
    seller: item.user_id,
    item_id: item.id,
    description: call.text('selected_sp_desc') || item.description,
    item_number: call.text('sp_bian_hao') || String(item.number),
    model,
    unit_price: price,
    quantity,
    total: String(totalOf(price, quantity)),
    pictures: JSON.stringify(picturesOf(service, item.id).map(({ file }) => file)),
    memo: call.text('order_memo'),
    consignee_name: call.text('order_shr_name'),
    consignee_phone: call.text('order_shr_tel'),
    post_code: call.text('order_shr_youbian'),
    address: call.text('order_address_daifa'),
    created_at: now,
  })
  return done({ msg: '订单已提交' })
}

/**
 * The other side is the one who isn't asking: the gu_ fields describe that user, whose row must
 * exist. The rest is the same for buyer and seller.
 */
function orderRecord(call: Call, order: Order, other: number): Reply {
  const user = call.service.findUser('id', other)!
  // Undefined for an order without pictures, which then gets empty addresses.
  const [picture] = JSON.parse(order.pictures) as string[]
  return {
    s_order_id: order.id,
    s_order_timestamp: order.number,
    s_order_date: displayTime(order.created_at),
    s_order_type: order.status,
    s_order_memo: order.memo,
    s_order_nums: order.quantity,
    s_order_price_heji: order.total,
    sp_id: order.item_id,
    s_order_sp_bianhao: order.item_number,
    s_order_sp_xinghao: order.model,
    s_order_sp_desc: order.description,
    s_order_sp_pics_1_240: picture ? thumbnail(call, picture) : '',
    s_order_sp_pics_1_720: picture ? large(call, picture) : '',
    s_order_sp_fabu_userId: order.seller,
    s_order_tijiao_userId: order.buyer,
    gu_userId: other,
    gu_user_tx: avatarOf(call, user.avatar),
    gu_userNickName: user.nickname,
  }
}

function ownOrders(call: Call) {
  const { store } = call
  const user = call.user().id
  // The side becomes a column name within the SQL text, where no parameter can stand. It therefore
  // comes from these constants and not from the request; whatever isn't the receiver counts as the
  // buyer.
  const [side, otherSide] =
    call.text('orderType_sender_or_receiver') === 'order_type_receiver'
      ? (['seller', 'buyer'] as const)
      : (['buyer', 'seller'] as const)
  const status = call.text('orderType')
  // No user has ever seen a list of all orders, or searched them: nobody knows what another server would make of that.
  if (!Object.hasOwn(STATUSES, status) || call.text('G_dingdan_key')) refuse('没有这样的订单列表')
  const orders = store.all<Order>(
    `select * from orders where ${side} = ? and cancelled = 0 and status = ? order by id desc limit ? offset ?`,
    user,
    Number(status),
    PAGE_SIZE,
    call.page() * PAGE_SIZE,
  )
  // New ones are among those that wait for their payment.
  if (side === 'seller' && call.page() === 0 && status === '0')
    store.note(() => store.update('users', user, { orders_seen_at: Date.now() }))
  return read(
    list(
      'sp',
      orders.map((order) => orderRecord(call, order, order[otherSide])),
    ),
  )
}

/** An order of the user's, on whichever side of it. */
function findOrder(call: Call, field: string): Order {
  // A missing order, a cancelled one and one of other users get the same answer, so nobody learns
  // which ids exist. Both sides pass here: commands meant for one of them must check that
  // themselves.
  const user = call.user().id
  return (
    call.store.get<Order>(
      'select * from orders where id = ? and cancelled = 0 and ? in (buyer, seller)',
      call.number(field),
      user,
    ) ?? refuse('没有找到这个订单')
  )
}

/**
 * The outer key is the address a call goes to, the inner one its dt.
 */
export const orders: Commands = {
  at_order_submit: {
    tijiao_order: placeOrder,

    add_order_status(call) {
      const { store } = call
      const order = findOrder(call, 'order_id__order_id__')
      const user = call.user().id
      if (order.seller !== user) refuse('只有商家可以更改订单状态')
      const status = call.number('order_type')
      // The text is checked as well, because 0 is a status itself: an empty field must not pass
      // for it.
      if (!call.text('order_type') || !Object.hasOwn(STATUSES, status)) refuse('请选择订单状态')
      const memo = call.text('order_memo')
      // Only the latest entry counts. Going from 3 to 1 and back to 3 makes three entries, and the
      // same status with another memo is a change too.
      const last = store.get('select status, memo from order_log where order_id = ? order by id desc limit 1', order.id)
      // The same once more is a second try, after an answer that was lost.
      const isKnown = last?.status === status && last.memo === memo
      if (!isKnown)
        store.together(() => {
          // Status and log entry have to change as one. An entry without its update would make the
          // next try look like a repeat, and the order would keep its old status.
          store.update('orders', order.id, { status })
          store.insert('order_log', { order_id: order.id, status, memo, user_id: user, created_at: Date.now() })
        })
      return done({
        s_order_type: status,
        s_order_id: order.id,
        s_order_sp_fabu_userId: order.seller,
        s_order_tijiao_userId: order.buyer,
      })
    },
  },

  at_order_get: {
    get_my_order: ownOrders,

    get_order_wuliu(call) {
      const order = findOrder(call, 'orderId')
      return read(
        list('sp', [
          {
            order_shr_name: order.consignee_name,
            order_shr_tel: order.consignee_phone,
            order_shr_youbian: order.post_code,
            order_address_daifa: order.address,
          },
        ]),
      )
    },

    // Newest first. An order that was never moved has an empty log, since placing it writes no
    // entry.
    get_order_type_update_log(call) {
      const changes = call.store.all<{ status: number; memo: string; created_at: number }>(
        'select * from order_log where order_id = ? order by id desc',
        findOrder(call, 'orderId').id,
      )
      return read(
        list(
          'sp',
          changes.map(({ status, memo, created_at }) => ({
            op_op_adddate: displayTime(created_at),
            op_to_order_type_cn: STATUSES[status],
            op_op_memo: memo,
          })),
        ),
      )
    },

    doDelOrder(call) {
      const order = findOrder(call, 'orderId')
      if (order.buyer !== call.user().id) refuse('只有订货人可以取消订单')
      if (order.status !== 0) refuse('待付款状态的订单方可取消，如遇问题请联系商家或客服')
      // The row stays and is only marked. Lists and findOrder skip it from then on, so cancelling
      // once more finds no order.
      call.store.update('orders', order.id, { cancelled: 1 })
      return done()
    },
  },
}
