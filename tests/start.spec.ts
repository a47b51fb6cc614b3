/*
 * Starts the client under bad conditions: files that fail or hang, a session that is over, reloads
 * in the middle of use. Routes and gates are set before the goto or reload they are meant for,
 * then lifted to see whether the start recovers. A visible #account field stands for a start that
 * reached the login screen, an article for one that reached the shop.
 */
import { expect, fieldsOf, gate, logIn, onCommand, test } from './fixtures'

test('a start without its script or its styles says so and can be tried again', async ({ page }) => {
  for (const part of ['**/assets/index-*.js', '**/assets/index-*.css']) {
    await page.route(part, (route) => route.abort())
    await page.goto('/')
    await expect(page.getByText('没有加载出来，请检查网络')).toBeVisible()
    await page.waitForTimeout(500)
    // Lifted before the tap, since the button loads the missing part again at once.
    await page.unroute(part)
    await page.getByRole('button', { name: '重新加载' }).tap()
    await expect(page.locator('#account')).toBeVisible()
  }
})

for (const [what, address] of [
  ['script', '**/assets/index-*.js'],
  ['answer about the session', '**/ruv/at_0217.php'],
] as const) {
  test(`a start that waits for ever for its ${what} can be tried again, and goes on when it comes after all`, async ({
    page,
  }) => {
    const network = gate()
    // All matching requests wait for the one promise. Once the gate is open, later ones pass
    // without delay.
    await page.route(address, (route) => network.opened.then(() => route.continue()))
    await page.clock.install()
    // The load event can't come while the script is held, so goto may wait only until the document
    // begins to arrive.
    await page.goto('/', { waitUntil: 'commit' })
    await expect(page.getByText('禾栈助手')).toBeVisible()
    await expect(page.getByRole('button', { name: '重新加载' })).toBeHidden()
    await page.clock.runFor(20_000)
    await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
    // Nobody taps the button here: the start that was waiting has to go on by itself.
    network.open()
    await expect(page.locator('#account')).toBeVisible()
  })
}

test('a page whose script stays away comes with a new start', async ({ page }) => {
  let starts = 0
  // starts is 1 once the first document is there, so the first tap gets a 404. Reopening loads a
  // second document, starts becomes 2, and the file comes through.
  await page.route('**/assets/reg-*.js', (route) => (starts < 2 ? route.fulfill({ status: 404 }) : route.continue()))
  page.on('domcontentloaded', () => starts++)
  await page.goto('/')
  const register = page.getByRole('button', { name: '注册账号' })
  await register.tap()
  await page.getByRole('button', { name: '重新打开' }).tap()
  await register.tap()
  await expect(page.getByRole('heading', { name: '注册' })).toBeVisible()
})

test('after a reload two presses of back leave, however many screens had been open', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.getByRole('button', { name: '邀请关注' }).tap()
  await page.waitForFunction(() => history.state?.depth === 2)
  for (let reload = 0; reload < 3; reload++) await page.reload()
  await expect(page.getByRole('button', { name: '发布' })).toBeVisible()
  await page.evaluate(() => {
    // Both steps are ordered from within the page, the second 300 ms later, so that the first is
    // handled before it. They end at the blank page that the tab began with.
    history.back()
    setTimeout(() => history.back(), 300)
  })
  await expect(page).toHaveURL('about:blank')
})

test('the next start asks for the session and the shop while its script is still on its way, and asks once', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const card = page.getByRole('article').first()
  // The listener is added only after the shop is shown, so that requests of this first start
  // aren't counted.
  await expect(card).toBeVisible()
  const asked: (string | null)[] = []
  page.on('request', (request) => asked.push(fieldsOf(request).get('dt')))
  const askedFirst = () =>
    asked.filter((dt) => dt === 'dt_checkUserLogin_0928' || dt === 'getXinKuanFromAuser_ALL_GUANZHU')
  const network = gate()
  await page.route('**/assets/index-*.js', (route) => network.opened.then(() => route.continue()))
  await page.reload({ waitUntil: 'commit' })
  await expect.poll(askedFirst).toHaveLength(2)
  network.open()
  await expect(card).toBeVisible()
  // Still two after the script has run: it used the answers already asked for instead of asking
  // again.
  expect(askedFirst()).toHaveLength(2)
})

test('a session that has ended leaves nothing on the phone, and whoever signs in next sees only their own items', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await expect(page.getByRole('article').first()).toBeVisible()
  const stored = () => page.evaluate(() => JSON.stringify(localStorage))
  const token = await page.evaluate(() => localStorage.userToken)
  // In the JSON the token's own entry has a colon after its name, so this match with an equals
  // sign lies in another entry. That one has to go as well.
  expect(await stored()).toContain(`userToken=${token}`)

  // The shop's answer is there already when the server says that the session is over.
  await onCommand(page, 'dt_checkUserLogin_0928', (route) => route.fulfill({ json: { code: '9991' } }))
  await page.reload()
  await expect(page.locator('#account')).toBeVisible()
  expect(await stored()).not.toContain(token)
  await page.unrouteAll()
  await logIn(page, 'xinshou')
  // The reload matters because a start could show items kept on the phone, which the login alone
  // might not reveal.
  for (const start of ['after the login', 'the next one']) {
    if (start === 'the next one') await page.reload()
    await expect(page.getByText('您尚未发布内容'), start).toBeVisible()
    await expect(page.getByRole('article'), start).toHaveCount(0)
  }
})
