/*
 * Drives the order commands through a test server the way a client would, and checks the answers
 * of both sides. Tests start from setUp, which logs in a buyer and a seller, fetches an item and
 * returns helpers bound to those accounts. Orders go in through place and come back through list,
 * so a test sees what the users would see. Listing isn't free of effects: the seller's first page
 * of status 0 also marks new orders as seen, so the order of calls matters.
 */
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const { ask, login, upload } = testServer()

async function setUp() {
  const [buyer, seller] = [await login('xinshou'), await login('nanhu')]
  const { sp0: item } = await ask('at_get_20161129', {
    dt: 'getXinKuanFromAuser_ALL_GUANZHU',
    dw1: 'wode',
    viewUserId: seller.userId,
    userId: buyer.userId,
    doc_type: '1',
  })
  // The models arrive as JSON text within the item. The first row is skipped and the second taken,
  // so the list needs at least two.
  const [, row] = JSON.parse(item.sp_gui_ges).all_guige_list
  // The defaults make an order that is accepted, and fields comes last so that a test can spoil or
  // replace one value. placeOrder reads neither total_order_price nor userid_of_sp: the total
  // comes from price and quantity, the seller from the item.
  const place = (fields = {}) =>
    ask('at_order_submit', {
      dt: 'tijiao_order',
      userId: buyer.userId,
      userid_of_sp: 4,
      selected_gui_ge_name: row.sp_xinghao,
      selected_gui_ge_price: row.sp_price,
      total_order_nums: 3,
      total_order_price: '0.03',
      selected_sp_desc: item.sp_desc,
      userToken: buyer.userToken,
      sp_bian_hao: item.sp_bianhao,
      sp_id: item.sp_id,
      order_memo: '周五前要',
      order_shr_name: '小林',
      order_shr_tel: '13900000000',
      order_address_daifa: '上海市',
      ...fields,
    })
  const list = (side: 'sender' | 'receiver', { userToken } = seller, fields = {}) =>
    ask('at_order_get', {
      dt: 'get_my_order',
      page: 0,
      orderType_sender_or_receiver: `order_type_${side}`,
      orderType: '0',
      G_dingdan_key: '',
      userToken,
      ...fields,
    })
  return { buyer, seller, item, row, place, list }
}

test('an order costs what the shop asks, reaches the owner of the item, and is new until they see it', async () => {
  const { buyer, seller, item, row, place, list } = await setUp()
  // Each case changes a single field of a good order, so the refusal can only be due to that
  // field.
  for (const wrong of [
    { total_order_nums: 0 },
    { total_order_nums: '1.5' },
    { selected_gui_ge_name: '没有' },
    // Confirmed before the shop has changed it.
    { selected_gui_ge_price: '0.01' },
    { order_shr_name: '' },
    { sp_id: 999 },
  ]) {
    expect(await place(wrong), JSON.stringify(wrong)).toMatchObject({ code: '0001' })
  }
  // Besides counting, this marks what the seller already has as seen. Without it the '0' expected
  // below could fail on older orders.
  const before = (await list('receiver')).c
  const hasNew = async () => (await ask('at_get', { dt: 'getMyDetail_1208', userToken: seller.userToken })).is_you_dd
  expect(await hasNew()).toBe('0')
  expect(await place()).toMatchObject({ code: '0000' })
  // Looking at orders of another status must not count as having seen the new one.
  await list('receiver', seller, { orderType: '2' })
  expect(await hasNew()).toBe('1')

  // Three pieces, worked out in hundredths and rounded, since a product of decimals may be
  // slightly off: a price of 19.99 gives 5997 / 100, so '59.97'.
  const total = String(Math.round(Number(row.sp_price) * 300) / 100)
  const order = {
    s_order_type: 0,
    s_order_price_heji: total,
    s_order_sp_xinghao: row.sp_xinghao,
    s_order_memo: '周五前要',
    sp_id: item.sp_id,
    s_order_sp_pics_1_240: item.sp_detail_pic1,
    gu_userNickName: '新手小店',
  }
  // Just one more than before: the refused orders above have left nothing behind.
  expect(await list('receiver')).toMatchObject({ c: before + 1, sp0: order })
  expect(await hasNew()).toBe('0')
  // Both sides read the same order, but each is shown the name of the other.
  expect(await list('sender', buyer)).toMatchObject({ c: 1, sp0: { ...order, gu_userNickName: '南湖鞋包批发' } })
  expect(await list('sender', buyer, { orderType: '1' })).toMatchObject({ code: '017', c: 0 })
})

test('a price counts as it is read, and nothing is ordered without one', async () => {
  const { buyer, seller, item, place, list } = await setUp()
  // Gives the item a new price and orders with that same text as the confirmed one, so only the
  // reading of the price decides.
  const orderAt = async (sp_price_noXingHao: string) => {
    // With no models left, the order has to name the placeholder, and the price is the item's own.
    const edit = { dt: 'updateShangPin_0120_0407_061112', dealSpId: item.sp_id, sp_desc: '包', sp_gui_ges_nums: 0 }
    await upload({ ...edit, sp_price_noXingHao, userToken: seller.userToken }, undefined, 'at_update_sp061122')
    return (await place({ selected_gui_ge_name: '选择型号', selected_gui_ge_price: sp_price_noXingHao })).code
  }
  expect(await orderAt('1,299元')).toBe('0000')
  for (const none of ['', '0', '面议', '59千克装']) expect(await orderAt(none), none).toBe('0001')
  // Only the first attempt became an order. It keeps 3 × 1299 = 3897, though the item's price was
  // changed four times afterwards.
  expect(await list('sender', buyer)).toMatchObject({ c: 1, sp0: { s_order_price_heji: '3897' } })
})

test('the older form shows one price for all models, and orders at it', async () => {
  const { buyer, seller, item, list } = await setUp()
  const models = { sp_gui_ges_nums: 2, sp_xinghao_0: '小', sp_price_0: '10', sp_xinghao_1: '大', sp_price_1: '20' }
  const edit = { dt: 'updateShangPin_0120_0407_061112', dealSpId: item.sp_id, sp_desc: '包', ...models }
  await upload({ ...edit, userToken: seller.userToken }, undefined, 'at_update_sp061122')
  // Without order_shr_name the order counts as one of the older form, which may confirm the item's
  // price instead of the model's.
  const order = { dt: 'tijiao_order', sp_id: item.sp_id, total_order_nums: 2, userToken: buyer.userToken }
  const orderAt = async (selected_gui_ge_price: string) =>
    (await ask('at_order_submit', { ...order, selected_gui_ge_name: '大', selected_gui_ge_price })).code
  // The model costs 20 and the item shows 10. 15 is neither and is refused; 10 is accepted, and
  // the total becomes 2 × 10 = 20.
  expect([await orderAt('15'), await orderAt('10')]).toEqual(['0001', '0000'])
  expect(await list('sender', buyer)).toMatchObject({ c: 1, sp0: { s_order_price_heji: '20' } })
})

test('many orders at once have a number each', async () => {
  const { buyer, place, list } = await setUp()
  await Promise.all(Array.from({ length: 400 }, () => place()))
  // A set drops duplicates, so a size of 400 shows both that no order was lost and that no number
  // was given twice.
  const numbers = new Set<string>()
  for (let page = 0; page < 20; page++) {
    const { c, ...orders } = await list('sender', buyer, { page })
    for (let index = 0; index < c; index++) numbers.add(orders[`sp${index}`].s_order_timestamp)
  }
  expect(numbers.size).toBe(400)
})

test('the seller moves an order on, the buyer cancels it before, nobody else sees it', async () => {
  const { buyer, seller, place, list } = await setUp()
  await place()
  await place()
  // Lists begin with the newest, so first is the order that was placed last.
  const [first, second] = await list('sender', buyer).then(({ sp0, sp1 }) => [sp0.s_order_id, sp1.s_order_id])
  const stranger = await login('yipin')
  // userId stays the buyer's whoever moves the order: the token alone tells who acts.
  const move = ({ userToken }: typeof buyer, order_type: number) =>
    ask('at_order_submit', {
      dt: 'add_order_status',
      order_id__order_id__: first,
      userId: buyer.userId,
      userToken,
      order_memo: '顺丰',
      order_type,
    })
  const read = (dt: string, orderId: number, { userToken }: typeof buyer) =>
    ask('at_order_get', { dt, orderId, userToken })

  expect(await move(buyer, 1)).toMatchObject({ code: '0001' })
  expect(await move(seller, 7)).toMatchObject({ code: '0001' })
  // The second time, because the answer to the first was lost: that is one change.
  for (let time = 0; time < 2; time++)
    expect(await move(seller, 3)).toMatchObject({ code: '0000', s_order_type: 3, s_order_id: first })
  // One entry, although the move was sent twice.
  expect(await read('get_order_type_update_log', first, buyer)).toMatchObject({
    c: 1,
    sp0: { op_to_order_type_cn: '已发货', op_op_memo: '顺丰' },
  })
  expect(await read('get_order_wuliu', first, seller)).toMatchObject({
    code: '017',
    sp0: { order_shr_name: '小林', order_address_daifa: '上海市' },
  })
  expect(await read('get_order_wuliu', first, stranger)).toMatchObject({ code: '0001' })

  // Three reasons in turn: the first order is no longer waiting for payment, the seller may not
  // cancel, and the buyer may cancel the second while its status is 0.
  expect(await read('doDelOrder', first, buyer)).toMatchObject({ code: '0001' })
  expect(await read('doDelOrder', second, seller)).toMatchObject({ code: '0001' })
  expect(await read('doDelOrder', second, buyer)).toMatchObject({ code: '0000' })
  expect(await list('sender', buyer)).toMatchObject({ c: 0 })
  expect(await list('sender', buyer, { orderType: '3' })).toMatchObject({ c: 1, sp0: { s_order_id: first } })
})
