/*
 * Checks what is embedded in the app and what leaves it: the terms in a frame, invitations, the QR
 * card, item pictures and articles. `provideShareSheet` records each share in `window.shared`; its
 * `shared()` hands out the list and empties it, so checks that look more than once read the window
 * directly. It is called before `signIn`, because an init script takes effect when a document
 * opens. Failures are made by routes that abort a request or answer it wrongly, and that are
 * removed where a retry is to succeed.
 */
import sharp from 'sharp'
import { readCode } from '../service/readCode'
import { ask, expect, standInForPictures, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { provideShareSheet } from './shareSheet'
import { tapTwice } from './touch'

test.beforeEach(({ page }) => standInForPictures(page))

test('the terms are apart from what the client stores; without a network they say so', async ({ page }) => {
  const terms = '**/ruv/help_ruv_fwxy_.php*'
  await page.route(terms, (route) => route.abort())
  await page.goto('/')
  await page.getByRole('button', { name: '用户服务协议' }).tap()
  const retry = page.getByRole('button', { name: '页面没有打开，点击重试' })
  await expect(retry).toBeVisible()

  await page.unroute(terms)
  // Some servers give the page, and refuse to say beforehand whether it is there.
  await page.route(terms, (route) =>
    route.request().method() === 'HEAD' ? route.fulfill({ status: 405 }) : route.continue(),
  )
  await retry.tap()
  await expect(page.frameLocator('iframe').getByText('协议').first()).toBeVisible()
  // The last frame is the embedded page. Its sandbox gives it an origin of its own, so reaching
  // for the storage throws.
  const frame = page.frames().at(-1)!
  await expect(frame.evaluate(() => localStorage.length)).rejects.toThrow('sandboxed')
})

test('back leaves an embedded page, and the next screen, whatever was followed inside', async ({ page }) => {
  // The random query gives the link a new address, so following it adds a step to the history that
  // frame and page share.
  await page.route('**/ruv/help_ruv_fwxy_.php*', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<a href="?${Math.random()}">more</a>` }),
  )
  await page.goto('/')
  const terms = page.getByRole('button', { name: '用户服务协议' })
  const bar = page.getByRole('heading', { name: '用户服务协议' })
  const link = page.frameLocator('iframe').getByText('more')
  await terms.tap()
  // Waiting starts before the tap, or a quick navigation would be missed.
  await Promise.all([page.waitForEvent('framenavigated'), link.tap()])
  // One tap has to undo two steps: the link followed in the frame and the screen itself.
  await page.getByRole('button', { name: '返回' }).last().tap()
  await expect(bar).toBeHidden()

  // The bar may be gone before the history has stepped back; the terms are opened again after it
  // has settled.
  await page.waitForFunction(() => history.state?.depth === 2)
  await terms.tap()
  await expect(link).toBeVisible()
  // Nothing was followed this time, so a single step leaves the terms.
  await page.evaluate(() => history.back())
  await expect(bar).toBeHidden()
})

test('an invitation goes to friends and onto the timeline through one panel', async ({ page, signIn }) => {
  const sheet = await provideShareSheet(page)
  await signIn('yipin')
  await page.getByRole('button', { name: '邀请关注' }).tap()
  await expect(page.getByRole('heading', { name: '邀请分销商关注' })).toBeVisible()
  const open = page.getByRole('button', { name: '分享', exact: true })
  // The second click must not open a second panel.
  await open.dblclick()
  const panel = page.getByRole('dialog')
  await expect(panel).toHaveCount(1)
  await expect(panel.getByRole('button')).toHaveText(['微信朋友', '朋友圈', '取消'])

  await panel.getByText('朋友圈').tap()
  await expect(page.getByText('分享成功')).toBeVisible()
  await expect(panel).toHaveCount(0)
  const { url, title, text } = (await sheet.shared())[0]!
  expect(url).toMatch(/^http.+&tt=\d+$/)
  expect(text).toBe(title)

  await open.tap()
  // Replaces `share` while the panel is already open, so the next tap meets the refusal. After it
  // the panel stays for another try, whereas success has closed it above.
  await sheet.refuse()
  await panel.getByText('微信朋友').tap()
  await expect(page.getByText('分享失败')).toBeVisible()
  await panel.getByText('取消').tap()
  await expect(panel).toHaveCount(0)
})

test('a scanner reads the QR card, shown or shared; its address stays out of the log', async ({ page, signIn }) => {
  await provideShareSheet(page)
  // The phone's storage is full.
  await page.addInitScript(() => {
    // Storing fails from here on, but showing and sharing the card must still work.
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError')
    }
  })
  const log: string[] = []
  page.on('console', (message) => log.push(message.text()))
  await signIn('zhuanzhuan')
  await openPage(page, 'user_barcode', '', { dw: 'loadBarcodePic' })
  const card = page.getByRole('img', { name: '我的二维码' })
  await expect(card).toBeVisible()
  const { userId_qr_md5: key } = await ask(page, 'at_get', { dt: 'getMyDetail_1208' })
  // Decoded from a picture of the whole screen, so the card can be scanned as it is displayed.
  expect(await readCode(await page.screenshot())).toBe(key)

  await tapTwice(page.getByRole('button', { name: '分享' }).last())
  // Read without emptying the record, as the checks below need the same file.
  await expect.poll(() => page.evaluate(() => window.shared[0]?.files?.[0]?.size)).toBeGreaterThan(0)
  expect(await page.evaluate(() => window.shared.length)).toBe(1)
  // A File can't be handed out of the page, so its bytes go as an array of numbers.
  const file = await page.evaluate(async () => [...new Uint8Array(await window.shared[0]!.files![0]!.arrayBuffer())])
  expect(await readCode(Buffer.from(file))).toBe(key)
  expect(log.join()).not.toContain(await page.evaluate(() => localStorage.userToken))
})

test('a QR card that did not come can be asked for again, and is not shared', async ({ page, signIn }) => {
  await signIn('zhuanzhuan')
  await page.route('**/ruv/at_qrcode.php*', (route) => route.abort())
  await openPage(page, 'user_barcode', '', { dw: 'loadBarcodePic' })
  const retry = page.getByRole('button', { name: '二维码没有加载出来，点击重试' })
  await expect(retry).toBeVisible()
  await page.getByRole('button', { name: '分享' }).last().tap()
  await expect(page.getByText('图片未准备好,请重新尝试')).toBeVisible()
  await page.unroute('**/ruv/at_qrcode.php*')
  await retry.tap()
  await expect(page.getByRole('img', { name: '我的二维码' })).toBeVisible()
})

test('a new promotion picture is made smaller and stored; a refused one is not called stored', async ({
  page,
  signIn,
}) => {
  await signIn('zhuanzhuan')
  await openPage(page, 'user_barcode_weixin', 'getMyWeixinBarcode', { user_weixin_qrpic: '' })
  await expect(page.getByText('您还没有上传推广二维码')).toBeVisible()
  const picture = await sharp({ create: { width: 1401, height: 1001, channels: 3, background: '#07b95b' } })
    .png()
    .toBuffer()
  async function choose() {
    await page.getByText('点击上图可更换我的').tap()
    // The listener has to be there before the tap that opens the chooser.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByText('从相册中选择').tap()])
    await chooser.setFiles({ name: 'IMG_1.png', mimeType: 'image/png', buffer: picture })
  }

  await choose()
  await expect(page.getByText('更新成功')).toBeVisible()
  const { user_weixin_qrpic: address } = await ask(page, 'at_get', { dt: 'getMyDetail_1208' })
  const stored = await sharp(await (await page.request.get(address)).body()).metadata()
  // Half of 1401 by 1001, rounded down, and no longer a PNG.
  expect(stored).toMatchObject({ format: 'jpeg', width: 700, height: 500 })

  await page.route('**/ruv/upload7.php', (route) => route.fulfill({ status: 403, json: { code: '0001' } }))
  await choose()
  await expect(page.getByText('更新失败, 请重试一下')).toBeVisible()
  // The server still has the first address, so the refused picture replaced nothing.
  expect((await ask(page, 'at_get', { dt: 'getMyDetail_1208' })).user_weixin_qrpic).toBe(address)
})

test('an item’s pictures and text go to the timeline together, without the one that failed', async ({
  page,
  signIn,
}) => {
  const sheet = await provideShareSheet(page)
  await signIn('zhuanzhuan')
  const picture = await sharp({ create: { width: 8, height: 8, channels: 3, background: '#fff' } })
    .jpeg()
    .toBuffer()
  // Picture 2 fails and the other two arrive, so two files are expected below.
  await page.route('**/pics/*', (route) =>
    route.request().url().endsWith('/2') ? route.abort() : route.fulfill({ contentType: 'image/jpeg', body: picture }),
  )
  const sp_pic_720_arr = [1, 2, 3].map((number) => `${new URL(page.url()).origin}/pics/${number}`).join('||')
  await page.route('**/ruv/at_get_sp_shuiyin.php', (route) => route.fulfill({ json: { code: '0000', sp_pic_720_arr } }))
  // The bare percent sign would make a URI decoder fail; the text has to arrive as it is.
  const params_ = { sp_id: '1', s: 's', ss: 'ss', doc_type: '1', sp_desc: '连衣裙 99%' }
  await openPage(page, 'webview_float', 'showFloatInit', { params_ })
  await page.getByRole('button', { name: '多图分享' }).tap()
  await expect.poll(() => page.evaluate(() => window.shared[0]?.files?.length)).toBe(2)
  expect(await sheet.shared()).toMatchObject([{ text: '连衣裙 99%' }])
  await expect(page.getByText('图片 2 没有加载出来')).toBeVisible()
  // The panel stays open after a share that lacks a picture.
  await expect(page.getByRole('dialog')).toBeVisible()
})

test('an article is read and shared as one picture; nothing else that answers is shared', async ({ page, signIn }) => {
  const sheet = await provideShareSheet(page)
  const asked: URLSearchParams[] = []
  const picture = await sharp({ create: { width: 9, height: 40, channels: 3, background: '#fff' } })
    .jpeg()
    .toBuffer()
  await page.route('**/ruv/ruv_at_qrcode_20180724.php*', (route) => {
    asked.push(new URL(route.request().url()).searchParams)
    // The first answer has a good status but holds a web page, as a network that wants a login
    // would give. Its status alone therefore can't show that a picture came.
    if (asked.length === 1) return route.fulfill({ contentType: 'text/html', body: '<html>登录 Wi-Fi</html>' })
    return route.fulfill({ contentType: 'image/jpeg', body: picture })
  })
  await signIn('yipin')
  await screenOf(page, 'tab-dianpu').getByRole('button', { name: '推文' }).tap()
  await page.getByRole('article').getByRole('button', { name: '一件大衣是怎样做出来的' }).tap()
  const preview = screenOf(page, 'tuiwen_preview_')
  await expect(preview.getByText('最后逐件检查')).toBeVisible()

  const share = preview.getByRole('button', { name: '分享' })
  await share.tap()
  await expect(page.getByText('图片未能成功生成...')).toBeVisible()
  await preview.getByText('分享时同时带上我的二维码').tap()
  await share.tap()
  // The size equals that of the answer, so the picture is passed on as it came.
  await expect.poll(() => page.evaluate(() => window.shared[0]?.files?.[0]?.size)).toBe(picture.length)
  expect(await sheet.shared()).toHaveLength(1)
  // The first attempt still asked for the QR code; the tap between the two turned that off.
  expect(asked.map((fields) => fields.get('dai_erweima'))).toEqual(['yes', 'no'])
  expect(asked[1]!.get('user_token')).toBe(await page.evaluate(() => localStorage.userToken))
})
