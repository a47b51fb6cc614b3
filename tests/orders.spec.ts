import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const orders = (page: Page) => page.locator('[data-screen=order_of_mine]')
const cards = (page: Page) => orders(page).getByRole('article')
const openTab = (page: Page) => page.locator('#tab_dingdan').tap()
const choose = (page: Page, list: string) => orders(page).getByRole('button', { name: list, exact: true }).tap()

test('orders are listed by side and status; each return to the tab begins with the received ones', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await openTab(page)
  await expect(cards(page)).toHaveCount(1)
  await expect(cards(page)).toContainText('待付款')
  await expect(cards(page).getByRole('button')).toHaveText(['', '订单人备注', '物流信息', '更新状态'])

  await choose(page, '待收货')
  await expect(page.getByText('暂无该类订单')).toBeVisible()
  await page.getByRole('button', { name: '提交的' }).tap()
  await expect(cards(page)).toContainText('已发货')
  await expect(cards(page).getByRole('button')).toHaveText(['', '物流信息', '订单状态'])

  await page.locator('#tabDianpu').tap()
  await openTab(page)
  await expect(page.getByRole('button', { name: '收到的' })).toHaveClass(/chosen/)
  await expect(page.getByText('暂无该类订单')).toBeVisible()
})

test('the seller sets a status with a note; a refused change leaves all as it was', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openTab(page)
  await cards(page).getByRole('button', { name: '更新状态' }).tap()
  const panel = page.getByRole('dialog', { name: '更改订单状态' })
  const confirm = panel.getByRole('button', { name: '确定更改状态' })
  await panel.getByLabel('备注').fill('顺丰 SF1234567890')
  await confirm.tap()
  await page.getByRole('alertdialog', { name: '' }).getByRole('button', { name: '确定' }).tap()

  await panel.getByText('已发货').tap()
  await page.context().setOffline(true)
  await confirm.tap()
  await expect(page.getByText('网络连接故障, 重新试一下...')).toBeVisible()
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
})

test('the buyer cancels an order that is not paid yet', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await openTab(page)
  await page.getByRole('button', { name: '提交的' }).tap()
  const cancel = cards(page).getByRole('button', { name: '取消订单' })
  await cancel.tap()
  await page.getByRole('button', { name: '否，不取消此订单' }).tap()
  await expect(cards(page)).toHaveCount(1)
  await cancel.tap()
  await page.getByRole('button', { name: '是，取消此订单' }).tap()
  await expect(page.getByText('订单取消成功')).toBeVisible()
  await expect(cards(page)).toHaveCount(0)
})

test('the consignee is shown for the last order that was asked about, and only where the user has stayed', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  let answer = () => {}
  await page.route('**/ruv/at_order_get.php', async (route) => {
    if (route.request().postData()?.includes('get_order_wuliu')) await new Promise<void>((go) => (answer = go))
    await route.continue()
  })
  await openTab(page)
  const consignee = cards(page).getByRole('button', { name: '物流信息' })
  await consignee.tap()
  await expect(consignee).toBeDisabled()
  await cards(page).getByRole('button', { name: '订单人备注' }).tap()
  answer()
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await page.goBack()

  await consignee.tap()
  await page.locator('#tabDianpu').tap()
  answer()
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await openTab(page)
  await consignee.tap()
  await expect(consignee).toBeDisabled()
  answer()
  await expect(page.getByRole('dialog', { name: '物流信息' })).toContainText('林小雨')
})
