import { expect, standInForPictures, test } from './fixtures'
import { screenOf } from './openPage'

test('with keys, what lies under a dialog is out of reach; Escape closes it, and the focus is back where it was', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const opener = screenOf(page, 'tab-dianpu').getByRole('button', { name: '更多' }).first()
  const dialog = page.getByRole('dialog')
  await opener.focus()
  await page.keyboard.press('Enter')
  await expect(dialog).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(dialog).toHaveCount(1)
  for (let press = 0; press < 8; press++) {
    await page.keyboard.press('Tab')
    expect(await page.evaluate(() => document.activeElement?.closest('[data-screen]'))).toBeNull()
  }
  await page.keyboard.press('Escape')
  await expect(dialog).toHaveCount(0)
  await expect(opener).toBeFocused()
})
