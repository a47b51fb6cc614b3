import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { fingersOn, tapTwice } from './touch'

/** Opens the second picture of the first card that has at least three, and gives how many there are. */
async function openSecondPicture(page: Page) {
  await expect(page.getByRole('article').first()).toBeVisible()
  const card = page
    .getByRole('article')
    .filter({ has: page.getByRole('button', { name: '图片 3', exact: true }) })
    .first()
  const count = await card.getByRole('button', { name: /^图片 \d$/ }).count()
  await card.getByRole('button', { name: '图片 2', exact: true }).tap()
  await expect(page.getByText(`2 / ${count}`)).toBeVisible()
  return count
}

const shownPicture = (page: Page, number: number) => page.getByRole('img', { name: `图片 ${number}`, exact: true })

test('the tapped picture opens; a swipe shows the next, and that one is saved in full size', async ({ signIn }) => {
  const page = await signIn('yipin')
  const count = await openSecondPicture(page)
  const { drag } = await fingersOn(page)
  await drag([
    [320, 400],
    [60, 400],
  ])
  await expect(page.getByText(`3 / ${count}`)).toBeVisible()

  const original = (await shownPicture(page, 3).getAttribute('src'))!.split('?')[0]!
  const fetched = page.waitForRequest(original)
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: '保存' }).tap()])
  await fetched
  expect(file.suggestedFilename()).toMatch(/^\d+\.webp$/)
  await expect(page.getByText('图片已保存至相册')).toBeVisible()

  await page.goBack()
  await expect(page.getByRole('button', { name: '保存' })).toBeHidden()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
})

test('fingers zoom, a double tap goes back, a pull down or a tap leaves', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openSecondPicture(page)
  const picture = shownPicture(page, 2)
  const width = async () => Math.round((await picture.boundingBox())!.width)
  const { drag } = await fingersOn(page)
  await expect.poll(width).toBe(390)

  await drag(
    [
      [170, 420],
      [80, 420],
    ],
    [
      [220, 420],
      [310, 420],
    ],
  )
  await expect.poll(width).toBeGreaterThan(800)
  await tapTwice(page.locator('.viewer'), 120)
  await expect.poll(width).toBe(390)

  await drag([
    [200, 300],
    [210, 650],
  ])
  await expect(picture).toBeHidden()
  await openSecondPicture(page)
  await page.touchscreen.tap(200, 420)
  await expect(picture).toBeHidden()
})

test('a picture that does not load says so and loads on request; a failed save is called that', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.route(/imageView2\/3\/w\/2000/, (route) => route.abort())
  await openSecondPicture(page)
  const retry = page.getByRole('button', { name: '图片没有加载出来，点击重试' })
  await expect(retry).toBeVisible()
  await page.unroute(/imageView2\/3\/w\/2000/)
  await retry.tap()
  await expect(retry).toBeHidden()

  await page.context().setOffline(true)
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('图片保存至相册失败')).toBeVisible()
})
