/*
 * Follows the client from its start through sign-in, tabs and screens, mostly with answers that
 * come late, wrongly or not at all. Order is forced where it matters: routes hold an answer until
 * the test lets it go, and a fake clock makes timers due. Such holds are set up before the tap
 * that sends the request. `screenOf` narrows a lookup to one screen, since others may be in the
 * document beneath it.
 */
import type { Request, Route } from '@playwright/test'
import { expect, fieldsOf, gate, holdUp, logIn, onCommand, PHONES, standInForPictures, test } from './fixtures'
import { openPage, screenOf } from './openPage'

const header = 'header.title-bar'

test.beforeEach(({ page }) => standInForPictures(page))

test('sign in, then all five tabs', async ({ page }) => {
  await page.goto('/')
  const login = screenOf(page, 'login')
  await login.getByPlaceholder('请输入手机号 或 禾栈号').fill(PHONES.zhuanzhuan)
  const password = login.getByPlaceholder('请输入密码')
  await password.fill('wrong')
  await password.press('Enter')
  // The phone's keyboard would cover it.
  await expect(page.getByText('账号或密码不对')).toBeInViewport()
  await expect(password).not.toBeFocused()
  // After a refusal the account stays filled in, so only the password is typed again below.
  await expect(login.getByPlaceholder('请输入手机号 或 禾栈号')).toHaveValue(PHONES.zhuanzhuan)

  await login.getByPlaceholder('请输入密码').fill('demo123')
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(login).toBeHidden()
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()

  // The shop is open after signing in, so it comes last: that way its tap, too, really changes the
  // tab.
  for (const [tab, title] of [
    ['关注', '禾栈助手'],
    ['通讯录', '通讯录'],
    ['我的', '我的'],
    ['店铺', '我的店铺'],
  ] as const) {
    // Without `exact`, 我的 would also match longer names that contain it.
    await page.getByRole('button', { name: tab, exact: true }).click()
    await expect(page.locator(header).first().getByRole('heading')).toHaveText(title)
  }
  const orders = page.getByRole('button', { name: '订单', exact: true })
  await orders.click()
  await page.getByRole('button', { name: '提交的' }).click()
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await orders.click()
  // The choice of 提交的 doesn't outlast a change of tab. A plain string has to equal the whole class
  // attribute, so no other class may be there.
  await expect(page.getByRole('button', { name: '收到的' })).toHaveClass('chosen')
})

test('what comes up by itself waits until the user is back at the tabs', async ({ page }) => {
  // Before the page loads, so that the client's timers all run on this clock.
  await page.clock.install()
  await page.goto('/')
  await logIn(page, 'zhuanzhuan')
  await page.getByRole('button', { name: '邀请关注' }).click()
  const invitation = screenOf(page, 'yaoqing')
  await expect(invitation).toBeVisible()
  // Makes the hint due while the invitation still covers the tabs. It may appear only after the
  // way back.
  await page.clock.fastForward(5000)
  await page.goBack()
  await expect(invitation).toHaveCount(0)
  await expect(page.getByText('点这里发布商品')).toBeVisible()
})

// Each row gives the address in the version reply, the time after which the message is due, and
// its text.
for (const [what, urlx, after, text] of [
  ['a hint', '', 5000, '点这里发布商品'],
  ['a newer version', 'http://shop.test/new.apk', 3000, '有新版本啦！'],
] as const) {
  test(`${what} that comes up meanwhile keeps nothing from opening, and is there afterwards`, async ({ page }) => {
    await page.clock.install()
    await onCommand(page, 'checkVer_0807', (route) => route.fulfill({ json: { urlx, update_tips: '' } }))
    await page.goto('/')
    await logIn(page, 'zhuanzhuan')
    // Keeps the invitation from opening until `answer` is called, so that the message surely comes
    // up between the tap and the screen.
    const answer = await holdUp(page, 'getMyYaoqingUrl')
    await page.getByRole('button', { name: '邀请关注' }).click()
    await page.clock.fastForward(after)
    await expect(page.getByText(text)).toBeVisible()
    answer()
    const invitation = screenOf(page, 'yaoqing')
    await expect(invitation).toBeVisible()
    await page.goBack()
    await expect(invitation).toHaveCount(0)
    // Back has closed the invitation alone; the message beneath it is still there.
    await expect(page.getByText(text)).toBeVisible()
  })
}

test('a second tap on the shop publishes, after the server has allowed it', async ({ signIn }) => {
  const page = await signIn('xinshou')
  // The shop is already the open tab, which makes this the second tap and brings up the sheet.
  await page.locator('#tabDianpu').click()
  const sheet = screenOf(page, 'paiNavPai')
  await expect(sheet.getByText('动态')).toBeVisible()
  // Set only now, so that signing in and opening the sheet still get real answers.
  await page.route('**/at_get.php', (route) =>
    route.fulfill({ json: { code: '0000', canAddNew: 'no', msg: '已经发布了很多' } }),
  )
  await sheet.getByText('商品').click()
  await expect(page.getByText('已经发布了很多')).toBeVisible()
  // Each step back takes away one layer: first the refusal, then the sheet.
  await page.goBack()
  await expect(page.getByText('已经发布了很多')).toBeHidden()
  await page.goBack()
  await expect(sheet).toBeHidden()
})

test('without an answer of the server: one check for each tap on the cover, then the shop', async ({
  signIn,
  page,
}) => {
  await signIn('zhuanzhuan')
  // Three ways to get no usable answer: an error status, a record from somebody else, and no
  // connection.
  const others = [
    (route: Route) => route.fulfill({ status: 502, json: { code: '0001' } }),
    // What another network says.
    (route: Route) => route.fulfill({ json: { error: 'login required' } }),
    (route: Route) => route.abort(),
  ]
  let checks = 0
  // The start asks once more where what it asked ahead has failed.
  await page.evaluate(() => localStorage.removeItem('ahead'))
  // The counter picks the handler and moves on: checks 0, 1 and 2 fail in turn, while index 3
  // finds nothing and goes through to the server.
  await page.route('**/at_0217.php', (route) => (others[checks++] ?? ((own) => own.continue()))(route))
  await page.reload()
  const cover = page.getByRole('button', { name: '请检查网络，点击重新刷新' })
  for (let check = 1; check <= others.length; check++) {
    await expect.poll(() => checks).toBe(check)
    // A tap while the check still runs might not start another, so the spinner has to be gone
    // first.
    await expect(cover.locator('.spinner')).toHaveCount(0)
    await cover.click()
  }
  await expect(cover).toBeHidden()
  await expect(page.locator('#tabDianpu')).toBeVisible()
  // Three failures and one success make four; more would mean that the client had asked again
  // without a tap.
  expect(checks).toBe(others.length + 1)
})

test('logged out: feed and contacts open, the other tabs ask for a login, back leaves it', async ({ page }) => {
  await page.goto('/')
  const login = screenOf(page, 'login')
  await expect(login).toBeVisible()
  await page.goBack()
  await expect(login).toBeHidden()
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await expect(login).toBeVisible()
  // The tap on 我的 has only asked for a login; the tab beneath is still the shop.
  await expect(screenOf(page, 'tab-dianpu')).toBeVisible()

  // The shop can't load either: its retry asks for a login, not for anybody's items.
  await page.goBack()
  await page.getByRole('button', { name: '没有加载出来，点这里重试' }).click()
  await expect(login).toBeVisible()
})

test('orders that the user has seen are new no more, whatever an older answer says', async ({ signIn }) => {
  const page = await signIn('yipin')
  const answer = gate()
  // Fetches at once but delivers late, so what arrives was true before the orders were opened.
  const answerLate = async (route: Route) => {
    const response = await route.fetch()
    // Makes sure that the held answer does report new orders. Otherwise the missing dot at the end
    // would prove nothing.
    expect(await response.json()).toMatchObject({ is_you_dd: '1' })
    await answer.opened
    await route.fulfill({ response })
  }
  await onCommand(page, 'getMyDetail_1208', answerLate, 1)
  const tab = page.locator('#tab_dingdan')
  await tab.tap()
  await expect(screenOf(page, 'order_of_mine').getByText('更新状态')).toBeVisible()
  const answered = page.waitForResponse((response) => Boolean(response.request().postData()?.includes('getMyDetail')))
  answer.open()
  await (await answered).finished()
  // The dot is hidden already, so the check below would pass at once. This leaves the client time
  // to act on the late answer.
  await page.waitForTimeout(100)
  await expect(tab.locator('.dot')).toBeHidden()
})

test('where answers stay away, one question after new messages waits, not one more every ten seconds', async ({
  signIn,
  page,
}) => {
  await page.clock.install()
  const waiting: Route[] = []
  // Only keeps the request, without answering it, so it stays open until the test ends it.
  await onCommand(page, 'getWoDeIM_newMsg_0204', (route) => void waiting.push(route))
  await signIn('yipin')
  await expect(page.getByRole('article').first()).toBeVisible()
  // Long enough for three rounds of ten seconds, of which only the first may send a request.
  await page.clock.runFor(35_000)
  await expect.poll(() => waiting).toHaveLength(1)
  // Once the open question has failed, the next round may ask again, which makes two in all.
  await waiting[0]!.abort()
  await page.clock.runFor(10_000)
  await expect.poll(() => waiting).toHaveLength(2)
})

test('what a tap looks at beside its tab ends with the next tap: browsers send only a few requests at once', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await holdUp(page, 'check_daishenhe')
  // A request that the client cancels is reported as failed. The wait starts before the taps, so
  // that the event can't be missed.
  const ended = page.waitForEvent('requestfailed', (request) => fieldsOf(request).get('dt') === 'check_daishenhe')
  await page.locator('#defaultTab').tap()
  await page.locator('#tabKanGuang').tap()
  await ended
})

test('a page that does not arrive says so and can be asked for again', async ({ page }) => {
  // Read anew at each request, so changing it is enough to let the script through later.
  let isCut = true
  await page.route('**/assets/reg-*.js', (route) => (isCut ? route.abort() : route.continue()))
  await page.goto('/')
  const register = page.getByRole('button', { name: '注册账号' })
  await register.tap()
  await expect(page.getByText('页面没有打开')).toBeVisible()
  isCut = false
  await page.getByRole('button', { name: '重新打开' }).click()
  const heading = page.getByRole('heading', { name: '注册' })
  // Browsers of before never ask for a failed script again: there, the client has started anew.
  await heading.waitFor({ timeout: 3000 }).catch(() => register.tap())
  await expect(heading).toBeVisible()
})

test('while a screen slides in, the page stays as wide as the phone, and a field that takes the focus moves nothing', async ({
  page,
}) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  // Not awaited here: the page has to be measuring already when the tap below starts the slide.
  const seen = page.evaluate(async () => {
    const widths = [0]
    const places = [0]
    for (const end = performance.now() + 600; performance.now() < end; await new Promise(requestAnimationFrame)) {
      widths.push(document.documentElement.scrollWidth)
      // Repeated in every frame, because the field exists only from some point of the slide on.
      // Browsers scroll a focused field into view, which would push #app sideways.
      document.querySelector<HTMLElement>('[data-screen=reg] input')?.focus()
      places.push(document.querySelector('#app')!.scrollLeft)
    }
    return { widest: Math.max(...widths), furthest: Math.max(...places) }
  })
  await page.getByRole('button', { name: '注册账号' }).tap()
  expect(await seen).toEqual({ widest: 390, furthest: 0 })
})

test('a screen that is closed as soon as it opens leaves nothing', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  // Opening and closing happen in one go, before the browser can draw a frame in between.
  await page.evaluate(() => window.client.openPage('reg', 'reg', {}).close())
  await expect(screenOf(page, 'reg')).toHaveCount(0)
})

test('back closes a screen that the phone has not drawn yet', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  await page.evaluate(() => {
    window.client.openPage('reg', 'reg', {})
    // Runs in the same script as the opening, so the screen has had no frame yet. Back must take
    // away that screen and not the login beneath it.
    history.back()
  })
  await expect(screenOf(page, 'reg')).toHaveCount(0)
  await expect(page.locator('#account')).toBeVisible()
})

test('a screen that comes late stays away once the user has turned to something else', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const answers: (() => void)[] = []
  // Keeps a way to let each request go on. The empty catch is for one that has ended meanwhile,
  // which must not fail the test.
  await onCommand(page, 'get_sp_shuiyin_pic', (route) => void answers.push(() => void route.continue().catch(() => {})))
  const card = page.getByRole('article').first()
  const forward = card.getByRole('button', { name: '转发' })
  const screen = page.getByRole('heading', { name: '一键转图' })

  await forward.tap()
  await expect.poll(() => answers).toHaveLength(1)
  await page.locator('#tabDianpu').tap()
  answers[0]!()
  // That something stays away shows only after it has had time to come.
  await page.waitForTimeout(500)
  await expect(screen).toBeHidden()

  await page.getByRole('button', { name: '关闭' }).tap()
  await forward.tap()
  await expect.poll(() => answers).toHaveLength(2)
  // Whoever taps again because the line is slow loses nothing, though the card has changed meanwhile.
  await card.getByRole('button', { name: '收藏', pressed: false }).tap()
  await expect(card.getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
  await forward.tap()
  answers[1]!()
  await expect(screen).toBeVisible()
  // The repeated tap has joined the request under way instead of sending a third.
  expect(answers).toHaveLength(2)

  const shop = await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '2' })
  // The same rule for a conversation: its answer is held back while the user goes on to something
  // else.
  const answer = await holdUp(page, 'addToIm_20160215')
  await shop.getByRole('button', { name: '私信留言' }).tap()
  await shop.getByRole('button', { name: '客服微信' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  answer()
  await page.waitForTimeout(500)
  await expect(page.getByRole('heading', { name: '与 南湖鞋包批发 对话' })).toHaveCount(0)
})

test('an answer about the session before leaves the new one alone', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  await page.goBack()
  // Requests from before the login carry this value in their body. Those without a body give null,
  // which counts as not old.
  const isOld = (request: Request) => request.postData()?.includes('userToken=toReg') ?? false
  // Old requests get neither an answer nor an error, so they are still open when the login
  // happens.
  await page.route('**/at_get.php', (route) => (isOld(route.request()) ? undefined : route.continue()))
  const ended = page.waitForEvent('requestfailed', isOld)
  await page.getByRole('button', { name: '通讯录', exact: true }).click()
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await logIn(page, 'zhuanzhuan')
  await expect(page.getByText('转转小店').first()).toBeVisible()
  // The client itself has dropped the old request; no route here would have ended it.
  await ended
  await page.getByRole('button', { name: '关注', exact: true }).click()
  await expect(page.getByRole('heading', { name: '禾栈助手' })).toBeVisible()
  await expect(screenOf(page, 'login')).toHaveCount(0)
})

test('installed, it starts without a network: with the retry cover', async ({ browser, server }) => {
  // A context of its own, as this start depends on a service worker being allowed.
  const context = await browser.newContext({ serviceWorkers: 'allow' })
  const page = await context.newPage()
  await page.goto(server)
  // Going offline before a worker is active would leave nothing that could answer the reload.
  await page.evaluate(() => navigator.serviceWorker.ready)
  await context.setOffline(true)
  await page.reload()
  await expect(page.getByRole('button', { name: '请检查网络，点击重新刷新' })).toBeVisible()
  await context.close()
})
