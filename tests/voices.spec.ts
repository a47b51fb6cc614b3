/*
 * Plays both ends of one chat in two pages of the same browser: what the buyer's page sends must
 * turn up in the seller's. A picture goes first, then a voice recorded from Chromium's fake
 * microphone. The steps build on each other, so the seller leaves the opened picture before the
 * voice is looked for.
 */
import { findChromium } from '../scripts/chromium.mjs'
import { expect, test } from './fixtures'
import { openChat } from './openChat'

test.use({
  permissions: ['microphone'],
  launchOptions: { executablePath: findChromium(), args: ['--use-fake-device-for-media-stream'] },
})

test('a picture and a voice are sent, seen and heard', async ({ signIn, browser }) => {
  const [buyer, seller] = [await browser.newPage(), await browser.newPage()]
  await openChat(await signIn('zhuanzhuan', buyer), '衣品工厂店')
  await openChat(await signIn('yipin', seller), '转转小店')

  await buyer.getByRole('button', { name: '发图片' }).tap()
  // Waiting starts before the tap, or the event could pass unheard.
  const gallery = buyer.waitForEvent('filechooser')
  await buyer.getByRole('button', { name: '从相册选择' }).tap()
  await (await gallery).setFiles('public/icon-512.png')
  await seller.getByRole('button', { name: '图片', exact: true }).tap()
  await expect(seller.getByRole('img', { name: '图片 1' })).toBeVisible()
  await seller.goBack()

  await buyer.getByRole('button', { name: '语音' }).tap()
  const { x, y } = (await buyer.getByRole('button', { name: '按住说话' }).boundingBox())!
  const hold = async (ms: number, leaves = false) => {
    await buyer.mouse.move(x + 50, y + 10)
    await buyer.mouse.down()
    await expect(buyer.getByText('手指上划，取消发送')).toBeVisible()
    await buyer.waitForTimeout(ms)
    // From y + 10 to y - 60 the pointer ends 60 pixels above the button's top edge.
    if (leaves) await buyer.mouse.move(x + 50, y - 60)
    await buyer.mouse.up()
  }
  // A tap is no voice, and neither is what the finger has left.
  await buyer.mouse.click(x + 50, y + 10)
  await hold(1000, true)
  await hold(1500)
  const voice = seller.getByRole('button', { name: '点击播放' })
  // Of three presses, only the 1500 ms one may arrive.
  await expect(voice).toHaveCount(1)
  await expect(buyer.getByRole('button', { name: '点击播放' })).toHaveCount(1)
  const fetched: string[] = []
  seller.on('request', (request) => {
    if (['fetch', 'media'].includes(request.resourceType()) && request.url().includes('/ruv/file/'))
      fetched.push(request.url())
  })
  const hear = async () => {
    await voice.tap()
    await expect(seller.getByRole('button', { name: '正在播放...' })).toBeVisible()
    // The label is back once playing ends, so the next call starts from rest.
    await expect(voice).toBeVisible()
  }
  await hear()
  // Now it is on the phone.
  await hear()
  expect(fetched).toHaveLength(1)
})
