/*
 * Takes one item out to an outside shop through the browser and checks what that shop holds
 * afterwards. The form is reached either by tapping through the platform's permission page in an
 * iframe, or by telling the page a token directly. Both ways first fetch the item's `s` value and
 * pass it along with its id. Faults are put in place before the step that meets them, and
 * published items are read back over HTTP, because a message on the screen alone doesn't prove
 * what was stored.
 */
import type { Page } from '@playwright/test'
import { ask, expect, holdUp, test } from './fixtures'
import { openPage, tellPage } from './openPage'

const ITEM = '1'

/** The item as its lists show it. */
const itemOf = async (page: Page, spId = ITEM) => (await ask(page, 'at_get', { dt: 'getSpSingleLine_0321', spId })).sp0

const outsideShop = async (page: Page) => (await page.request.get('/ruv/weidian/items')).json()

/**
 * The frame locator is resolved anew at each use, so nothing has to wait here for the iframe to
 * load.
 */
async function openAuthorisation(page: Page) {
  const { s } = await itemOf(page)
  await openPage(page, 'toWeidian', '', { sp_id: ITEM, s, from_page: 'tab-dianpu' })
  return page.frameLocator('iframe')
}

/** The export's form, with a token that the server believes in. */
async function openForm(page: Page, res: string) {
  const { s } = await itemOf(page)
  await tellPage(page, 'tab-dianpu', 'spToWeidian', { sp_id: ITEM, s, res })
  await expect(page.getByRole('heading', { name: '导出商品到我的微店' })).toBeVisible()
}

/**
 * Gives the permission without the page: the first reply holds a link with `code=`, and following
 * it yields an answer with the token in `res`. If either pattern is missing, the lookup throws
 * here, not later in the form.
 */
async function allowedToken(page: Page) {
  const authorise = await (await page.request.get('/ruv/weidian/oauth2/authorize')).text()
  const answer = await (await page.request.get(/href="([^"]*code=[^"]*)"/.exec(authorise)![1]!)).text()
  return /"res":"(\w+)"/.exec(answer)![1]!
}

const submit = (page: Page) => page.getByRole('button', { name: '提交' })

test('an item is exported once: allowed, its text and pictures changed, its pictures taken along', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const platform = await openAuthorisation(page)
  await platform.getByRole('link', { name: '允许' }).tap()

  await expect(page.getByRole('img', { name: '图片 2' })).toBeVisible()
  await page.getByRole('button', { name: '移除图片 1' }).tap()
  await expect(page.getByRole('img', { name: '图片 2' })).toBeHidden()
  // The wait has to begin before the taps that open the chooser, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  await page.getByRole('button', { name: '从相册中选择' }).tap()
  await (await chooser).setFiles('public/icon-512.png')
  await expect(page.getByRole('img', { name: '图片 2' })).toBeVisible()

  // Quotes, percent, exclamation mark and backslash must arrive in full width. The double space
  // becomes one wide space, the line break goes and the tab stays.
  await page.getByLabel('商品描述').fill('卫衣  "加绒"\n50% off!\t\\')
  await page.getByLabel('销售价格').fill('12.50元')
  // Zero is refused with a request for the stock, and the form stays open for a second try.
  await page.getByLabel('库　　存').fill('0')
  await submit(page).tap()
  await expect(page.getByText('请输入库存数量')).toBeVisible()
  await page.getByLabel('库　　存').fill('1,012件')
  // Two quick taps must publish one item only; the exact list below would show a second.
  await submit(page).dblclick()
  await expect(page.getByText('商品发布到微店成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()

  const items = await outsideShop(page)
  expect(items).toEqual([
    {
      imgs: [expect.not.stringContaining('?'), expect.not.stringContaining('?')],
      stock: '1012',
      price: '12.5',
      item_name: '卫衣　＂加绒＂50％　off！\t＼',
      skus: [],
      merchant_code: '',
    },
  ])
  // The picture from the album stands first, and a PNG here shows that the file itself was taken
  // along.
  const added = await page.request.get(items[0].imgs[0])
  expect(added.headers()['content-type']).toBe('image/png')
})

test('only the platform’s own answer counts as one', async ({ signIn }) => {
  const page = await signIn('yipin')
  let isAsked = false
  // Listens from before the authorisation opens, and once true the flag stays true.
  page.on('request', (request) => (isAsked ||= request.url().includes('at_get_detail')))
  const platform = await openAuthorisation(page)
  await expect(platform.getByRole('link', { name: '允许' })).toBeVisible()
  // The first forgery comes from the page's own window. The second names the frame's window as its
  // source but has a foreign origin, so a check of the source alone would let it through.
  await page.evaluate(() => {
    const forged = { dt: 'callBack', dw: 'authSuccess', res: 'forged' }
    postMessage(forged, '*')
    const source = document.querySelector('iframe')!.contentWindow
    dispatchEvent(new MessageEvent('message', { data: forged, source, origin: 'https://elsewhere.example' }))
  })
  await platform.getByRole('link', { name: '取消' }).tap()
  await expect(page.getByText('认证取消')).toBeVisible()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
  expect(isAsked).toBe(false)
})

test('the answer to an export that was given up doesn’t change the next one', async ({ signIn }) => {
  const page = await signIn('yipin')
  // Holds up the details of item 2 alone, so that its answer comes after the form for item 1 has
  // opened.
  const answer = await holdUp(page, 'getSpDetail_0111', (fields) => fields.get('spId') !== ITEM)
  const { s } = await itemOf(page, '2')
  await tellPage(page, 'tab-dianpu', 'spToWeidian', { sp_id: '2', s, res: 'given up' })
  await openForm(page, 'wanted')
  answer()
  await page.waitForTimeout(500)
  await expect(page.getByLabel('商品描述')).toHaveValue((await itemOf(page)).sp_desc)
})

test('an expired token ends the export, and the next one begins with the user’s permission', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openForm(page, 'expired')
  const mustAuthorise = async () => (await ask(page, 'at_get', { dt: 'getUserWeidianToken_1210' })).ifReAuth
  expect(await mustAuthorise()).toBe('no')

  await submit(page).tap()
  await expect(page.getByText('微店授权已失效，重新授权')).toBeVisible()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
  // The page may report the lost permission after its message has shown, hence the poll. The 'no'
  // above proves that the export caused the change.
  await expect.poll(mustAuthorise).toBe('yes')
  expect(await outsideShop(page)).toEqual([])
})

test('pictures that fail are named and left out; without an answer, or after a refusal, the form stays as it was', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const { sp_detail_pic1_720 } = await itemOf(page)
  // The query is cut off and replaced by a wildcard, so the picture fails whatever parameters the
  // page adds.
  await page.route(`${sp_detail_pic1_720.split('?')[0]}**`, (route) => route.abort())
  await openForm(page, await allowedToken(page))
  await expect(page.getByText('1 张图片没有加载出来')).toBeVisible()
  await expect(page.getByRole('img', { name: '图片 1' })).toBeVisible()
  await expect(page.getByRole('img', { name: '图片 2' })).toBeHidden()

  await page.getByLabel('商品描述').fill('换一个名字')
  await page.route('**/ruv/weidian/media/upload*', (route) =>
    route.fulfill({ json: { status: { status_code: '10020' } } }),
  )
  for (const [answer, text] of [
    [{ contentType: 'text/html', body: '<html>登录 Wi-Fi' }, '微店没有回应'],
    [{ json: { status: { status_code: '10001' } } }, '修改后再试一次'],
  ] as const) {
    // The newest matching route runs first, so the second round's answer replaces the first one's.
    await page.route('**/ruv/weidian/api*', (route) => route.fulfill(answer))
    await submit(page).tap()
    await expect(page.getByText(text)).toBeVisible()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(page.getByLabel('商品描述')).toHaveValue('换一个名字')
  }

  // Removes both rounds' routes, as they share this pattern. Uploads still fail, which is why the
  // item arrives without pictures.
  await page.unroute('**/ruv/weidian/api*')
  await submit(page).tap()
  await expect(page.getByText('商品发布到微店成功，第1张没有上传到微店')).toBeVisible()
  expect(await outsideShop(page)).toMatchObject([{ imgs: [], item_name: '换一个名字' }])
})
