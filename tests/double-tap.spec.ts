import { expect, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { tapTwice } from './touch'

test('the second tap of a double tap does nothing to what the first has opened or uncovered', async ({ signIn }) => {
  const page = await signIn('yipin')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const sheet = page.getByRole('dialog')

  // The sheet lies over the button that opened it, and its last entry over the tabs.
  await tapTwice(button('更多').first())
  await expect(sheet).toBeVisible()
  await tapTwice(sheet.getByRole('button', { name: '取消' }))
  await expect(sheet).toBeHidden()
  await page.waitForTimeout(400)
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
  await expect(page.locator('.screen:visible')).toHaveCount(2)

  // The publish sheet closes with a tap on its own button, which lies where the one that opens it was.
  await tapTwice(button('发布'))
  await page.waitForTimeout(400)
  await expect(screenOf(page, 'paiNavPai')).toBeVisible()
  await tapTwice(screenOf(page, 'paiNavPai').getByRole('button', { name: '关闭' }))
  await page.waitForTimeout(400)
  await expect(screenOf(page, 'paiNavPai')).toHaveCount(0)

  // Pictures listen to the finger itself.
  await tapTwice(page.getByRole('article').first().getByRole('button', { name: '图片 1' }))
  await page.waitForTimeout(600)
  await expect(button('保存')).toBeVisible()
})

test('quick taps on what stays where it is all count, whatever changes behind it', async ({ signIn }) => {
  const page = await signIn('yipin')
  const reg = await openPage(page, 'reg', 'reg', {})
  const eye = reg.getByRole('button', { name: /^(显示|隐藏)密码$/ })
  await eye.tap()
  await expect(eye).toHaveAccessibleName('隐藏密码')
  await page.waitForTimeout(400)
  await page.evaluate(() => {
    const showTab = () => window.client.tellPage('index1', 'showTab', { page: 'tab-tongxunlu03' })
    document.addEventListener('click', showTab, { once: true })
  })
  await tapTwice(eye, 100)
  await expect(screenOf(page, 'tab-tongxunlu03')).toBeAttached()
  await expect(eye).toHaveAccessibleName('隐藏密码')
})
