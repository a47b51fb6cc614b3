/*
 * Tests older launch screens that are opened on top of the live one, and what passes between the
 * two. Both can hold elements with the same ids, such as `#defaultTab`, so locators start from
 * `older` wherever the older screen is meant. The tests follow whose items a feed shows first,
 * which tells whether a tab, a menu, a sign-in or a session check has reached the right screen.
 * Pictures are replaced before each test.
 */
import { expect, logIn, onCommand, standInForPictures, test } from './fixtures'
import { openPage, screenOf, tellPage } from './openPage'

test.beforeEach(({ page }) => standInForPictures(page))

test('an older launch screen has tabs of its own; the live one stays where it was, and knows whom the user follows', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.locator('#defaultTab').tap()
  await expect(page.getByRole('article').first()).toBeVisible()
  // Leaves the live screen on a tab other than its first, so that going back can show that it
  // stayed there.
  await page.locator('#tab_dingdan').tap()
  const older = await openPage(page, 'index1__no', '', {}, 'index1__no')
  await expect(older.getByRole('article').first()).toBeVisible()

  await older.locator('#tabKanGuang').tap()
  await older.locator('.person', { hasText: '衣品' }).getByRole('button', { name: '取消' }).tap()
  await page.getByRole('alertdialog').getByText('确定').tap()
  await expect(page.getByText('已取消关注')).toBeVisible()
  await older.locator('#tabXiaoxi').tap()
  await expect(older.getByText('新款到了，先到先得')).toBeVisible()
  await expect(older.getByRole('heading')).toHaveText('消息')
  await older.locator('#tabWode').tap()
  await older.getByRole('button', { name: '我的对话消息' }).tap()
  // The child selector asks for a screen directly under `#app`, not for a tab inside the older
  // launch screen.
  const messages = page.locator('#app > [data-screen=tab-xiaoxi_]')
  await expect(messages.getByText('衣品工厂店')).toBeVisible()
  await page.goBack()
  await expect(messages).toHaveCount(0)
  await expect(older.getByText('我的地址管理')).toBeVisible()

  await page.goBack()
  await expect(older).toHaveCount(0)
  await expect(page.getByRole('button', { name: '收到的' })).toBeVisible()
  await page.locator('#defaultTab').tap()
  // The unfollowing happened on the older screen, yet the live feed now begins with the merchant
  // who is still followed.
  await expect(page.getByRole('article').first()).toContainText('南湖鞋包批发')
})

test('whoever signs in over an older launch screen finds their own feed there, below its title', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  const older = await openPage(page, 'index1_bak', '', {}, 'index1_bak')
  await expect(older.getByText('您还没有关注的商家')).toBeAttached()
  // A dispatched event needs no visible or reachable element, unlike a tap. It picks the own items
  // before anybody has signed in.
  await older.locator('#xk_wode').dispatchEvent('click')
  await logIn(page, 'zhuanzhuan')
  await expect(older.getByRole('article').first()).not.toContainText('转转小店')
  // The earlier choice of `#xk_wode` doesn't outlast the sign-in: the feed is back on the followed
  // merchants.
  await expect(older.locator('#xk_guanzhu')).toHaveAttribute('aria-current', 'true')
})

test('what an older launch screen lays over itself changes its own feed, and goes with the choice', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const older = await openPage(page, 'index1__no', '', {}, 'index1__no')
  // The locator is looked up anew at every check, so it names the owner of whichever item is first
  // at that time.
  const owner = older.getByRole('article').first().locator('header')
  await expect(owner).toBeVisible()
  await expect(owner).not.toContainText('转转小店')

  await older.locator('#show-btn').tap()
  const menu = screenOf(page, 'cebianLeftMenuX')
  await menu.getByRole('button', { name: '我发布的' }).tap()
  await expect(menu).toHaveCount(0)
  await expect(owner).toContainText('转转小店')

  await older.locator('#show_btn_search').tap()
  const search = screenOf(page, 'paiNavSearch')
  await search.getByRole('searchbox').fill('开衫')
  await search.getByRole('searchbox').press('Enter')
  await expect(search).toHaveCount(0)
  await expect(older.getByRole('article').first()).toContainText('开衫')

  await tellPage(page, 'index1__no', 'showSide', {})
  const side = screenOf(page, 'ceNav')
  await expect(side).toContainText('转转小店')
  await side.getByRole('button', { name: '我关注的品牌商家' }).tap()
  await expect(screenOf(page, 'wode_guanzhu')).toBeVisible()
  await expect(side).toHaveCount(0)
})

test('an item of an older launch screen goes to QZone, and can be ordered', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const older = await openPage(page, 'index1__no', '', {}, 'index1__no')
  const card = older.getByRole('article').first()
  // Takes what follows the first underscore, so an id like `card_7` would give `7`.
  const sp_id = (await card.getAttribute('id'))!.split('_')[1]!
  // Not awaited here: the listener has to be in place before the tap below fires the event, and
  // the promise is read after it.
  const asked = page.evaluate(
    () => new Promise((resolve) => addEventListener('outside', (event) => resolve((event as CustomEvent).detail))),
  )
  await tellPage(page, 'index1__no', 'openSharemenu', { sp_id, s: '' })
  await page.getByRole('button', { name: 'QQ空间' }).tap()
  expect(await asked).toMatchObject({ component: { package: 'com.qzone' } })

  const item = { sp_id, s: '', userid: '1', sp_gui_ges_in: '', sp_desc: '碎花裙', sp_price: '88' }
  await tellPage(page, 'index1__no', 'openTiaojiao_Order', item)
  await expect(screenOf(page, 'popmenu_order')).toContainText('碎花裙')
})

test('the oldest launch screen asks for news at every tap, and its titles choose whose items it shows', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const older = await openPage(page, 'index1_bak', '', {}, 'index1_bak')
  const card = older.getByRole('article').first()
  await older.getByRole('button', { name: '我发布的' }).tap()
  await expect(card).toContainText('衣品工厂店')
  await card.getByRole('button', { name: '更多' }).tap()
  await expect(page.getByRole('button', { name: '编辑图文' })).toBeVisible()
  await page.goBack()

  await older.locator('#tabKanGuang').tap()
  await expect(older.locator('#has_daishenhe_mark')).toBeVisible()
  // The card is hidden, not removed, and shows again as soon as its tab is chosen.
  await expect(card).toBeHidden()
  await older.locator('#defaultTab').tap()
  await expect(card).toBeVisible()
})

test('the old start page leads on; a late refusal ends no session but the one that was asked about', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  // Each session check is parked as a function that refuses it when called, so the test decides
  // when a refusal arrives.
  const answers: (() => void)[] = []
  await onCommand(
    page,
    'dt_checkUserLogin_0928',
    (route) => void answers.push(() => void route.fulfill({ json: { code: '0001', msg: '登录已失效' } })),
  )
  const start = await openPage(page, 'index', '', {}, 'index')
  await expect(start).toBeHidden()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
  await expect.poll(() => answers).toHaveLength(1)
  answers[0]!()
  await expect(page.getByText('登录已失效')).toBeVisible()

  await openPage(page, 'index', '', {}, 'index')
  await logIn(page, 'yipin')
  // This check was asked before yipin signed in. Its refusal concerns the former session, so the
  // new token has to survive.
  answers[1]!()
  // Nothing visible marks a refusal that is ignored, so the test gives it time to do harm before
  // looking.
  await page.waitForTimeout(500)
  // `toReg` is the token's value after a logout, as the next test shows.
  expect(await page.evaluate(() => localStorage.userToken)).not.toBe('toReg')
  await expect(start).toBeHidden()
})

test('whoever logs out of the sample profile is signed in no more, and hears of no outdated session', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const sample = await openPage(page, 'tab-webview-subpage-wode', '', {})
  // Listens before the logout, so that the answer can't slip by.
  const checked = page.waitForResponse(/at_0217/)
  await sample.getByRole('button', { name: '退出登录' }).tap()
  await expect(screenOf(page, 'login')).toBeVisible()
  expect(await page.evaluate(() => localStorage.userToken)).toBe('toReg')
  // The whole answer has to be in before the test may claim that no message about an outdated
  // session came of it.
  await (await checked).finished()
  // Behind it the tabs begin anew.
  await expect(page.getByRole('heading', { name: '禾栈助手' })).toBeVisible()

  await page.goBack()
  await expect(screenOf(page, 'login')).toHaveCount(0)
  await expect(page.getByText('登录已失效')).toHaveCount(0)
})
