/*
 * Fills the store with dealings between three users who must already exist. Times are counted back
 * from a single moment, now, so the data looks equally fresh whenever it is written. Orders copy
 * text, price and pictures from the seller's stored products, and one message borrows a shoe
 * picture, so the products have to be published before this runs.
 */
import { picturesOf } from '../items'
import { randomText } from '../random'
import type { Service } from '../service'
import { fullTime } from '../time'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

type People = Record<'yipin' | 'nanhu' | 'zhuanzhuan', number>

/**
 * Stands in the consignee row and is copied into each order. The order's address line repeats
 * city, district and house by hand, so a change to the row must be made there too.
 */
const CONSIGNEE = { name: '林小雨', phone: '13900001234', post_code: '200040' }

/** What the demo users have to do with one another: orders in every status, talks, news of the service. */
export function deal(service: Service, { yipin, nanhu, zhuanzhuan }: People) {
  const { store } = service
  const now = Date.now()

  store.insert('consignees', {
    ...CONSIGNEE,
    user_id: zhuanzhuan,
    province: '上海市',
    city: '上海市',
    district: '静安区',
    street: '',
    address: '新闸路88号1203室',
    is_default: 1,
  })

  function order(buyer: number, seller: number, status: number, days: number, memo = '') {
    // The status doubles as the offset, so orders of different status with one seller show
    // different products: status 0 takes the newest, status 8 the ninth newest. The seller needs
    // more products than that number, or there is no row and reading item.id throws.
    const item = store.all<{ id: number; description: string; number: string; price: string }>(
      "select * from items where user_id = ? and kind = '1' order by id desc limit 1 offset ?",
      seller,
      status,
    )[0]!
    const model = store.get<{ model: string }>('select model from item_specs where item_id = ?', item.id)?.model ?? ''
    // Days may be a fraction: 0.1 is 2.4 hours ago.
    const created_at = now - days * DAY
    const quantity = status + 1
    const id = store.insert('orders', {
      number: `${fullTime(created_at).replace(/\D/g, '')}${1000 + status}`,
      buyer,
      seller,
      item_id: item.id,
      description: item.description,
      item_number: item.number,
      model,
      unit_price: item.price,
      quantity,
      total: String(Number(item.price) * quantity),
      pictures: JSON.stringify(picturesOf(service, item.id).map(({ file }) => file)),
      memo,
      consignee_name: CONSIGNEE.name,
      consignee_phone: CONSIGNEE.phone,
      post_code: CONSIGNEE.post_code,
      address: '上海市 静安区 新闸路88号1203室',
      status,
      created_at,
    })
    // An order of status 0 gets no entry. The others get one for the status they have now, six
    // hours after the order, so one placed a day ago changed 18 hours ago. With less than a
    // quarter of a day the entry would lie in the future.
    if (status)
      store.insert('order_log', { order_id: id, status, memo: '', user_id: seller, created_at: created_at + DAY / 4 })
  }
  order(zhuanzhuan, nanhu, 8, 20)
  order(zhuanzhuan, yipin, 2, 12)
  order(zhuanzhuan, nanhu, 3, 3)
  order(zhuanzhuan, yipin, 1, 1, '请用大一号的盒子')
  order(zhuanzhuan, yipin, 0, 0.1)
  order(nanhu, zhuanzhuan, 0, 0.2, '送人的，请不要放价格单')

  /** What is older than an hour has been read. */
  function talk(a: number, b: number, messages: { from: number; minutesAgo: number; text?: string; file?: string }[]) {
    // A talk is stored once for each side, with user and peer swapped, while each message is
    // stored once.
    store.insert('conversations', { user_id: a, peer: b, push_name: randomText() })
    store.insert('conversations', { user_id: b, peer: a, push_name: randomText() })
    for (const { from, minutesAgo, text = '', file = '' } of messages) {
      store.insert('messages', {
        sender: from,
        receiver: from === a ? b : a,
        type: file ? '2' : '1',
        text,
        file,
        read: minutesAgo > 60 ? 1 : 0,
        created_at: now - minutesAgo * MINUTE,
      })
    }
  }
  const shoe = store.get<{ file: string }>(
    'select file from item_pictures join items on id = item_id where user_id = ? order by id desc, slot',
    nanhu,
  )!
  talk(zhuanzhuan, nanhu, [
    { from: zhuanzhuan, minutesAgo: 190, text: '你好，这款还有38码吗？' },
    { from: nanhu, minutesAgo: 184, text: '有的，今天就能发' },
    { from: nanhu, minutesAgo: 183, file: shoe.file },
    { from: zhuanzhuan, minutesAgo: 181, text: '好，我先转发，有人要就下单' },
  ])
  talk(zhuanzhuan, yipin, [
    { from: yipin, minutesAgo: 2900, text: '欢迎关注！每天上午十点上新' },
    { from: zhuanzhuan, minutesAgo: 2890, text: '谢谢，图片很清楚' },
    { from: yipin, minutesAgo: 42, text: '新款到了，先到先得' },
  ])

  for (const [text, days] of [
    ['欢迎使用禾栈助手。点“转发”，图片和文字会一起准备好。', 9],
    ['请不要把密码和验证码告诉任何人，我们不会向您索要。', 1],
  ] as const) {
    store.insert('system_messages', { user_id: null, text, created_at: now - days * DAY })
  }
  // The welcome goes in first and so has the lower id. If the table was empty before, min(id)
  // finds it, and the later warning stays unread.
  store.run('insert into system_messages_read (message_id, user_id) select min(id), ? from system_messages', zhuanzhuan)
}
