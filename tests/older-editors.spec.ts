/*
 * Tests the older editors for posts and products, from the form through the upload to what the
 * server stored. Each test opens an editor by name with its data, lets a save succeed, fail or
 * lose its answer, and then reads the item back with `detailOf` or `ownItems` rather than trusting
 * the screen. Pictures are plain colours, so that their order can be read from the pixels. Routes
 * and waits are set up before the tap that sends the request, since they don't see what has
 * already gone out.
 */
import type { Page, Request, Route } from '@playwright/test'
import sharp from 'sharp'
import { ask, expect, fieldsOf, gate, loseAnswer, onCommand, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { choosePictures, picture, somePictures } from './photos'
import { tapAgain } from './touch'

/** An item as its editors get it. */
const detailOf = (page: Page, spId: number) =>
  ask(page, 'at_get_detail_20161122', { dt: 'getSpDetail_0111_061122', spId })

/** The first letter of the colour that stands in each of the item's places. */
async function coloursOf(page: Page, { sp0 }: Awaited<ReturnType<typeof detailOf>>) {
  // Nine places give one character each, with `-` for an empty one: blue in the second place and
  // red in the third read as `-br------`.
  const places = Array.from({ length: 9 }, async (_, at) => {
    const address = sp0[`sp_detail_pic${at + 1}_ori`]
    if (!address) return '-'
    const { dominant } = await sharp(await (await page.request.get(address)).body()).stats()
    // Works for pure red, green or blue. The threshold of 200 leaves room for JPEG loss and for
    // the coarse histogram behind sharp's dominant colour, neither of which keeps an exact 255.
    return Object.entries(dominant).find(([, strength]) => strength > 200)?.[0][0]
  })
  return (await Promise.all(places)).join('')
}

/** Saves go as parts, unlike what else is asked. */
const isSave = (request: Request) => request.headers()['content-type']?.startsWith('multipart/')

/** Hands saves to `handle`, as many as `times` says. */
const onSave = (page: Page, handle: (route: Route) => unknown, times = Infinity) =>
  page.route('**/at_new.php', (route) => (isSave(route.request()) && times-- > 0 ? handle(route) : route.fallback()))

/** The names of a save's fields after its pictures, in their order. */
const namesIn = (request: Request) =>
  [
    ...request
      .postDataBuffer()!
      .toString('latin1')
      .matchAll(/ name="(?!sp_detail_pic)(\w+)"/g),
  ]
    .map(([, name]) => name)
    .join()

/**
 * Call it before the tap that saves and await it afterwards: it sees responses only from the
 * moment of the call.
 */
const nextSave = async (page: Page) =>
  (await page.waitForResponse((response) => isSave(response.request()) === true)).json()

test('an edited post keeps its other pictures in their places; a refusal keeps the form', async ({ signIn }) => {
  const page = await signIn('yipin')
  const orders: string[] = []
  // Collects one entry per save: first the refused one, then the published one, then the edit.
  page.on('request', (request) => isSave(request) && orders.push(namesIn(request)))
  const post = await openPage(page, 'fabu_wenan', 'newSp', { wz: 'wenan' })
  for (const [at, colour] of ['#f00', '#0f0', '#f00'].entries()) {
    await choosePictures(page, [await picture('a.jpg', colour)], '添加图片')
    // Waiting for each picture before choosing the next fixes the order red, green, red that the
    // places are checked against later.
    await expect(post.getByRole('img')).toHaveCount(at + 1)
  }
  await post.getByLabel('标题').fill('早安')
  await post.getByPlaceholder('在这里输入内容').fill('今天也要加油')

  const refusal = { code: '0001', msg: '标题里有不能用的词' }
  // Answers just the first save; the second finds `times` used up and falls through to the server.
  await onSave(page, (route) => route.fulfill({ json: refusal }), 1)
  await post.getByRole('button', { name: '发布' }).tap()
  await expect(page.getByText(refusal.msg)).toBeVisible()
  await expect(post.getByRole('img')).toHaveCount(3)
  await expect(post.getByLabel('标题')).toHaveValue('早安')
  const saved = nextSave(page)
  await tapAgain(post.getByRole('button', { name: '发布' }))
  const { spId } = await saved
  await expect(post).toHaveCount(0)
  const shown = screenOf(page, 'tab-dianpu').getByRole('article').first()
  await expect(shown).toContainText('今天也要加油')

  const spDataJson = await detailOf(page, spId)
  // Nobody sees a post's price.
  spDataJson.sp0.sp_price = '1,299'
  await openPage(page, 'fabu_wenan', 'showEditSp', { spId, spDataJson })
  await post.getByPlaceholder('在这里输入内容').fill('明天也要加油')
  // The places go from red, green, red to red, empty, red. The blue picture then fills the gap,
  // and removing the first leaves empty, blue, red, without the others moving up.
  await post.getByRole('button', { name: '移除图片 2' }).tap()
  await choosePictures(page, [await picture('b.jpg', '#00f')], '添加图片')
  await expect(post.getByRole('img')).toHaveCount(3)
  await post.getByRole('button', { name: '移除图片 1' }).tap()
  await post.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect(shown).toContainText('明天也要加油')
  const detail = await detailOf(page, spId)
  expect(await coloursOf(page, detail)).toBe('-br------')
  // The price was put into the item before the editor got it. It has to come back unchanged, comma
  // included, although the form was never used to enter it.
  expect(detail.sp0).toMatchObject({ sp_name: '早安', sp_desc: '明天也要加油', sp_price: '1,299' })
  // Skips the refused save. The order of the fields is part of the check, and an edit differs from
  // a new post by `dealSpId` and by where `userToken` stands.
  expect(orders.slice(1)).toEqual([
    'dt,wz,sp_name,sp_desc,sp_price,userToken,sp_leibie,sp_tags',
    'dt,wz,dealSpId,sp_name,sp_desc,sp_price,sp_leibie,sp_tags,userToken',
  ])
})

/** The user's newest items. */
const ownItems = (page: Page) => ask(page, 'at_new', { dt: 'getWode_shangPin' })

test('back stops a post whose answer doesn’t come; it is there once, as the form stood at the next try', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const before = await ownItems(page)
  // Leaves the shop list on a search without results, so the check after publishing also shows
  // that the new post gets past that search.
  await page.getByPlaceholder('输入商品编号、描述').fill('没有这个')
  await page.keyboard.press('Enter')
  await expect(page.getByText('没有找到相关的商品或动态')).toBeVisible()
  const post = await openPage(page, 'fabu_wenan', 'newSp', { wz: 'wenan' })
  const text = post.getByPlaceholder('在这里输入内容')
  await post.getByLabel('标题').fill('早安')
  await text.fill('今天也要加油')
  const publish = () => tapAgain(post.getByRole('button', { name: '发布' }))
  const stored = gate()
  // The save reaches the server, but the page gets no answer, as the route is never fulfilled. The
  // gate opens once the server has replied, so the back presses below come when the post is
  // already stored.
  await onSave(page, (route) => route.fetch().then(stored.open), 1)
  await publish()
  await stored.opened
  // Whoever presses twice doesn't leave the form.
  for (let press = 0; press < 2; press++) await page.goBack()
  await expect(page.getByText('发布失败')).toBeVisible()
  await expect(page.locator('.wait')).toHaveCount(0)

  await text.fill('今天也要加油！')
  await choosePictures(page, [await picture('a.jpg', '#00f')], '添加图片')
  await expect(post.getByRole('img')).toHaveCount(1)
  await publish()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(post).toHaveCount(0)
  await expect(screenOf(page, 'tab-dianpu').getByRole('article').first()).toContainText('今天也要加油！')
  const { sp0: newest, sp1: next } = await ownItems(page)
  expect(newest).toMatchObject({ sp_desc: '今天也要加油！', spImgCount: 1 })
  // The item after the newest is the one that led the list before, so two tries have added a
  // single post.
  expect(next.sp_id).toBe(before.sp0.sp_id)
})

test('a product whose answer was lost gets the category that was chosen before the next try', async ({ signIn }) => {
  const page = await signIn('yipin')
  const before = await ownItems(page)
  const spDataJson = await detailOf(page, before.sp0.sp_id)
  const editor = await openPage(page, 'fabu_shangpin_wode', 'showEditSp', { spId: 1, spDataJson })
  const submit = () => tapAgain(editor.getByRole('button', { name: '提交' }))
  await editor.getByLabel('销售价格').fill('99')
  // From here on the list writes the price as 99.00 where the server says 99, so the second try
  // meets the stored product with a price spelled differently from the form's.
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', async (route) => {
    const reply = await (await route.fetch()).text()
    await route.fulfill({ body: reply.replaceAll('"sp_price":"99"', '"sp_price":"99.00"') })
  })
  await onSave(page, loseAnswer, 1)
  await submit()
  // The demo data's pictures are drawn when they are first asked for.
  await expect(page.getByText('发布失败')).toBeVisible({ timeout: 30_000 })
  await editor.getByRole('button', { name: '商品类目' }).tap()
  await page.getByRole('button', { name: '其它' }).tap()
  await submit()
  await expect(editor).toHaveCount(0)
  const { sp0: newest, sp1: next } = await ownItems(page)
  // Again a single new item: the former newest has moved down by exactly one place.
  expect(next.sp_id).toBe(before.sp0.sp_id)
  const { sp0 } = await detailOf(page, newest.sp_id)
  expect(sp0).toMatchObject({ sp_leibie: '12', spImgCount: before.sp0.spImgCount, sp_name: before.sp0.sp_name })
})

test('another merchant’s product comes into the own shop whole, also before its pictures have loaded', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const source = await detailOf(page, 1)
  // Holds every picture back for half a second, so that the form is submitted while the pictures
  // may still be loading.
  await page.route('**/ruv/file/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500))
    await route.continue()
  })
  const editor = await openPage(page, 'fabu_shangpin_wode', 'showEditSp', { spId: 1, spDataJson: source })
  await editor.getByRole('button', { name: '商品类目' }).tap()
  await page.getByRole('button', { name: '其它' }).tap()
  await editor.getByLabel('销售价格').fill('1,128.5')
  const saved = nextSave(page)
  // Has to listen before the submit, as the shop's list is requested in its wake and fails at
  // once.
  const shopFailed = page.waitForEvent('requestfailed', (request) => fieldsOf(request).get('dwm') === 'memo')
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', (route) => route.abort())
  await editor.getByRole('button', { name: '提交' }).tap()
  const { spId } = await saved
  await expect(editor).toHaveCount(0)
  await shopFailed
  // Leaves time for the failed list to put up a message of its own; the success message has to be
  // standing still.
  await page.waitForTimeout(300)
  await expect(page.getByText('发布成功')).toBeVisible()
  const { sp0 } = await detailOf(page, spId)
  expect(spId).not.toBe(1)
  // The typed 1,128.5 is stored as 1128.5. Text and number of pictures equal the source's, while
  // the owner is the signed-in shop.
  expect(sp0).toMatchObject({
    userNickName: '转转小店',
    sp_desc: source.sp0.sp_desc,
    sp_price: '1128.5',
    sp_leibie: '12',
    spImgCount: source.sp0.spImgCount,
  })
})

test('nine ticked photos reach the editor in the order of their ticks, a tenth is refused', async ({ signIn }) => {
  const page = await signIn('yipin')
  const editor = await openPage(page, 'fabu_shangpin', 'newSp', { dw: 'wa' }, 'fabu_shangpin_')
  const photos = await openPage(page, 'xuan_pic', 'refreshNow', {})
  // The chooser opens during the tap, so the wait for it has to start earlier.
  const chooser = page.waitForEvent('filechooser')
  await photos.getByRole('button', { name: '加载更多图片' }).tap()
  await (await chooser).setFiles(await somePictures(10))
  const photo = (number: number) => photos.getByRole('button', { name: `图片 ${number}`, exact: true })
  await expect(photo(10)).toBeVisible()

  // The second tick goes again, and comes back as the last.
  for (const number of [9, 1, 8, 7, 6, 5, 4, 3, 2, 1, 1]) await photo(number).tap()
  // Nine are ticked by now: the second tap on photo 1 brought the count down to eight and the
  // third brought it back to nine.
  await photo(10).tap()
  await expect(page.getByText('最多可选9张图')).toBeVisible()
  await expect(photo(10)).toHaveAttribute('aria-pressed', 'false')
  await photos.getByRole('button', { name: '确定' }).tap()

  await expect(editor.getByRole('img', { name: /^图片/ })).toHaveCount(9)
  const reds = await editor.getByRole('img', { name: /^图片/ }).evaluateAll((images) =>
    (images as HTMLImageElement[]).map((image) => {
      const canvas = document.createElement('canvas').getContext('2d')!
      canvas.drawImage(image, 0, 0)
      // The red value of one pixel tells the photo's number: about 0 means photo 1, and about 200
      // gives 200 / 25 + 1 = 9. Rounding absorbs small shifts in colour.
      return Math.round(canvas.getImageData(5, 5, 1, 1).data[0]! / 25) + 1
    }),
  )
  expect(reds).toEqual([9, 8, 7, 6, 5, 4, 3, 2, 1])
})
