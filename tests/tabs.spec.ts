/*
 * Runs two tabs of one browser context, which share localStorage, and checks what a login or
 * logout in one does to the other. The first tab must follow a change of account, but keep a
 * half-written form when the same account comes back.
 */
import { expect, logIn, test } from './fixtures'
import { openPage } from './openPage'
import { choosePictures } from './photos'

test('a tab starts anew when another one logs out, or signs in somebody else', async ({ signIn, context }) => {
  const page = await signIn('yipin')
  await expect(page.getByRole('heading', { name: '衣品工厂店' })).toBeVisible()
  const other = await context.newPage()
  await other.goto('/')
  await expect(other.getByRole('heading', { name: '衣品工厂店' })).toBeVisible()

  const token = await page.evaluate(() => localStorage.userToken)
  await openPage(other, 'setting', '', {})
  await other.getByRole('button', { name: '退出' }).tap()
  // Nothing was done in this tab: the logout has to reach it from the other one.
  await expect(page.locator('#account')).toBeVisible()
  await expect(page.locator('#app')).not.toContainText('衣品工厂店')
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(token)

  await logIn(other, 'zhuanzhuan')
  await expect(page.getByRole('heading', { name: '转转小店' })).toBeVisible()
})

test('a session that ends and begins again in another tab leaves a form as it was', async ({ signIn, context }) => {
  const page = await signIn('yipin')
  const editor = await openPage(page, 'fabu_shangpin', 'newSp', { dw: 'wa' })
  await editor.getByLabel('描述').fill('今天到货')
  await choosePictures(page, 1, '添加图片')

  const other = await context.newPage()
  await other.goto('/')
  await openPage(other, 'login', 'loadAuthThird', {}, 'login')
  await logIn(other, 'yipin')
  await expect(other.getByText('登录成功')).toBeVisible()
  // Sent after the other tab's new login, so text and picture must have survived it.
  await editor.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(page.getByText('今天到货')).toBeVisible()
})
