/*
 * Ends a user's session in the middle of something and checks that signing in brings them back to
 * it with what they wrote. Each function in `places` goes as far as a filled form and leaves it
 * unsent; it returns the button that sends it and the text that then shows success. The tests
 * using them end the session after that, so it is the sending that meets the ended session. The
 * last test signs in as somebody else, for whom nothing may be left.
 */
import type { Page } from '@playwright/test'
import { expect, holdUp, logIn, test } from './fixtures'
import { openChat } from './openChat'
import { openPage, screenOf } from './openPage'

/** Everywhere that a user writes something: how to get there, what is tapped to send it, and what then shows it. */
const places: Record<string, (page: Page) => Promise<{ send: string; done: string }>> = {
  async 'an order'(page) {
    await page.locator('#defaultTab').tap()
    await page.getByRole('button', { name: '提交订货单' }).first().tap()
    await page.getByRole('button', { name: '选择收货人' }).tap()
    await page.getByRole('button', { name: /新闸路.*林小雨/ }).tap()
    await page.getByLabel('备注').fill('周五前要')
    await page.getByRole('button', { name: '提交订单' }).tap()
    return { send: '确认提交', done: '提交成功' }
  },
  async 'an address'(page) {
    await openPage(page, 'shouhuoren_dizhi_newupdate', 'refreshNowX', { dw: '' })
    await page.getByLabel('姓名').fill('王芳')
    await page.getByLabel('联系电话').fill('13700001111')
    return { send: '保存', done: '已保存' }
  },
  async 'a text of the profile'(page) {
    await openPage(page, 'meUpdate', 'update', { dw: 'userQianming' })
    await page.getByRole('textbox').last().fill('每天上新')
    return { send: '保存', done: '更新成功' }
  },
  async 'a question to a merchant'(page) {
    await page.locator('#defaultTab').tap()
    const card = page.getByRole('article').filter({ hasText: '衣品工厂店' }).first()
    await card.getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '给商家留言' }).tap()
    await page.getByPlaceholder('给商家留言咨询详情').fill('有大码吗？')
    return { send: '发送留言', done: '留言成功' }
  },
  async 'the news of an order'(page) {
    await page.locator('#tab_dingdan').tap()
    await page.getByRole('button', { name: '更新状态' }).tap()
    await page.getByRole('button', { name: '已发货' }).tap()
    await page.getByLabel('备注').fill('顺丰 SF1234567890')
    return { send: '确定更改状态', done: '订单状态已更新' }
  },
}

/**
 * Just the stored token changes, without a reload, so the screens and what is typed into them stay
 * as they are.
 */
const endSession = (page: Page) => page.evaluate(() => localStorage.setItem('userToken', 'ended'))

for (const [what, write] of Object.entries(places))
  test(`whose session ends over ${what} signs in above it, and goes on`, async ({ signIn }) => {
    const page = await signIn('zhuanzhuan')
    const { send, done } = await write(page)
    await endSession(page)
    const button = page.getByRole('button', { name: send })
    await button.tap()
    await logIn(page, 'zhuanzhuan')
    // Signing in doesn't send the form by itself; the same button is tapped again, on a form that
    // has kept its fields.
    await button.tap()
    await expect(page.getByText(done)).toBeVisible()
  })

test('whose session ends while they choose a part of it comes back to both', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await page.locator('#defaultTab').tap()
  await page.getByRole('button', { name: '提交订货单' }).first().tap()
  await page.getByLabel('备注').fill('周五前要')
  // Ended before the list of recipients is opened, so it is this list that asks for the login.
  // Afterwards the choice goes on in the list, and the order beneath it still has its note.
  await endSession(page)
  await page.getByRole('button', { name: '选择收货人' }).tap()
  await logIn(page, 'zhuanzhuan')
  await page.getByRole('button', { name: /新闸路.*林小雨/ }).tap()
  await expect(page.getByLabel('备注')).toHaveValue('周五前要')
})

test('whose session ends while they write a product signs in over what it is chosen from, which then comes', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await page.locator('#tabDianpu').tap()
  await screenOf(page, 'paiNavPai').getByText('商品').tap()
  await page.getByLabel('描述').fill('双面羊毛')
  await page.getByLabel('价格(元)').fill('99')
  // A locator looks for its element when it is used, so both can be made before their screens
  // exist.
  for (const [button, offered] of [
    ['设置商品规格', page.getByRole('button', { name: 'XL' })],
    ['我的标签', page.getByRole('checkbox').first()],
  ] as const) {
    await endSession(page)
    await page.getByRole('button', { name: button }).tap()
    // The button isn't tapped again after this: what it was to open comes by itself.
    await logIn(page, 'yipin')
    await expect(offered).toBeVisible()
    await page.goBack()
    // The editor has to be uncovered again before the next round taps a button in it.
    await expect(offered).toBeHidden()
  }
  await expect(page.getByLabel('描述')).toHaveValue('双面羊毛')
})

test('whoever wants to publish after their session has ended signs in once', async ({ signIn }) => {
  const page = await signIn('yipin')
  const answer = await holdUp(page, 'getMyDetail_1208')
  await endSession(page)
  await page.locator('#tabDianpu').tap()
  await screenOf(page, 'paiNavPai').getByText('商品').tap()
  await expect(page.locator('#login')).toBeVisible()
  // Let go while the login is already open: a late answer must not bring up a second login or a
  // message.
  answer()
  await logIn(page, 'yipin')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await page.locator('#tabDianpu').tap()
  await screenOf(page, 'paiNavPai').getByText('商品').tap()
  await expect(page.getByRole('heading', { name: '添加商品' })).toBeVisible()
})

test('whoever else signs in finds nothing of what the former user was writing', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const chat = await openChat(page, '衣品工厂店')
  await chat.getByLabel('消息').fill('能便宜点吗')
  await page.route('**/ruv/at_xiaoxi.php', (route) => route.abort())
  await chat.getByRole('button', { name: '发送', exact: true }).tap()
  await expect(chat.getByRole('button', { name: '发送失败' })).toBeVisible()
  // After a reload, what the page still knows of the unsent message has to come from storage.
  await page.reload()
  const { send } = await places['an order']!(page)
  await endSession(page)
  await page.getByRole('button', { name: send }).tap()
  await logIn(page, 'xinshou')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(screenOf(page, 'order_sp')).toHaveCount(0)
  // The whole store is searched as one text, whatever key the message might be under.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('能便宜点吗')
})
