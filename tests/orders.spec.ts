/*
 * Drives the client in a browser as buyer and seller accounts and checks how orders and consignee
 * addresses survive lost, late and repeated answers. Most tests sign in, reach a screen by its tab
 * or through openPage, and then intercept a command by its dt field to lose, delay or rewrite its
 * answer. Small helpers build locators that are looked up anew at every use, so they stay valid
 * while screens open and close. Interceptions have to be in place before the tap that sends the
 * command, and waits for an answer before the tap that brings it. Where something must not happen,
 * a test waits briefly and then looks.
 */
import type { Page, Route } from '@playwright/test'
import { ask, countSent, expect, fieldsOf, gate, holdUp, loseAnswer, onCommand, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { fingersOn, tapAgain, tapTwice } from './touch'

const orders = (page: Page) => screenOf(page, 'order_of_mine')
const cards = (page: Page) => orders(page).getByRole('article')
const openTab = (page: Page) => page.locator('#tab_dingdan').tap()
/**
 * Playwright matches a name as a substring by default; exact keeps a list's name from also finding
 * a button whose longer name contains it.
 */
const choose = (page: Page, list: string) => orders(page).getByRole('button', { name: list, exact: true }).tap()
/**
 * Sees responses only from the moment it is called, so callers start it before the tap that causes
 * the answer, or together with it in Promise.all.
 */
const answerTo = (page: Page, dt: string) =>
  page.waitForResponse((response) => fieldsOf(response.request()).get('dt') === dt)

test('orders are listed by side and status; each return to the tab begins with the received ones', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await openTab(page)
  await expect(cards(page)).toHaveCount(1)
  await expect(cards(page)).toContainText('待付款')
  // An array compares number and order of the buttons as well as their texts. The first button has
  // no text, hence the empty entry.
  await expect(cards(page).getByRole('button')).toHaveText(['', '订单人备注', '物流信息', '更新状态'])

  await choose(page, '待收货')
  await expect(page.getByText('暂无该类订单')).toBeVisible()
  await page.getByRole('button', { name: '提交的' }).tap()
  await expect(cards(page)).toContainText('已发货')
  await expect(cards(page).getByRole('button')).toHaveText(['', '物流信息', '订单状态'])

  // The side was switched to the submitted orders and the status to 待收货. After the return the side
  // is back to the received ones while the status has stayed: 待收货 is empty on that side, whereas
  // 待付款 would show a card.
  await page.locator('#tabDianpu').tap()
  await openTab(page)
  await expect(page.getByRole('button', { name: '收到的' })).toHaveClass(/chosen/)
  await expect(page.getByText('暂无该类订单')).toBeVisible()

  // Without an answer, no order stands under the name of another list.
  await choose(page, '待付款')
  // The card has to be there first, otherwise the count of zero further down would prove nothing.
  await expect(cards(page)).toHaveCount(1)
  await page.context().setOffline(true)
  await choose(page, '待收货')
  await expect(page.getByRole('button', { name: '没有加载出来' })).toBeVisible()
  await expect(cards(page)).toHaveCount(0)
})

test('whoever comes back to their orders reads on where they were, and a second tap on the tab leads to what is new', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  // The handler serves numbered orders in pages of twenty. With newest at 30, page 0 holds 30 down
  // to 11 and page 1 holds 10 down to 1, since ids below 1 are dropped. Raising newest puts orders
  // on top and shifts the borders between pages.
  let newest = 30
  let order: object | undefined
  await onCommand(page, 'get_my_order', async (route, fields) => {
    // The first real order serves as the template for all the made-up ones. It is fetched once;
    // later requests don't reach the server, because ??= skips its right side as soon as order is
    // set.
    order ??= (await (await route.fetch()).json()).sp0
    const first = newest - 20 * Number(fields.get('page'))
    const ids = Array.from({ length: 20 }, (_, index) => first - index).filter((id) => id > 0)
    // The id and the timestamp come after the spread so that they replace the template's. The
    // timestamp is what makes a card recognisable on the screen.
    const records = ids.map((id, index) => [`sp${index}`, { ...order, s_order_id: id, s_order_timestamp: `第${id}单` }])
    await route.fulfill({ json: { code: '017', c: ids.length, ...Object.fromEntries(records) } })
  })
  // The handler below reads this when it answers, so changing the variable changes the next answer
  // without a new interception.
  let is_you_dd = 0
  await onCommand(page, 'getMyDetail_1208', async (route) =>
    route.fulfill({ json: { ...(await (await route.fetch()).json()), is_you_dd } }),
  )
  await openTab(page)
  // The characters on both sides of the number keep 6 from matching 16 or 26.
  const card = (id: number) => cards(page).filter({ hasText: `第${id}单` })
  const dot = page.locator('#tab_dingdan .dot')
  for (const list of ['待付款', '待发货']) {
    await choose(page, list)
    // Order 6 is on the second page, which may still have to load when the list is scrolled. Each
    // try scrolls on by 900 pixels, and the short timeout lets the next try come soon.
    await expect(async () => {
      await orders(page)
        .locator('.paged-scroller')
        .evaluate((list) => list.scrollBy(0, 900))
      await expect(card(6)).toBeInViewport({ timeout: 200 })
    }).toPass()
    const { y } = (await card(6).boundingBox())!

    // Three orders come in on top, so newest is 33 in the first round and 36 in the second. A list
    // that merely kept its scroll offset would show order 6 three cards lower; the check allows
    // less than 5 pixels.
    newest += 3
    await Promise.all([answerTo(page, 'getMyDetail_1208'), page.locator('#defaultTab').tap()])
    // It stands above them, then in another list.
    is_you_dd = 1
    await Promise.all([answerTo(page, 'get_my_order'), openTab(page)])
    await page.waitForTimeout(300)
    expect(Math.abs((await card(6).boundingBox())!.y - y)).toBeLessThan(5)
    await expect(dot).toBeVisible()
    // The tab is open already, so this is the second tap, which goes to the top instead of keeping
    // the place.
    await openTab(page)
    await expect(card(newest)).toBeInViewport()
    // In the first round the new order stands in the list that is shown, so the dot goes. In the
    // second the shown list is 待发货, and the dot has to stay for what was not seen.
    await expect(dot).toBeVisible({ visible: list !== '待付款' })
  }
})

test('the seller sets a status with a note; a refused change leaves all as it was', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openTab(page)
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  const panel = page.getByRole('dialog', { name: '更改订单状态' })
  const confirm = panel.getByRole('button', { name: '确定更改状态' })
  await panel.getByLabel('备注').fill('顺丰 SF1234567890')
  // No status has been chosen yet, so this brings up an alert and leaves the panel open with its
  // note.
  await confirm.tap()
  await page.getByRole('alertdialog', { name: '' }).getByRole('button', { name: '确定' }).tap()

  await panel.getByRole('button', { name: '已发货' }).tap()
  await page.context().setOffline(true)
  await confirm.tap()
  await expect(page.getByText('网络连接故障, 重新试一下...')).toBeVisible()
  // After the failure both have to hold: the typed note is still in the panel for the next try,
  // and the card hasn't taken on a status that the server never got.
  await expect(panel.getByLabel('备注')).toHaveValue('顺丰 SF1234567890')
  await expect(cards(page)).toContainText('待付款')
  await page.context().setOffline(false)
  await confirm.tap()
  await expect(page.getByText('订单状态已更新为：已发货')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').tap()
  await expect(panel).toHaveCount(0)
  await expect(cards(page).locator('strong')).toHaveText('已发货')
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  await expect(panel.getByText(/更新为【已发货】/)).toContainText('备注：顺丰 SF1234567890')

  // One whose answer was lost is on the card once the panel tells of it.
  await onCommand(page, 'add_order_status', loseAnswer)
  await panel.getByRole('button', { name: '已完成' }).tap()
  await confirm.tap()
  // The notice from before may still be fading.
  await expect(page.getByText('网络连接故障, 重新试一下...').last()).toBeVisible()
  await panel.getByRole('button', { name: '取消' }).tap()
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  await expect(cards(page).locator('strong')).toHaveText('已完成')
  await panel.getByRole('button', { name: '取消' }).tap()

  // What the card learns with the panel may be older than the change, and come after it.
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  // The interception still loses answers, so the server has this status while the card goes on
  // showing 已完成.
  await panel.getByRole('button', { name: '退款/退货' }).tap()
  await confirm.tap()
  await expect(page.getByText('网络连接故障, 重新试一下...').last()).toBeVisible()
  await panel.getByRole('button', { name: '取消' }).tap()
  await page.unrouteAll()
  const { open, opened } = gate()
  await onCommand(page, 'get_my_order', async (route) => {
    // The answer is fetched before the gate and handed over after it. It therefore still says
    // 退款/退货 when it reaches the client, by which time the order has been set to 待发货.
    const response = await route.fetch()
    await opened
    await route.fulfill({ response })
  })
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  await expect(panel.getByText(/更新为【退款\/退货】/)).toBeVisible()
  await panel.getByRole('button', { name: '待发货' }).tap()
  await confirm.tap()
  await page.getByRole('alertdialog').getByRole('button').tap()
  open()
  // Gives the outdated answer time to arrive; without the wait the next check could pass before it
  // had a chance to overwrite the status.
  await page.waitForTimeout(300)
  await expect(cards(page).locator('strong')).toHaveText('待发货')

  // A slow one doesn't overtake the next.
  const slow = gate()
  // Holds back just the first change, 已发货; the second is free to go. If the client sent it at
  // once, the server would get 已完成 first and end with 已发货.
  await onCommand(page, 'add_order_status', (route) => slow.opened.then(() => route.continue()), 1)
  for (const status of ['已发货', '已完成']) {
    await cards(page).getByRole('button', { name: '更新状态' }).tap()
    await panel.getByRole('button', { name: status }).tap()
    await confirm.tap()
    // The first panel is left while its change is still on the way, which makes room to open the
    // panel for the second one.
    if (status === '已发货') await panel.getByRole('button', { name: '取消' }).tap()
  }
  await page.waitForTimeout(300)
  slow.open()
  // One alert for each change: leaving the panel didn't take the first one back.
  await expect(page.getByRole('alertdialog')).toHaveCount(2)
  await expect(cards(page).locator('strong')).toHaveText('已完成')
})

test('the buyer cancels an order that is not paid yet, though the first answer is lost', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await openTab(page)
  await page.getByRole('button', { name: '提交的' }).tap()
  const cancel = cards(page).getByRole('button', { name: '取消订单' })
  await cancel.tap()
  await page.getByRole('button', { name: '否，不取消此订单' }).tap()
  await expect(cards(page)).toHaveCount(1)

  // The shop has put it into a state that no list is for.
  await onCommand(page, 'doDelOrder', (route) => route.fulfill({ json: { code: '0002', msg: '商家已处理' } }), 1)
  // With every list empty the order can't be found again. That alone must not remove the card, as
  // the refusal doesn't say that the order was cancelled.
  await onCommand(page, 'get_my_order', (route) => route.fulfill({ json: { code: '017', c: 0 } }), 5)
  await cancel.tap()
  await page.getByRole('button', { name: '是，取消此订单' }).tap()
  await expect(page.getByText('商家已处理')).toBeVisible()
  await expect(cards(page)).toHaveCount(1)

  // The server carries out the first cancellation and its answer is lost. The second try meets an
  // order that is already gone and still has to end in the message of success, not in an error.
  await onCommand(page, 'doDelOrder', loseAnswer, 1)
  for (const message of ['网络连接故障, 重新试一下2', '订单取消成功']) {
    await cancel.tap()
    await page.getByRole('button', { name: '是，取消此订单' }).tap()
    await expect(page.getByText(message)).toBeVisible()
  }
  await expect(cards(page)).toHaveCount(0)
})

test('who moves on an order that its buyer has cancelled meanwhile reads why they can’t', async ({
  signIn,
  browser,
}) => {
  const seller = await signIn('yipin')
  await openTab(seller)
  // The panel is opened before the buyer cancels, so the seller goes on from a state that is
  // outdated by the time they confirm.
  await cards(seller).getByRole('button', { name: '更新状态' }).tap()
  // A page from browser.newPage has a browser context of its own, so both accounts stay signed in
  // side by side.
  const buyer = await signIn('zhuanzhuan', await browser.newPage())
  await openTab(buyer)
  await buyer.getByRole('button', { name: '提交的' }).tap()
  await cards(buyer).getByRole('button', { name: '取消订单' }).tap()
  await buyer.getByRole('button', { name: '是，取消此订单' }).tap()
  await expect(buyer.getByText('订单取消成功')).toBeVisible()

  await seller.getByRole('button', { name: '已发货' }).tap()
  await seller.getByRole('button', { name: '确定更改状态' }).tap()
  await expect(seller.getByText('没有找到这个订单')).toBeVisible()
  await seller.getByRole('button', { name: '取消' }).tap()
  // No list has it, which may have other reasons.
  await expect(cards(seller)).toHaveCount(1)
  // Loading the lists anew is what removes the card; the failed change by itself left it in place.
  await openTab(seller)
  await expect(cards(seller)).toHaveCount(0)
})

test('a new order has its dot until it was shown', async ({ signIn, browser }) => {
  const seller = await signIn('yipin')
  const dot = seller.locator('#tab_dingdan .dot')
  await openTab(seller)
  await expect(cards(seller).first()).toBeVisible()
  // A new order begins in 待付款. Leaving the tab on 已完成 means that the return shows a list without
  // it, so the dot has to stay.
  await choose(seller, '已完成')
  await expect(dot).toBeHidden()
  await seller.locator('#tabDianpu').tap()
  const buyer = await signIn('zhuanzhuan', await browser.newPage())
  const shop = { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId: 1, doc_type: '1' }
  const { sp0 } = await ask(buyer, 'at_get_20161129', shop)
  // The quantity marks this order: its card is recognised later by 数量: 7, and those of the rounds
  // below by 数量: 8.
  const order = { dt: 'tijiao_order', sp_id: sp0.sp_id, total_order_nums: 7 }
  expect(await ask(buyer, 'at_order_submit', order)).toMatchObject({ code: '0000' })
  await openTab(seller)
  await expect(dot).toBeVisible()
  await seller.waitForTimeout(300)
  await expect(dot).toBeVisible()

  // Whoever has left before the list comes hasn't seen it, though the server calls nothing new any more.
  const letGo = await holdUp(seller, 'get_my_order')
  await choose(seller, '待付款')
  await seller.locator('#tabDianpu').tap()
  // Listening starts before the held answer is let go, otherwise it could pass unnoticed and the
  // wait would hang.
  const list = answerTo(seller, 'get_my_order')
  letGo()
  await list
  // Going to another tab asks for the account's details again. The dot has to outlast that answer,
  // which by now reports nothing new.
  await Promise.all([answerTo(seller, 'getMyDetail_1208'), seller.locator('#defaultTab').tap()])
  await seller.waitForTimeout(300)
  await expect(dot).toBeVisible()

  // Nor has whoever gets no list, also after the phone has ended the client.
  await seller.unrouteAll()
  // A reload drops everything the page held in memory, so the dot can come back only if the client
  // has kept the unseen order somewhere that lasts.
  await seller.reload()
  await onCommand(seller, 'get_my_order', loseAnswer, 1)
  await openTab(seller)
  await expect(seller.getByText('网络好像连不上了')).toBeVisible()
  await Promise.all([answerTo(seller, 'getMyDetail_1208'), seller.locator('#defaultTab').tap()])
  await seller.waitForTimeout(300)
  await expect(dot).toBeVisible()
  await openTab(seller)
  await expect(cards(seller).first()).toContainText('数量: 7')
  await expect(dot).toBeHidden()
  // The dot must not return with the next look either: once shown, the order has to be forgotten
  // as new for good.
  await Promise.all([answerTo(seller, 'getMyDetail_1208'), seller.locator('#defaultTab').tap()])
  await seller.waitForTimeout(300)
  await expect(dot).toBeHidden()

  // Nor does it miss whoever goes on before anything has come: from the tab, through all lists, though a look hangs.
  async function chooseAll(page: Page) {
    for (const list of ['待付款', '待发货', '待收货', '已完成']) await choose(page, list)
  }
  // The first round enters the tab from outside. The second begins inside it, on the list the
  // first round ended with, and runs through the others without waiting for their cards.
  for (const lead of [openTab, chooseAll]) {
    await ask(buyer, 'at_order_submit', { ...order, total_order_nums: 8 })
    const { open: answer, opened: isAnswered } = gate()
    let asked = 0
    for (const dt of ['getMyDetail_1208', 'get_my_order']) {
      const answerLate = async (route: Route) => {
        // The server is asked right away and only its answer is held back. It may thus count the
        // order as shown while the client has displayed nothing.
        const response = await route.fetch()
        asked++
        await isAnswered
        // The page may have given the request up by now, in which case fulfilling it throws; that
        // is no failure of the test.
        await route.fulfill({ response }).catch(() => {})
      }
      await onCommand(seller, dt, answerLate, 1)
    }
    await lead(seller)
    // Both answers must have been fetched before the seller leaves, one for the details and one
    // for a list; otherwise the late arrival would not be what is tested.
    await expect.poll(() => asked).toBe(2)
    await seller.locator('#tabDianpu').tap()
    answer()
    await expect(dot).toBeVisible()

    // Nor does whoever is in another app see the list come.
    const turn = (to: 'hidden' | 'visible') =>
      seller.evaluate((state) => {
        // The property is put on the document itself, where it covers the browser's own. It has to
        // be configurable, or the second call, back to visible, would throw.
        Object.defineProperty(document, 'visibilityState', { configurable: true, value: state })
        document.dispatchEvent(new Event('visibilitychange'))
      }, to)
    await turn('hidden')
    await openTab(seller)
    await choose(seller, '待付款')
    // The list has come and shows the new order, yet the app is in the background. The dot may go
    // only after the return to the foreground.
    await expect(cards(seller).first()).toContainText('数量: 8')
    await seller.waitForTimeout(100)
    await expect(dot).toBeVisible()
    await turn('visible')
    await expect(dot).toBeHidden()
    // A handler that does nothing leaves its request without an answer. This is the look that
    // hangs during the next round.
    await onCommand(seller, 'getMyDetail_1208', () => {}, 1)
    // Ends the round on a list that the next one doesn't choose, so each choice there is a real
    // change.
    await choose(seller, '退款/退货')
    await expect(seller.getByText('暂无该类订单')).toBeVisible()
  }
})

test('the consignee is shown for the last order that was asked about, and only where the user has stayed', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  let answer = await holdUp(page, 'get_order_wuliu')
  await openTab(page)
  const consignee = cards(page).getByRole('button', { name: '物流信息' })
  await consignee.tap()
  await expect(consignee).toBeDisabled()
  // Asking for the note opens a dialog while the consignee is still on its way. The late answer
  // must not put a second dialog over it, so the count stays at one.
  await cards(page).getByRole('button', { name: '订单人备注' }).tap()
  answer()
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await page.goBack()

  answer = await holdUp(page, 'get_order_wuliu')
  await consignee.tap()
  // Now the user leaves the tab before the answer. It must open nothing over the other tab, nor
  // keep the button from working after the return.
  await page.locator('#tabDianpu').tap()
  answer()
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await openTab(page)
  await consignee.tap()
  await expect(page.getByRole('dialog', { name: '物流信息' })).toContainText('林小雨')
})

test('an order with a new address reaches the seller, who sends it off; the buyer reads the tracking number', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.locator('#defaultTab').tap()
  const item = page.getByRole('article').filter({ hasText: '衣品工厂店' }).filter({ hasText: '提交订货单' }).first()
  await item.getByRole('button', { name: '提交订货单' }).tap()
  const form = screenOf(page, 'order_sp')
  const submit = form.getByRole('button', { name: '提交订单' })
  await submit.tap()
  await page.getByRole('alertdialog').filter({ hasText: '请选择收货人，需填写姓名' }).getByRole('button').tap()

  await form.getByRole('button', { name: '选择收货人' }).tap()
  await page.getByRole('button', { name: '增加收货人' }).tap()
  const save = page.getByRole('button', { name: '保存' })
  await page.getByLabel('姓名').fill('王芳')
  await save.tap()
  await expect(page.getByText('请填写收货人电话')).toBeVisible()
  await page.getByLabel('联系电话').fill('13700001111')
  await page.getByRole('button', { name: '省市区' }).tap()
  await page.getByRole('dialog').getByText('确定').tap()
  await page.getByLabel('详细地址').fill('朝阳北路 101号')
  // Two taps in quick succession must save one address; the count of one below would be two
  // otherwise.
  await tapTwice(save)
  await page.getByRole('alertdialog').getByRole('button').tap()
  await expect(page.getByRole('button', { name: /北京市.*王芳/ })).toHaveCount(1)
  await page.getByRole('button', { name: /北京市.*王芳/ }).tap()

  const [model] = await form.locator('.chips button').allTextContents()
  await form.getByRole('button', { name: model!.trim() }).tap()
  // What is typed has to replace what the field held. If a 1 stayed in front, the panel would read
  // 数量：13, which does not contain 数量：3.
  await form.getByPlaceholder('数量').tap()
  await page.keyboard.type('3')
  await form.getByLabel('备注').fill('周五前要')
  await submit.tap()
  const panel = page.getByRole('dialog', { name: '订单确认' })
  await expect(panel).toContainText(`型号：${model!.trim()}数量：3`)
  const confirm = panel.getByRole('button', { name: '确认提交' })
  await page.context().setOffline(true)
  await confirm.tap()
  await expect(page.getByText('网络连接故障, 重新试一下...')).toBeVisible()
  await page.context().setOffline(false)
  // This follows a failed try and taps twice, so there are three chances to order. The seller must
  // find exactly one card with this quantity.
  await tapTwice(confirm)
  await page.getByRole('alertdialog').filter({ hasText: '提交成功' }).getByRole('button').tap()
  await expect(form).toHaveCount(0)
  await openTab(page)
  await page.getByRole('button', { name: '提交的' }).tap()
  const submitted = cards(page).filter({ hasText: '数量: 3' })
  await expect(submitted.locator('strong')).toHaveText('待付款')

  const seller = await signIn('yipin', await browser.newPage())
  await openTab(seller)
  const order = cards(seller).filter({ hasText: '数量: 3' })
  await expect(order).toHaveCount(1)
  await expect(order).toContainText(`型号: ${model!.trim()}`)
  await order.getByRole('button', { name: '订单人备注' }).tap()
  await seller.getByRole('dialog').filter({ hasText: '周五前要' }).getByRole('button').tap()
  await order.getByRole('button', { name: '物流信息' }).tap()
  await seller
    .getByRole('dialog')
    .filter({ hasText: /王芳.*13700001111.*朝阳北路 101号/ })
    .getByRole('button')
    .tap()
  await order.getByRole('button', { name: '更新状态' }).tap()
  await seller.getByRole('button', { name: '已发货' }).tap()
  await seller.getByLabel('备注').fill('顺丰 SF1234567890')
  await seller.getByRole('button', { name: '确定更改状态' }).tap()
  await expect(order.locator('strong')).toHaveText('已发货')

  // The card learns of it with the panel.
  await submitted.getByRole('button', { name: '订单状态' }).tap()
  await expect(submitted.locator('strong')).toHaveText('已发货')
  await page.getByRole('dialog').getByRole('button').tap()

  // Coming to the tab again leads back to the received side, so the buyer has to choose the
  // submitted orders once more before the card can be found.
  await openTab(page)
  await choose(page, '待收货')
  await page.getByRole('button', { name: '提交的' }).tap()
  await submitted.getByRole('button', { name: '订单状态' }).tap()
  await expect(page.getByRole('dialog')).toContainText('更新为【已发货】 备注：顺丰 SF1234567890')
})

/** The form for an item in the feed, with an address. */
async function openForm(page: Page, index = 0) {
  // Needs an account whose address book holds the entry chosen below. The index counts the order
  // buttons in the feed from zero, so a different one orders a different item.
  await page.locator('#defaultTab').tap()
  await page.getByRole('button', { name: '提交订货单' }).nth(index).tap()
  const form = screenOf(page, 'order_sp')
  await form.getByRole('button', { name: '选择收货人' }).tap()
  await page.getByRole('button', { name: /新闸路.*林小雨/ }).tap()
  return form
}

test('an order goes to its address as that was corrected last', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const form = await openForm(page)
  const book = screenOf(page, 'shouhuoren_dizhi')
  const correct = async (street: string) => {
    await form.getByRole('button', { name: '选择收货人' }).tap()
    await book.getByRole('button', { name: '修改林小雨' }).tap()
    await page.getByLabel('详细地址').fill(street)
    await page.getByRole('button', { name: '保存' }).tap()
  }
  // Goes back from the book without tapping an address. The form has to take over the correction
  // of the one chosen earlier by itself.
  const seeInForm = async (street: string) => {
    await expect(book.getByRole('button', { name: street })).toBeVisible()
    await page.goBack()
    await expect(book).toHaveCount(0)
    await expect(form).toContainText(street)
  }
  await correct('新闸路90号')
  await seeInForm('新闸路90号')

  // Whoever leaves after an answer was lost sees what has become of it.
  await onCommand(page, 'update_shouhuoren', loseAnswer)
  await correct('新闸路92号')
  const lost = page.getByText('连接失败了,一会儿再试吧')
  await expect(lost).toBeVisible()
  // This leaves the editor; the step back inside seeInForm then leaves the book. The server has
  // the correction although its answer was lost, so the book must show it.
  await page.goBack()
  await seeInForm('新闸路92号')
  await expect(lost).toBeHidden()

  // One that has left the book is chosen no more, also where the answer to its removal was lost.
  await form.getByRole('button', { name: '选择收货人' }).tap()
  await onCommand(page, 'del_shouhuoren', loseAnswer, 1)
  const remove = book.getByText('删除')
  const fingers = await fingersOn(page)
  // The entry is dragged 170 pixels to the left to uncover its delete button. One drag may not be
  // taken as a swipe, so it is repeated until the whole button is in view.
  await expect(async () => {
    await fingers.drag([
      [320, 100],
      [150, 100],
    ])
    await expect(remove).toBeInViewport({ ratio: 1, timeout: 1000 })
  }).toPass()
  // The first removal reaches the server and loses its answer. The second finds nothing left to
  // remove and must still report the entry as deleted.
  for (const message of [lost, page.getByText('已删除')]) {
    await remove.tap()
    await page.getByRole('button', { name: '确认' }).tap()
    await expect(message).toBeVisible()
  }
  await page.goBack()
  await form.getByRole('button', { name: '提交订单' }).tap()
  await expect(page.getByText('请选择收货人，需填写姓名')).toBeVisible()
})

test('a corrected address is tapped and opened as it is now, though the list has yet to come anew', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const another = { shr_xingming: '王芳', shr_dianhua: '13700001111', shr_dizhi: '朝阳北路101号', is_mo_ren: 0 }
  await ask(page, 'at_shouhuoren', { dt: 'add_shouhuoren', ...another })
  const form = await openForm(page)
  const book = screenOf(page, 'shouhuoren_dizhi')
  await form.getByRole('button', { name: '选择收货人' }).tap()
  await book.getByRole('button', { name: '修改王芳' }).tap()
  // Set up after the book has loaded, so what is held back is the reload that follows the save.
  // Until the end of the test the client has only its own knowledge of the change.
  const answer = await holdUp(page, 'getAllShouHuoRen')
  await page.getByLabel('详细地址').fill('朝阳北路202号')
  await page.getByLabel('设为默认').tap()
  await page.getByRole('button', { name: '保存' }).tap()

  // Whoever saves the other one again doesn't take the default back.
  await book.getByRole('button', { name: '修改林小雨' }).tap()
  // Making one address the default takes that away from the other. The client has to apply this
  // itself, or saving the other one from an outdated editor would make it the default again.
  await expect(screenOf(page, 'shouhuoren_dizhi_newupdate').getByLabel('设为默认')).not.toBeChecked()
  await page.goBack()
  const corrected = book.getByRole('button', { name: /默认.*朝阳北路202号.*王芳/ })
  await corrected.tap()
  await expect(form).toContainText('朝阳北路202号')
  answer()
})

test('whoever corrects an address far down the book stays there; one that they add comes into view', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const add = (name: string) =>
    ask(page, 'at_shouhuoren', { dt: 'add_shouhuoren', shr_xingming: name, shr_dianhua: '137', shr_dizhi: '1号' })
  // Sixteen entries make the book longer than the screen, so that staying in place and jumping to
  // an end can be told apart. Adding them one after the other fixes their order.
  for (let count = 1; count <= 16; count++) await add(`客人${count}`)
  const book = await openPage(page, 'shouhuoren_dizhi', 'refreshNowX', { dw: '' }, 'shouhuoren_dizhi')
  const save = async (name: string) => {
    // Starts listening before the save. The reloaded list and the closed editor are both awaited,
    // so the checks of the view that follow look at the book in its new state.
    const answered = page.waitForResponse((response) => fieldsOf(response.request()).get('dt') === 'getAllShouHuoRen')
    await page.getByLabel('姓名').fill(name)
    await page.getByLabel('联系电话').fill('138')
    await page.getByLabel('详细地址').fill('2号')
    await page.getByRole('button', { name: '保存' }).tap()
    await answered
    await expect(page.getByLabel('姓名')).toHaveCount(0)
  }
  await book.getByRole('button', { name: '修改客人2', exact: true }).tap()
  await save('老客人')
  await expect(book.getByText('老客人')).toBeInViewport()
  await page.getByRole('button', { name: '增加收货人' }).tap()
  await save('新客人')
  await expect(book.getByText('新客人')).toBeInViewport()
})

test('who orders what is sold out reads that, and can choose another model', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const form = await openForm(page)
  const [model] = await form.locator('.chips button').allTextContents()
  await form.getByRole('button', { name: model!.trim() }).tap()
  await form.getByRole('button', { name: '提交订单' }).tap()
  await onCommand(page, 'tijiao_order', (route, fields) => {
    // Changes the model while the order is on its way to one that the item doesn't have. The
    // refusal is thus the server's own and not a made-up answer.
    fields.set('selected_gui_ge_name', '卖完的')
    return route.continue({ postData: String(fields) })
  })
  await page.getByRole('button', { name: '确认提交' }).tap()
  await expect(page.getByText('这个型号已经没有了，请重新选择')).toBeVisible()
  await page.getByRole('button', { name: '再修改一下' }).tap()
  await expect(form.getByRole('button', { name: '提交订单' })).toBeEnabled()
})

const confirm = (page: Page) => page.getByRole('dialog', { name: '订单确认' }).getByRole('button', { name: '确认提交' })

/**
 * Returns right after the confirming tap, without waiting for an answer, so callers can act while
 * the order is on its way. Without an index it takes the first item.
 */
async function order(page: Page, index?: number) {
  const form = await openForm(page, index)
  await form.getByRole('button', { name: '提交订单' }).tap()
  await confirm(page).tap()
  return form
}

test('nobody orders at a price that the merchant has changed meanwhile', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  // The feed shows a price of yesterday.
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', async (route) => {
    const reply = await (await route.fetch()).json()
    // The reply mixes items with plain values such as its code; those have no sp_price and are
    // passed over. Only the feed is altered, so the server still judges the order by the real
    // price.
    for (const item of Object.values<{ sp_price?: string }>(reply)) if (item?.sp_price) item.sp_price = '1'
    await route.fulfill({ json: reply })
  })
  const form = await order(page)
  await expect(page.getByText(/商家已经把价格改为.*元/)).toBeVisible()
  // The confirmation is gone, so the user has to see the new price in the form and confirm again
  // before anything is ordered.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(form).not.toContainText('x 1.00元')
  await form.getByRole('button', { name: '提交订单' }).tap()
  await confirm(page).tap()
  await page.getByRole('alertdialog').filter({ hasText: '提交成功' }).getByRole('button').tap()
  // Its card shows the new price, too.
  const prices = screenOf(page, 'tab-kanxinkuan').locator('article strong', { hasText: '￥' })
  // toHaveText with a string compares the whole text, so a price that merely begins with ￥1
  // passes.
  await expect(prices.first()).not.toHaveText('￥1')
})

test('an order that never arrived is placed, though the account has ordered the item elsewhere meanwhile', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  // Places three real orders that each differ from the user's in one field: quantity, note or
  // consignee. Then it drops the user's own. A client that compares too little would take one of
  // them for the lost order and report success.
  const orderElsewhere = async (route: Route, fields: URLSearchParams) => {
    for (const [field, value] of [
      ['total_order_nums', '2'],
      ['order_memo', '另一台手机'],
      ['order_shr_name', '另一位顾客'],
    ] as const) {
      // A fresh copy for each turn, so that the changes don't add up.
      const elsewhere = new URLSearchParams(fields)
      elsewhere.set(field, value)
      await route.fetch({ postData: String(elsewhere) })
    }
    await route.abort()
  }
  await onCommand(page, 'tijiao_order', orderElsewhere, 1)
  const form = await openForm(page)
  await form.getByLabel('备注').fill('周五前要')
  await form.getByRole('button', { name: '提交订单' }).tap()
  await confirm(page).tap()
  await expect(page.getByText('网络连接故障, 重新试一下...')).toBeVisible()
  await confirm(page).tap()
  await page.getByRole('alertdialog').filter({ hasText: '提交成功' }).getByRole('button').tap()
  await openTab(page)
  await page.getByRole('button', { name: '提交的' }).tap()
  await choose(page, '待付款')
  // The one the account had before, the three from elsewhere and the user's own make five. Four
  // would mean that a lookalike was taken for it.
  await expect(cards(page)).toHaveCount(5)
})

test('whoever orders the same again is asked, whatever they have done since its answer was lost', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const form = screenOf(page, 'order_sp')
  const change = page.getByRole('button', { name: '再修改一下' })
  const leave = async () => {
    await form.getByRole('button', { name: '取消' }).tap()
    // Waits until the form is gone, because screenOf takes the newest one and could otherwise find
    // the one that is still closing.
    await expect(form).toHaveCount(0)
  }
  await onCommand(page, 'tijiao_order', loseAnswer)
  for (const index of [0, 1]) {
    await order(page, index)
    await expect(page.getByText('网络连接故障, 重新试一下...')).toBeVisible()
    await change.tap()
    await leave()
  }
  // They may also have left while it was on its way.
  const answer = await holdUp(page, 'tijiao_order')
  const another = page.getByRole('button', { name: '再提交一单' })
  await order(page)
  // The first item was already ordered in the loop above with its answer lost, so the client asks;
  // this sends it a second time, into the held answer.
  await another.tap()
  await change.tap()
  await expect(page.getByRole('button', { name: '正在提交…' })).toBeVisible()
  // What is typed now would not be ordered.
  const memo = form.getByLabel('备注')
  await memo.focus()
  await expect(memo).not.toBeFocused()
  await leave()
  await order(page)
  answer()
  await expect(another).toBeVisible()

  // The phone has ended the client.
  await page.reload()
  // The second item's order was lost before the reload. Being asked about it shows that the client
  // remembers unanswered orders beyond the life of the page.
  await order(page, 1)
  await expect(another).toBeVisible()
})

test('an order that is taken back before it has gone out is not placed, and leaves the form free', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const sent = countSent(page, 'tijiao_order')
  const answer = await holdUp(page, 'get_my_order')
  const { open: lose, opened: isLost } = gate()
  const loseLater = async (route: Route) => {
    await isLost
    await route.abort().catch(() => {})
  }
  // Added last, this takes the first look at the orders, and the one above holds the later looks.
  // The first attempt can thus fail long after the others have gone through.
  await onCommand(page, 'get_my_order', loseLater, 1)
  const form = await order(page)
  // The order is taken back while the client is still looking for an earlier one, before
  // tijiao_order has gone out. The same is then done with a changed order, by going back.
  await page.getByRole('button', { name: '再修改一下' }).tap()
  await form.getByLabel('备注').fill('周五前要')
  await form.getByRole('button', { name: '提交订单' }).tap()
  await confirm(page).tap()
  await page.goBack()
  await form.getByRole('button', { name: '取消' }).tap()
  await expect(form).toHaveCount(0)
  await order(page)
  answer()
  await page.getByRole('alertdialog').filter({ hasText: '提交成功' }).getByRole('button').tap()
  await expect(form).toHaveCount(0)
  // Three confirmations, of which two were taken back: just the last may have been sent.
  expect(sent()).toBe(1)
  // Whoever reads of a trouble now would order again.
  lose()
  await page.waitForTimeout(300)
  // Counts once, without retrying. A retrying check would also pass if the notice had appeared and
  // then faded.
  expect(await page.getByText('网络连接故障').count()).toBe(0)
})

test('an order whose answer is lost is placed once, unless the user wants another', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  let sent = 0
  await onCommand(page, 'tijiao_order', (route) => {
    sent++
    return loseAnswer(route)
  })
  const lost = page.getByText('网络连接故障, 重新试一下...')
  // An earlier one, still without its memo, hasn't arrived at all.
  await onCommand(page, 'tijiao_order', (route) => route.abort(), 1)
  let form = await order(page)
  await expect(lost).toBeVisible()
  // The old notice has to be gone, or the next check for it would be met by this one.
  await expect(lost).toBeHidden()
  await page.getByRole('button', { name: '再修改一下' }).tap()
  await form.getByLabel('备注').fill('周五前要')
  await form.getByRole('button', { name: '提交订单' }).tap()
  await confirm(page).tap()
  await expect(lost).toBeVisible()
  // The order with the note was placed and its answer lost. Confirming again has to find it and
  // report success without sending, so the count stays at one.
  await confirm(page).tap()
  await page.getByRole('alertdialog').filter({ hasText: '提交成功' }).getByRole('button').tap()
  await expect(form).toHaveCount(0)
  expect(sent).toBe(1)

  // Whoever leaves after the failure, and begins anew, is asked once.
  const question = page.getByRole('alertdialog')
  await order(page)
  await expect.poll(() => sent).toBe(2)
  // The first step back closes the confirmation, the second the form.
  await page.goBack()
  await page.goBack()
  await expect(form).toHaveCount(0)
  form = await order(page)
  await question.getByRole('button', { name: '不用了' }).tap()
  await expect(form).toHaveCount(0)
  expect(sent).toBe(2)
  // The question was answered a moment ago, so the same order now goes out without another one,
  // and the count rises from two to three.
  form = await order(page)
  await expect.poll(() => sent).toBe(3)

  // After a change they read which order there is, and can think it over.
  for (const [step, placed, times] of [
    ['增加', '林小雨 1件', 4],
    ['减少', '林小雨 2件', 5],
  ] as const) {
    await page.getByRole('button', { name: '再修改一下' }).tap()
    await form.getByRole('button', { name: step }).tap()
    await form.getByRole('button', { name: '提交订单' }).tap()
    await confirm(page).tap()
    await expect(question).toContainText(placed)
    // Closing the question must send nothing. The next tap on confirm brings it up again, and the
    // order goes out when that is answered.
    await page.goBack()
    await tapAgain(confirm(page))
    await question.getByRole('button', { name: '再提交一单' }).tap()
    await expect.poll(() => sent).toBe(times)
  }
})

test('an address whose answer is lost is added once, as it was typed last', async ({ signIn }) => {
  // Their first one: it becomes the default by itself.
  const page = await signIn('xinshou')
  await onCommand(page, 'add_shouhuoren', loseAnswer)
  const book = await openPage(page, 'shouhuoren_dizhi', 'refreshNowX', { dw: '' }, 'shouhuoren_dizhi')
  await page.getByRole('button', { name: '增加收货人' }).tap()
  await page.getByLabel('姓名').fill('王芳🌹')
  await page.getByLabel('联系电话').fill('13700001111')
  const save = page.getByRole('button', { name: '保存' })
  const lost = page.getByText('连接失败了,一会儿再试吧')
  await save.tap()
  await expect(lost).toBeVisible()
  await expect(lost).toBeHidden()

  // While nobody can say whether it is there, none is added. The server keeps no emoji, and makes a number of a post code.
  let isCut = true
  await onCommand(page, 'getAllShouHuoRen', async (route) => {
    if (isCut) return route.abort()
    const reply = await (await route.fetch()).json()
    // Alters the list the way such a server would. The client must recognise its own address
    // although the name has lost its emoji and the post code has become 0.
    for (const address of reply.shr) Object.assign(address, { shr_xingming: '王芳', you_bian: 0 })
    await route.fulfill({ json: reply })
  })
  await save.tap()
  await expect(lost).toBeVisible()
  isCut = false
  // The address is there already, without this line. Saving now has to change that entry: one
  // entry with the new text, not a second beside it.
  await page.getByLabel('详细地址').fill('朝阳北路101号')
  await save.tap()
  await expect(book.getByText('王芳')).toHaveCount(1)
  await expect(book).toContainText('朝阳北路101号')

  // Some servers refuse to change what is the same already.
  await expect(page.getByLabel('姓名')).toHaveCount(0)
  await onCommand(page, 'update_shouhuoren', (route) => route.fulfill({ json: { code: '0001', msg: '没有修改' } }))
  await page.getByRole('button', { name: '修改王芳' }).tap()
  // Nothing was changed, so the refusal means that the server already has what was wanted, and the
  // editor closes as after a success.
  await save.tap()
  await expect(page.getByLabel('姓名')).toHaveCount(0)
  await page.getByRole('button', { name: '增加收货人' }).tap()
  await page.getByLabel('姓名').fill('王芳🌹')
  await page.getByLabel('联系电话').fill('13700002222')
  await save.tap()
  await expect(lost).toBeVisible()
  await save.tap()
  await expect(page.getByLabel('姓名')).toHaveCount(0)
  // What they refuse otherwise has not been done.
  await page.getByRole('button', { name: '修改王芳' }).last().tap()
  // Here the typed values differ from the stored ones, so the same refusal counts as a failure:
  // its message is shown and the editor stays open.
  await page.getByLabel('联系电话').fill('')
  await save.tap()
  await expect(page.getByText('没有修改')).toBeVisible()
  await page.goBack()
  await expect(page.getByLabel('姓名')).toHaveCount(0)

  // The same once more never arrives, and is corrected: the first one stays as it is.
  await page.unrouteAll()
  await onCommand(page, 'add_shouhuoren', (route) => route.abort())
  await page.getByRole('button', { name: '增加收货人' }).tap()
  await page.getByLabel('姓名').fill('王芳')
  await page.getByLabel('联系电话').fill('13700001111')
  await page.getByLabel('详细地址').fill('朝阳北路101号')
  await save.tap()
  await expect(lost).toBeVisible()
  await page.unrouteAll()
  // What was typed before equals the first entry, so a client could mistake that one for its lost
  // address and overwrite it. Three entries at the end show that a new one was added instead.
  await page.getByLabel('详细地址').fill('朝阳北路202号')
  await save.tap()
  await expect(book.getByText('王芳')).toHaveCount(3)
})

test('an address is added once, and as the default, though the address book comes late or not at all', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const person = { shr_xingming: '王芳', shr_dianhua: '13700001111' }
  // Without its hyphen this number reads 112, just like the 11-2 added below. A comparison that
  // ignores punctuation would take the two for the same address.
  await ask(page, 'at_shouhuoren', { dt: 'add_shouhuoren', ...person, shr_dizhi: '文一西路1-12号', is_mo_ren: 1 })
  const openBook = () => openPage(page, 'shouhuoren_dizhi', 'refreshNowX', { dw: '' }, 'shouhuoren_dizhi')
  const save = page.getByRole('button', { name: '保存' })
  async function tryToAdd(street: string, lose: (route: Route) => Promise<void>) {
    await page.getByRole('button', { name: '增加收货人' }).tap()
    await page.getByLabel('姓名').fill(person.shr_xingming)
    await page.getByLabel('联系电话').fill(person.shr_dianhua)
    await page.getByLabel('详细地址').fill(street)
    await page.getByLabel('设为默认').tap()
    await onCommand(page, 'add_shouhuoren', lose, 1)
    await save.tap()
    // The button is enabled again once the try has ended, so the next save doesn't fall into one
    // that is still running.
    await expect(save).toBeEnabled()
  }

  // The server makes a number of a post code, also of none.
  await onCommand(page, 'getAllShouHuoRen', async (route) => {
    const reply = await (await route.fetch()).json()
    for (const address of reply.shr) address.you_bian = 0
    await route.fulfill({ json: reply })
  })

  // An older one looks alike, and this one never arrives.
  await onCommand(page, 'getAllShouHuoRen', (route) => route.abort(), 1)
  let book = await openBook()
  // Neither the book nor the new address has come through. The second save has to fetch the book,
  // see that the older lookalike is a different one, and add the address as the default.
  await tryToAdd('文一西路11-2号', (route) => route.abort())
  await save.tap()
  await expect(book.locator('.address', { hasText: '11-2号' }).getByLabel('默认')).toBeVisible()

  // This one arrives before the book does.
  await page.reload()
  const letBookCome = await holdUp(page, 'getAllShouHuoRen')
  book = await openBook()
  await tryToAdd('文一西路2号', loseAnswer)
  await letBookCome()
  // The book lies behind the open editor, so the check asks whether its entries exist, not whether
  // they can be seen.
  await expect(book.locator('.address').first()).toBeAttached()
  // The address is already on the server, but the client had no earlier book to compare with. It
  // still has to recognise the entry and not add a second one.
  await save.tap()
  await expect(page.getByLabel('姓名')).toHaveCount(0)
  await expect(book.locator('.address', { hasText: '西路2号' }).getByLabel('默认')).toBeVisible()
  // Theirs from before, and these three.
  expect((await ask(page, 'at_shouhuoren', { dt: 'getAllShouHuoRen' })).c).toBe(4)
})

test('an item without a price shows none and takes no order', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', async (route) => {
    const reply = await (await route.fetch()).json()
    for (const item of Object.values<{ sp_price?: string }>(reply)) if (item?.sp_price) item.sp_price = ''
    await route.fulfill({ json: reply })
  })
  await page.locator('#defaultTab').tap()
  const card = screenOf(page, 'tab-kanxinkuan').getByRole('article').filter({ hasText: '商品编号' }).first()
  await expect(card).not.toContainText('￥')
  await card.getByRole('button', { name: '更多' }).tap()
  // The menu has to be open before the missing order button means anything; a count of zero would
  // also be met while it is closed.
  await expect(page.getByRole('button', { name: '给商家留言' })).toBeVisible()
  await expect(page.getByRole('button', { name: '提交订货单' })).toHaveCount(0)
})

test('an address whose street stood apart keeps it when it is changed', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await onCommand(page, 'getAllShouHuoRen', async (route) => {
    const reply = await (await route.fetch()).json()
    // The extra field is given to the entry only while its address is the plain one. If the save
    // writes the street into the address itself, the condition no longer holds and the street
    // isn't added a second time.
    if (reply.shr[0].shr_dizhi === '新闸路88号1203室') reply.shr[0].shr_jiedao = '石门二路街道'
    await route.fulfill({ json: reply })
  })
  const book = await openPage(page, 'shouhuoren_dizhi', 'refreshNowX', { dw: '' }, 'shouhuoren_dizhi')
  await book.getByRole('button', { name: '修改林小雨' }).tap()
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('已保存')).toBeVisible()
  await expect(book).toContainText('静安区石门二路街道新闸路88号1203室')
})
