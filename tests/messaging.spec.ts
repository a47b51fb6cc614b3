import { expect, test } from './fixtures'
import { openPage } from './openPage'
import { fingersOn } from './touch'

test('a conversation is swiped open and removed; a tap beside the button only covers it again', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const list = await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {})
  const nanhu = page.getByRole('button', { name: '南湖鞋包批发' })
  const remove = list.locator('.van-swipe-cell', { has: nanhu }).getByText('删除')
  const fingers = await fingersOn(page)
  const swipe = async () => {
    const { y, height } = (await nanhu.boundingBox())!
    await fingers.drag([
      [320, y + height / 2],
      [150, y + height / 2],
    ])
    await expect(remove).toBeInViewport({ ratio: 1 })
  }

  await swipe()
  await list.getByRole('button', { name: '衣品工厂店' }).tap()
  await expect(remove).not.toBeInViewport()
  await expect(page.getByRole('heading', { name: /对话/ })).toHaveCount(0)

  await swipe()
  await remove.tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(remove).not.toBeInViewport()

  await swipe()
  await remove.tap()
  await page.context().setOffline(true)
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('网络连接故障, 重新试一下..')).toBeVisible()
  await page.context().setOffline(false)
  await remove.tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(nanhu).toHaveCount(0)
})

test('what the service has written counts as read once it was listed', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {}, 'tab-xiaoxi_')
  const news = page.getByRole('button', { name: '系统消息' })
  await expect(news).toContainText('...')
  await news.tap()
  await expect(page.getByRole('heading', { name: '系统消息' })).toBeVisible()
  await expect(page.getByText('NEW')).toHaveCount(1)
  await page.goBack()
  await expect(news).not.toContainText('...')
})
