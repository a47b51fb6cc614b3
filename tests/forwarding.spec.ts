/*
 * Takes feed items to the forward screen in a real browser and checks what reaches the gallery,
 * the clipboard and the server. Downloads stand for the gallery, so their number, names and
 * contents are what the tests measure; on the iPhone a replaced share function takes that part.
 * Each test signs in first and puts its listeners and routes in place before the taps they are to
 * catch. Then it saves with 下载图文 or 转发朋友圈. Lost networks, slow answers and full storage are
 * produced by routes and browser settings, not by the server.
 */
import type { Download, Page, Request } from '@playwright/test'
import { readFile } from 'node:fs/promises'
import sharp from 'sharp'
import { countSent, expect, gate, onCommand, test } from './fixtures'
import { screenOf } from './openPage'

/** Opens the forward screen with the feed's first item of nine pictures, of which so many come. */
async function forwardNine(page: Page, shown = 9) {
  await page.locator('#defaultTab').click()
  // Only a card with a button named exactly 图片 9 will do, so items with fewer pictures may come
  // before it in the feed.
  const card = page
    .locator('article')
    .filter({ has: page.getByRole('button', { name: '图片 9', exact: true }) })
    .first()
  await card.getByRole('button', { name: '转发' }).click()
  // The last picture is waited for, so that the taps that follow find the whole set. With `shown`
  // at 8, that is 图片 8.
  await expect(page.getByRole('img', { name: `图片 ${shown}` })).toBeVisible({ timeout: 30_000 })
}

/** The full-size pictures are fetched without a query. */
const isOriginal = (request: Request) => request.resourceType() === 'fetch' && /\/ruv\/file\/[^?]+$/.test(request.url())

/**
 * Returns the same array that the listener goes on filling, so callers can poll its length or
 * empty it. Downloads that start before the call are not in it: call this ahead of the tap that
 * saves.
 */
function savedPictures(page: Page) {
  const saved: Download[] = []
  page.on('download', (download) => saved.push(download))
  return saved
}

test('nine pictures in full size in the gallery, the edited text on the clipboard', async ({ signIn, context }) => {
  // Without these rights the read of the clipboard at the end would be refused.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const page = await signIn('zhuanzhuan')
  const saved = savedPictures(page)
  await forwardNine(page)
  await page.getByLabel('分享文案').fill('今天的新款\n包邮')
  await page.getByRole('button', { name: '下载图文' }).click()
  await expect(page.getByText('图片已存相册')).toBeVisible()

  // Downloads are reported by events of their own, so the message on the page doesn't prove that
  // all nine have arrived here.
  await expect.poll(() => saved.length).toBe(9)
  const names = saved.map((download) => download.suggestedFilename())
  // One comparison for two rules: names are distinct and already in order. Names a-1, a-2, a-2
  // would shrink to two on the left, and a-2, a-1 would come out turned round.
  expect([...new Set(names)].sort()).toEqual(names)
  // `path()` waits until the download is complete, so the width is read from a whole file. The
  // smallest one is compared, so that a single reduced picture is enough to fail.
  const sizes = await Promise.all(saved.map(async (download) => (await sharp(await download.path()).metadata()).width))
  // As large as the merchants' own.
  expect(Math.min(...sizes)).toBe(675)
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('今天的新款\n包邮')
})

test('two pictures out, two of the user’s own in; then on to the messaging app', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  // Has to be there before the client sets the timers that are run forward at the end.
  await page.clock.install()
  const saved = savedPictures(page)
  const forwards = countSent(page, 'addZfLog')
  await forwardNine(page)
  await page.getByRole('button', { name: '移除图片 2' }).click()
  // Nine less two leaves seven, so the first picture added below becomes 图片 8 and the second 图片 9.
  await page.getByRole('button', { name: '移除图片 8' }).click()

  // Adds one picture by way of the button named `from`. The wait for the file chooser begins
  // before the taps, since the event could otherwise pass unheard.
  async function add(from: string, buffer: Buffer) {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '添加图片' }).click()
    await page.getByRole('button', { name: from }).click()
    await (await chooser).setFiles({ name: 'image.jpg', mimeType: 'image/jpeg', buffer })
  }
  // Stored lying on its side, as phones do.
  const own = sharp({ create: { width: 2000, height: 1500, channels: 3, background: '#fb0' } }).withMetadata({
    orientation: 6,
  })
  const photo = await own.jpeg().toBuffer()
  await add('从相册中选择', photo)
  const added = page.getByRole('img', { name: '图片 8' })
  await expect(added).toBeVisible()
  // Orientation 6 turns the stored 2000 by 1500 into 1500 by 2000. Scaled by 0.51, that gives 765
  // by 1020, so the turn and the reduction are both checked here.
  expect(await added.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([
    765, 1020,
  ])
  await add('拍一张', photo)
  await expect(page.getByRole('img', { name: '图片 9' })).toBeVisible()

  await page.getByRole('button', { name: '转发朋友圈' }).click()
  // The comma is part of the text on purpose: the message after a partial failure also contains
  // 图片已保存到相册, but ends there.
  await expect(page.getByText('图片已保存到相册，')).toBeVisible()
  // The seven that are left of the item's, and the one that no gallery has yet.
  expect(saved).toHaveLength(8)
  expect(forwards()).toBe(1)
  await page.getByRole('button', { name: '取消' }).click()

  // Left while the end is being told: the offer stays away from the feed.
  await page.getByRole('button', { name: '转发朋友圈' }).click()
  await expect(page.getByText('图片已存相册')).toBeVisible()
  // The event goes straight to the button, without the checks on whether something lies over it.
  // `last()` takes the back button that comes latest in the document.
  await page.getByRole('button', { name: '返回' }).last().dispatchEvent('click')
  // Without this run a timer still waiting to bring up the offer would go unnoticed, and the count
  // of dialogs would be zero for the wrong reason.
  await page.clock.runFor(2000)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a network cut in the middle: what is missing is said, and can be tried again', async ({ signIn, context }) => {
  const page = await signIn('zhuanzhuan')
  const saved = savedPictures(page)
  // Counts full-size pictures only, as the test before `&&` stops the others from using it up.
  // Four requests find 4, 3, 2 and 1 and pass; the fifth finds 0 and is cut, as are those after
  // it.
  let answers = 4
  await page.route('**/ruv/file/**', (route) =>
    isOriginal(route.request()) && answers-- <= 0 ? route.abort() : route.continue(),
  )
  await forwardNine(page)
  await page.getByRole('button', { name: '转发朋友圈' }).click()
  await expect(page.getByText('图片 5、6、7、8、9 没有保存成功')).toBeVisible()
  expect(saved).toHaveLength(4)
  // Some may be gone for good: the others go on.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('图片 5、6、7、8、9 没有保存，其他图片已保存到相册')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()

  // Empties the array that the listener holds, so the counts below start from zero.
  saved.length = 0
  await page.getByRole('button', { name: '下载图文' }).click()
  await expect(page.getByText('图片 5、6、7、8、9 没有保存成功')).toBeVisible()
  await page.unrouteAll()
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('图片已存相册')).toBeVisible()
  // Nine over the failed run and the retry together: nothing is missing, and nothing is saved
  // twice.
  await expect.poll(() => saved.length).toBe(9)

  // What has been fetched once needs no network any more.
  await context.setOffline(true)
  await page.getByRole('button', { name: '下载图文' }).click()
  await expect.poll(() => saved.length).toBe(18)
})

test('a picture that doesn’t come is counted after those that are seen', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await onCommand(page, 'get_sp_shuiyin_pic', async (route) => {
    const reply = await (await route.fetch()).json()
    // The gap in the pattern drops the second address and /gone takes its place, so the item still
    // has nine pictures, one of which can't load.
    const [first, , ...others] = reply.sp_pic_720_arr.split('||')
    await route.fulfill({ json: { ...reply, sp_pic_720_arr: [first, '/gone', ...others].join('||') } })
  })
  await forwardNine(page, 8)
  await page.getByRole('button', { name: '下载图文' }).tap()
  // The lost picture was second in the list, yet it is called 图片 9: the eight that are seen take
  // the numbers 1 to 8.
  await expect(page.getByText('图片 9 没有保存成功')).toBeVisible()
})

test('the full-size pictures come ahead: saving needs no network, and its end no waiting', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const saved = savedPictures(page)
  // A set, so that a picture fetched twice doesn't pass for two.
  const ahead = new Set<string>()
  page.on('requestfinished', (request) => isOriginal(request) && ahead.add(request.url()))
  await forwardNine(page)
  await expect.poll(() => ahead.size, { timeout: 20_000 }).toBe(9)
  // Set only after all nine have finished. From here on, saving can draw only on what the client
  // already holds.
  await page.route('**/ruv/**', (route) => route.abort())
  await page.getByRole('button', { name: '转发朋友圈' }).tap()
  await page.getByText('图片已存相册').tap()
  await expect(page.getByText('图片已保存到相册，')).toBeVisible()
  await expect.poll(() => saved.length).toBe(9)
})

test('one item’s pictures are all in the gallery before the next one’s, also when some have to be tried again', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const saved = savedPictures(page)
  // One entry for each request, in the order in which they come: the first item has two pictures,
  // the second has one.
  const items = ['/first-1||/first-2', '/second-1']
  await onCommand(page, 'get_sp_shuiyin_pic', (route) =>
    route.fulfill({ json: { code: '0000', sp_pic_720_arr: items.shift() } }),
  )
  const dot = { create: { width: 1, height: 1, channels: 3, background: '#fb0' } } as const
  const picture = await sharp(dot).gif().toBuffer()
  // Each file is a tiny GIF with its own address appended. Decoders stop at the end of the GIF, so
  // it still shows as a picture, while the saved file tells where it came from.
  await page.route(/(first|second)-\d/, (route) =>
    route.fulfill({ body: Buffer.concat([picture, Buffer.from(route.request().url())]) }),
  )
  // Later routes are asked first, so this one fails the picture once and then leaves it to the
  // route above.
  await page.route('**/first-2', (route) => route.abort(), { times: 1 })
  const { open, opened } = gate()
  // Holds the first item's first picture until the second item has been sent off too. `fallback`
  // then passes the request to the route that answers with the GIF; `continue` would go to the
  // network.
  await page.route('**/first-1', (route) => opened.then(() => route.fallback()))

  await page.locator('#defaultTab').tap()
  const card = screenOf(page, 'tab-kanxinkuan').getByRole('article').first()
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '复制并下载图文' }).tap()
  await page.getByText('正在准备图片').tap()
  await card.getByRole('button', { name: '转发' }).tap()
  await page.getByRole('button', { name: '转发朋友圈' }).tap()
  await expect(page.getByText('正在下载原图')).toBeVisible()

  open()
  await page.getByRole('button', { name: '重试' }).tap()
  await expect(page.getByText('图片已保存到相册，')).toBeVisible()
  // In latin1 every byte is one character, so the binary part does no harm and the address at the
  // end stays readable.
  const contents = await Promise.all(saved.map(async (file) => readFile(await file.path(), 'latin1')))
  expect(contents.map((content) => content.split('/').at(-1))).toEqual(['first-1', 'first-2', 'second-1'])
})

test('with nothing left to forward, nothing counts as forwarded', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await forwardNine(page)
  const forwards = countSent(page, 'addZfLog')
  // From the end: a quick second tap in one place would count for nothing.
  for (let left = 9; left; left--) await page.getByRole('button', { name: `移除图片 ${left}` }).tap()
  // A blank is text to the field, but must not count as something to forward.
  await page.getByLabel('分享文案').fill(' ')
  await page.getByRole('button', { name: '转发朋友圈' }).tap()
  await expect(page.getByText('还没有可以转发的文案和图片')).toBeVisible()
  await expect(page.getByText('图片已存相册')).toHaveCount(0)
  expect(forwards()).toBe(0)
})

test('a full phone makes room, and forwards all the same', async ({ signIn, context, server }) => {
  const page = await signIn('zhuanzhuan')
  const saved = savedPictures(page)
  const devtools = await context.newCDPSession(page)
  // Set before the forward screen opens, so that pictures fetched ahead already meet the limit of
  // 300,000 bytes.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin: server, quotaSize: 300_000 })
  await forwardNine(page)
  await page.getByRole('button', { name: '下载图文' }).click()
  await expect(page.getByText('图片已存相册')).toBeVisible()
  await expect.poll(() => saved.length).toBe(9)
})

test.describe('on an iPhone', () => {
  test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Safari/604.1' })

  test('all pictures reach the gallery through one share sheet, out of a tap', async ({ signIn }) => {
    const page = await signIn('zhuanzhuan')
    // Replaces sharing in the page that is already loaded; a reload would bring the browser's own
    // back.
    await page.evaluate(() => {
      let isFirst = true
      const share = async ({ files }: ShareData) => {
        // The first tap is long past once the pictures are here.
        if (isFirst) {
          // Browsers refuse to share when the tap is too long ago. The client has to answer that
          // with a button, 保存到相册, whose fresh tap calls `share` again.
          isFirst = false
          throw new DOMException('', 'NotAllowedError')
        }
        // The title carries the number of files out of the page. A 9 there means that one call got
        // them all.
        document.title = `${files?.length}`
      }
      Object.assign(navigator, { canShare: () => true, share })
    })
    await forwardNine(page)
    await page.getByRole('button', { name: '下载图文' }).click()
    await page.getByRole('button', { name: '保存到相册' }).click()
    await expect(page).toHaveTitle('9')
    await expect(page.getByText('图片已存相册')).toBeVisible()
  })
})
