/*
 * Takes the picture viewer and the item screens through taps, swipes, late answers and lost
 * connections, signed in as one merchant. A test gets there either by tapping a picture on a card,
 * or by writing view_spId (and view_spPicN for a picture) to localStorage and then calling
 * openPage, so the storage has to be written first. Routes hold back, abort or count requests,
 * which lets a test choose the order in which answers arrive. Whatever listens for a request,
 * response or download is set up before the gesture that causes it.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, fieldsOf, gate, onCommand, standInForPictures, test } from './fixtures'
import { openPage, screenOf, tellPage } from './openPage'
import { provideShareSheet } from './shareSheet'
import { fingersOn, tapTwice } from './touch'

/** Opens the second picture of the first card that has at least three, and gives how many there are. */
async function openSecondPicture(page: Page) {
  // count() below doesn't wait, so without this line it could run before there is any card.
  await expect(page.getByRole('article').first()).toBeVisible()
  const card = page
    .getByRole('article')
    .filter({ has: page.getByRole('button', { name: '图片 3', exact: true }) })
    .first()
  // One digit only, so pictures 1 to 9 are counted and no other button whose name begins alike.
  const count = await card.getByRole('button', { name: /^图片 \d$/ }).count()
  await card.getByRole('button', { name: '图片 2', exact: true }).tap()
  await expect(page.getByText(`2 / ${count}`)).toBeVisible()
  return count
}

/**
 * Names match in part unless exact is set: number 1 would also find 图片 10.
 */
const shownPicture = (page: Page, number: number) => page.getByRole('img', { name: `图片 ${number}`, exact: true })

test('the tapped picture opens; a swipe shows the next, and that one is saved in full size', async ({ signIn }) => {
  const page = await signIn('yipin')
  const count = await openSecondPicture(page)
  const { drag } = await fingersOn(page)
  // The finger goes 260 pixels to the left at one height, which leads from picture 2 to picture 3.
  await drag([
    [320, 400],
    [60, 400],
  ])
  await expect(page.getByText(`3 / ${count}`)).toBeVisible()

  // Without its query the address is that of the file itself. The route below matches this very
  // string, so smaller versions asked for with a query are not counted.
  const original = (await shownPicture(page, 3).getAttribute('src'))!.split('?')[0]!
  const { open: answer, opened: isAnswered } = gate()
  let fetched = 0
  // The request is counted at once but held until answer() is called. Then fallback, unlike
  // continue, still lets handlers registered earlier have it.
  await page.route(original, async (route) => {
    fetched++
    await isAnswered
    await route.fallback()
  })
  let saved = 0
  page.on('download', () => saved++)
  // Waiting begins before the taps, as a download that starts earlier would be missed.
  const download = page.waitForEvent('download')
  // On a slow line, nothing seems to happen.
  const save = page.getByRole('button', { name: '保存' })
  // Both taps fall while the file is held back, so the second must start neither another request
  // nor another download: the test ends with 1 and 1.
  await tapTwice(save, 500)
  await expect(page.getByText('开始保存图片至相册')).toBeVisible()
  answer()
  expect((await download).suggestedFilename()).toMatch(/^\d+\.webp$/)
  await expect(page.getByText('图片已保存至相册')).toBeVisible()
  expect({ fetched, saved }).toEqual({ fetched: 1, saved: 1 })

  await page.goBack()
  await expect(page.getByRole('button', { name: '保存' })).toBeHidden()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
})

test('fingers zoom, a double tap goes back, a pull down or a tap leaves', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openSecondPicture(page)
  const picture = shownPicture(page, 2)
  // Rounded, since a box can have fractions of a pixel; polled below, since the size changes over
  // time.
  const width = async () => Math.round((await picture.boundingBox())!.width)
  const { drag } = await fingersOn(page)
  // The picture has to lie at its full 390 pixels before the fingers come down, or the zoom would
  // be measured from a wrong start.
  await expect.poll(width).toBe(390)

  // The fingers start 50 pixels apart (170 and 220) and end 230 apart (80 and 310), 4.6 times as
  // far. More than 800 pixels is a little over twice the width, which leaves room for a limit on
  // the zoom.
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
  // The width can only be measured while the picture is there, so this also shows that a double
  // tap doesn't close the viewer as a single one does.
  await tapTwice(page.locator('.viewer'), 40)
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

test('a picture keeps its shape when its square thumbnail comes after it', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.evaluate(() => Object.assign(localStorage, { view_spId: '1', view_spPicN: '1' }))
  const isThumbnail = (url: string | URL) => String(url).includes('/w/240/')
  const thumbnails = gate()
  // Every thumbnail waits for the gate, so the large picture is sure to be laid out first.
  await page.route(isThumbnail, (route) => thumbnails.opened.then(() => route.continue()))
  await openPage(page, 'spDetailPullDownX_img', 'refreshNowX', {})
  const picture = shownPicture(page, 1)
  await expect(picture).toHaveClass(/loaded/)

  const file = (await picture.getAttribute('src'))!.split('?')[0]!
  // The address must begin with this picture's file, or the thumbnail of another picture could end
  // the wait. It starts before the gate opens, so that a quick response isn't missed.
  const thumbnail = page.waitForResponse((response) => isThumbnail(response.url()) && response.url().startsWith(file))
  thumbnails.open()
  await (await thumbnail).finished()
  // The response is complete, but the page still needs a moment to put the thumbnail in; measured
  // at once, a wrong shape could go unnoticed.
  await page.waitForTimeout(100)
  // At a width of 390, 520 is a picture of 3 to 4. Had it taken on the square shape of the
  // thumbnail, it would be 390 high.
  expect(Math.round((await picture.boundingBox())!.height)).toBe(520)
})

test('where a picture is gone, the last of the others is shown', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.evaluate(() => localStorage.setItem('view_spId', '1'))
  await openPage(page, 'spDetailPullDownX_detail', 'refreshNowX', { spPicN: 9 })
  // \1 repeats the digit before the slash: "4 / 4" fits, "3 / 4" doesn't. So the test needn't know
  // how many pictures the item has.
  await expect(page.getByText(/^(\d) \/ \1$/)).toBeVisible()
})

test('a picture that does not load says so and loads on request; a failed save is called that', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.route(/imageView2\/3\/w\/2000/, (route) => route.abort())
  await openSecondPicture(page)
  const retry = page.getByRole('button', { name: '图片没有加载出来，点击重试' })
  await expect(retry).toBeVisible()
  // The route has to go before the tap, or the second try would be aborted like the first.
  await page.unroute(/imageView2\/3\/w\/2000/)
  await retry.tap()
  await expect(retry).toBeHidden()

  await page.context().setOffline(true)
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('图片保存至相册失败')).toBeVisible()
})

/** Opens the item of a card on a screen of its own, as a list of that kind or order does. */
async function openDetail(page: Page, card: Locator, dwx: string) {
  // The id of a card is a prefix and the number of its item: spLineX_17 gives 17.
  const id = (await card.getAttribute('id'))!.replace('spLineX_', '')
  // The function runs in the browser and can't see variables of the test, so the number is handed
  // over as an argument.
  await page.evaluate((id) => localStorage.setItem('view_spId', id), id)
  return openPage(page, 'spDetailPullDownX', 'refreshNowX', { dwx }, 'spDetailPullDownX')
}

test('an own item is edited from its own screens: its note stays, its list shows the change, and no second one', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const cards = screenOf(page, 'tab-dianpu').getByRole('article')
  const card = cards.filter({ hasText: '备注：' }).first()
  const note = (await card.locator('.card-note').textContent())!.trim()

  // Edits through the button of the detail screen and then the one in the dialog. The detail must
  // show the new text without being opened again, and after a step back the card must have it too,
  // next to its old note.
  async function edit(detail: Locator, text: string) {
    await detail.getByRole('button', { name: '编辑' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '编辑' }).tap()
    await expect(page.getByRole('heading', { name: '编辑商品' })).toBeVisible()
    await page.getByLabel('描述', { exact: true }).fill(text)
    await page.getByRole('button', { name: '保存' }).tap()
    await expect(detail.getByText(text)).toBeVisible()
    await page.goBack()
    await expect(cards.filter({ hasText: text })).toContainText(note)
  }

  // The tags are looked for as typed, so the test fails if they are taken for markup.
  await edit(await openDetail(page, card, 'zuixin'), '只剩 <b>三件</b>')
  // No number is stored here: this other screen opens the item that openDetail has left in
  // view_spId.
  await edit(await openPage(page, 'spDetail', 'refreshNow', {}, 'spDetail'), '只剩两件')
  // Both texts contain these two characters, so a card left over from the first edit, or one added
  // by the second, would make two.
  await expect(cards.filter({ hasText: '只剩' })).toHaveCount(1)
})

test('the item that was opened last is shown, whatever answer comes last; it can be a favourite', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const cards = screenOf(page, 'tab-dianpu').getByRole('article')
  await expect(cards.nth(1)).toBeVisible()
  const [first, second] = [cards.first(), cards.nth(1)]
  const firstId = await first.getAttribute('id')
  const answer = gate()
  await onCommand(page, 'getSpDetail', async (route, fields) => {
    // Only the first item is held back. The second is answered straight away and so overtakes it.
    if (firstId !== `spLineX_${fields.get('spId')}`) return route.continue()
    const response = await route.fetch()
    await answer.opened
    // The page may have dropped this request by now, and fulfilling it would then throw. That is
    // no failure of the test.
    await route.fulfill({ response }).catch(() => {})
  })
  const text = (await second.locator('.spJieShao').last().textContent())!
  await openDetail(page, first, 'zuixin')
  const detail = await openDetail(page, second, 'dongtai')
  await expect(detail.getByText(text)).toBeVisible()
  answer.open()
  // Time for the late answer to do harm. The text is already there, so a check made at once would
  // prove nothing.
  await page.waitForTimeout(300)
  await expect(detail.getByText(text)).toBeVisible()

  const favourite = detail.getByRole('button', { name: /^喜欢/ })
  await favourite.tap()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')
  await page.context().setOffline(true)
  await favourite.tap()
  await expect(page.getByText('网络连接故障, 重新试一下2')).toBeVisible()
  // The tap without a network must leave the heart as the server knows it: still pressed.
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')
})

test('without a network an item is asked for once, and the user is told once', async ({ signIn }) => {
  const page = await signIn('yipin')
  const open = () => openPage(page, 'spDetail', 'refreshNow', {})
  const retry = (await open()).getByRole('button', { name: '没有加载出来' })
  await expect(retry).toBeVisible()
  await page.getByRole('button', { name: 'OK' }).tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(retry).toHaveCount(0)

  // Now the page is there at once, and fails before it is laid out.
  await page.context().setOffline(true)
  await open()
  await expect(retry).toBeVisible()
  // A second message would need a moment to appear, hence the pause before they are counted.
  await page.waitForTimeout(300)
  await expect(page.getByRole('alertdialog')).toHaveCount(1)
})

test('an older screen keeps to its item, whatever is viewed elsewhere', async ({ signIn }) => {
  const page = await signIn('yipin')
  const view = (id: string) => page.evaluate((id) => localStorage.setItem('view_spId', id), id)
  // Gives a promise for the number in the next getSpDetail request. Call it before the gesture and
  // await it after, or the request may be gone already.
  const nextAsked = async () => {
    const asked = await page.waitForRequest((request) => fieldsOf(request).get('dt') === 'getSpDetail')
    return fieldsOf(asked).get('spId')
  }
  await view('1')
  const detail = await openPage(page, 'spDetail', 'refreshNow', {})
  await expect(detail.getByRole('article')).toBeVisible()
  // From here the storage names item 2 while the open screen shows item 1. Pulling down must ask
  // for 1 again.
  await view('2')
  const pulled = nextAsked()
  await (
    await fingersOn(page)
  ).drag([
    [195, 200],
    [195, 600],
  ])
  expect(await pulled).toBe('1')

  await onCommand(page, 'getSpDetail', (route) => route.abort(), 1)
  const other = await openPage(page, 'spDetailPullDownX', 'refreshNowX', {}, 'other')
  const retry = other.getByRole('button', { name: '没有加载出来' })
  await expect(retry).toBeVisible()
  // The same the other way round: the screen failed to load item 2, and its retry must not pick up
  // the 1 that is stored now.
  await view('1')
  const retried = nextAsked()
  await retry.tap()
  expect(await retried).toBe('2')
})

test('an item’s pictures open by its number, at the picture that was asked for', async ({ signIn }) => {
  const page = await signIn('yipin')
  const card = page.getByRole('article').filter({ has: page.getByRole('button', { name: '图片 3', exact: true }) })
  await expect(card.first()).toBeVisible()
  const count = await card.first().getByRole('button', { name: /^图片/ }).count()
  const detail = await openDetail(page, card.first(), 'zuixin')
  // The detail writes 1/4 and the viewer 1 / 4, so the spaces tell which of the two a check is
  // about.
  await expect(detail.getByText(`1/${count}`)).toBeVisible()
  await (
    await fingersOn(page)
  ).drag([
    [320, 300],
    [60, 300],
  ])
  await expect(detail.getByText(`2/${count}`)).toBeVisible()

  await page.evaluate(() => localStorage.setItem('view_spPicN', '3'))
  await openPage(page, 'spDetailPullDownX_img', 'refreshNowX', {})
  await expect(page.getByText(`3 / ${count}`)).toBeVisible()
  await page.goBack()
  await expect(detail.getByText(`2/${count}`)).toBeVisible()
  // Without a stored number the viewer begins at the first picture, although the detail behind it
  // stands at the second.
  await page.evaluate(() => localStorage.removeItem('view_spPicN'))
  await openPage(page, 'spDetailPullDownX_img', 'refreshNowX', {})
  await expect(page.getByText(`1 / ${count}`)).toBeVisible()
  await page.goBack()

  const name = 'spDetailPullDownX_detail'
  const viewer = await openPage(page, name, 'refreshNowX', { spPicN: 3, dwx: 'wenan' }, name)
  await expect(viewer.getByText(`3 / ${count}`)).toBeVisible()
  const save = viewer.getByRole('button', { name: '保存' })
  await save.tap()
  await expect(page.getByText('开始保存图片至相册')).toBeVisible()
  // The viewer is emptied after a save has begun, and its button has to go with the item.
  await tellPage(page, name, 'clearNow', {})
  await expect(save).toHaveCount(0)
})

test('a tap uncovers the phone while pictures are on their way to a post, and the next one begins anew', async ({
  page,
  signIn,
}) => {
  const { shared } = await provideShareSheet(page)
  await signIn('yipin')
  // A handler that does nothing leaves the request open, so the notice stays until it is tapped.
  await page.route('**/ruv/file/**', () => {})
  // The answer is cut down to one picture, a price and an empty name, so the text of the post has
  // to come from the description.
  await onCommand(page, 'getShangPin', async (route) => {
    const { code, sp0 } = await (await route.fetch()).json()
    const { sp_detail_pic1_720 } = sp0
    await route.fulfill({ json: { code, sp0: { sp_name: '', sp_price: '99', sp_detail_pic1_720 } } })
  })
  await page.evaluate(() => localStorage.setItem('view_spId', '1'))
  const detail = await openPage(page, 'spDetail', 'refreshNow', {})
  const share = detail.getByRole('button', { name: '分享' })
  await share.tap()
  const notice = page.getByText('正在准备图片')
  await notice.tap()
  await expect(notice).toBeHidden()

  await standInForPictures(page)
  await tapTwice(share)
  await page.waitForFunction(() => window.shared.length > 0)
  // The first post is there; a second one from the double tap would get its chance now.
  await page.waitForTimeout(300)
  const description = (await detail.locator('article p').last().textContent())!
  // Only the first line of the description goes in: "A\nB" at 99 gives "A 价格：￥99". One entry in
  // the list means that the stopped attempt and the second tap have sent nothing.
  expect((await shared()).map(({ text }) => text)).toEqual([`${description.split('\n')[0]} 价格：￥99`])
})
