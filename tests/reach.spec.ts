/*
 * Uses the app in ways other than by touch on an upright phone: with keys, with a mouse, and on
 * screens that are small or wide. The tests sign in as a reseller and act on real screens,
 * checking where the focus lies, what a picker has chosen and what is in view. The steps of a test
 * build on each other, as a key goes to whatever the step before has left focused.
 */
import type { Locator } from '@playwright/test'
import { expect, standInForPictures, test } from './fixtures'
import { openPage, screenOf } from './openPage'

test('with keys, what lies under a dialog is out of reach; Escape closes it, and the focus is back where it was', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const opener = screenOf(page, 'tab-dianpu').getByRole('button', { name: '更多' }).first()
  const dialog = page.getByRole('dialog')
  // Opened by key from a focused button, so that there is a definite place for the focus to return
  // to.
  await opener.focus()
  await page.keyboard.press('Enter')
  await expect(dialog).toBeFocused()
  // The focus is on the dialog itself. If it were still on the button below, this second Enter
  // would press that again and might open another dialog, which the count of one rules out.
  await page.keyboard.press('Enter')
  await expect(dialog).toHaveCount(1)
  for (let press = 0; press < 8; press++) {
    await page.keyboard.press('Tab')
    // Null means that the focus is in no screen. Eight presses give it the chance to run past the
    // dialog's last button and slip out.
    expect(await page.evaluate(() => document.activeElement?.closest('[data-screen]'))).toBeNull()
  }
  await page.keyboard.press('Escape')
  await expect(dialog).toHaveCount(0)
  await expect(opener).toBeFocused()

  // The name has to match exactly, since by default any button whose name contains these
  // characters would match.
  await page.getByRole('button', { name: '我的', exact: true }).press('Enter')
  const entry = page.getByRole('button', { name: '系统设置' })
  await entry.press('Enter')
  await expect(screenOf(page, 'settings')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(entry).toBeFocused()
})

test('keys turn the pickers and the switches; whoever has only typed a word finds no frame around a button', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const opener = screenOf(page, 'tab-dianpu').getByRole('button', { name: '找商家' })
  await opener.tap()
  await screenOf(page, 'search_shangjiaX').getByRole('searchbox').tap()
  await page.keyboard.type('yipin')
  await page.goBack()
  await expect(opener).toBeFocused()
  // The focus is back on the button, but typing into a search field is not moving about by keys,
  // so no frame may appear.
  await expect(opener).toHaveCSS('outline-style', 'none')

  const address = await openPage(page, 'shouhuoren_dizhi_newupdate', 'refreshNowX', { dw: '' })
  const region = address.getByRole('button', { name: '省市区' })
  await region.press('Enter')
  await expect(page.getByRole('dialog')).toBeFocused()
  // Two steps down lead from 北京市 over 天津市 to 河北省. The right arrow changes to the cities, one step
  // down goes from the first to 唐山市, and Enter confirms.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowRight', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
  await expect(region).toContainText('河北省 唐山市')
  await expect(region).toBeFocused()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  const isDefault = address.getByRole('switch')
  // After Tab the frame has to be there. This also shows that the second Tab reached the switch,
  // which the space bar then turns.
  await expect(isDefault).toHaveCSS('outline-style', 'auto')
  await page.keyboard.press('Space')
  await expect(isDefault).toBeChecked()
})

test('a mouse turns the pickers by wheel and by drag, and drags a conversation aside without opening it', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const drag = async (target: Locator, x: number, y: number) => {
    // The box is null for an element that is not visible, and the drag then fails right here.
    const { x: left, y: top, width, height } = (await target.boundingBox())!
    await page.mouse.move(left + width / 2, top + height / 2)
    await page.mouse.down()
    // The way is split into five moves, so that the page sees a drag and not one jump: -120
    // becomes five moves of 24 pixels to the left.
    for (let step = 1; step <= 5; step++)
      await page.mouse.move(left + width / 2 + (x * step) / 5, top + height / 2 + (y * step) / 5)
    await page.mouse.up()
  }

  const address = await openPage(page, 'shouhuoren_dizhi_newupdate', 'refreshNowX', { dw: '' })
  await address.getByRole('button', { name: '省市区' }).click()
  const provinces = page.locator('.van-picker-column').first()
  const chosen = provinces.locator('.van-picker-column__item--selected')
  await expect(chosen).toHaveText('北京市')
  // The wheel acts on what lies under the mouse, so the pointer has to be over the column first.
  await provinces.hover()
  await page.mouse.wheel(0, 100)
  await expect(chosen).toHaveText('天津市')
  await drag(chosen, 0, -48)
  // Only the change is checked; which province the drag ends on is left open.
  await expect(chosen).not.toHaveText('天津市')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(address.getByRole('button', { name: '省市区' })).toContainText('已选择')

  const messages = await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {}, 'messages')
  const conversation = messages.locator('.van-swipe-cell', { hasText: '衣品工厂店' })
  await drag(conversation, -120, 0)
  await conversation.getByRole('button', { name: '删除' }).click()
  await expect(page.getByRole('alertdialog')).toBeVisible()
  // Checked once the question about deleting is there, so a conversation opened by letting go of
  // the mouse would have had time to appear.
  await expect(screenOf(page, 'tab-xiaoxi-im___')).toHaveCount(0)
})

test('on a phone that lies on its side, and with a page twice as large, nothing that matters is cut', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const item = { sp_id: '11', s: '', userid: '2', sp_gui_ges_in: '', sp_desc: '豆豆鞋', sp_price: '129' }
  const order = { ...item, sp_pic_720_arr: '', sp_bian_hao: '' }
  // The first size is half of 390 by 844, which leaves as much room as a page enlarged twice; the
  // second is the same phone on its side.
  for (const size of [
    { width: 195, height: 422 },
    { width: 844, height: 390 },
  ]) {
    await page.setViewportSize(size)
    const form = await openPage(page, 'order_sp', 'showButton', order)
    // A ratio of 1 asks for the whole button; without it a sliver in view would be enough.
    await expect(form.getByRole('button', { name: '提交订单' })).toBeInViewport({ ratio: 1 })
    const card = await openPage(page, 'user_barcode', '', { dw: 'loadBarcodePic' }, 'card')
    await expect(card.getByRole('img')).toBeInViewport({ ratio: 1 })
    const login = await openPage(page, 'login', 'loadAuthThird', {}, 'login')
    await expect(login.getByRole('button', { name: '登录' })).toBeInViewport({ ratio: 1 })
  }
})
