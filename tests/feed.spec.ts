/*
 * Tests the lists of item cards, which are the feed, favourites, forwards and shops, while
 * requests are delayed, lost or rewritten. Requests are told apart by their form field `dt`, and
 * those for lists further by `dw1`, `page` and `doc_type`. A handler or a wait therefore has to be
 * in place before the tap that sends the request. Other devices are played by `ask`, which changes
 * the server's data without a tap in the page. Where the wrong outcome would be a late change, a
 * test pauses for a fixed time first, since there is nothing to wait for.
 */
import type { Page, Request } from '@playwright/test'
import { recordsOf } from '../src/server/records'
import {
  ask,
  countSent,
  expect,
  fieldsOf,
  gate,
  holdUp,
  logIn,
  loseAnswer,
  onCommand,
  PHONES,
  standInForPictures,
  test,
} from './fixtures'
import { openPage, screenOf, tellPage } from './openPage'
import { fingersOn, tapAgain } from './touch'

test.beforeEach(({ page }) => standInForPictures(page))

/**
 * One command serves several lists: `dw1` is 'guanzhu' for followed merchants, 'wode' for one's
 * own items, 'shoucang' for favourites and 'zhuanfa' for forwards.
 */
const LIST = 'getXinKuanFromAuser_ALL_GUANZHU'

async function openFeed(page: Page) {
  await page.locator('#defaultTab').tap()
  const feed = screenOf(page, 'tab-kanxinkuan')
  await expect(feed.getByRole('article').first()).toBeVisible()
  return feed
}

/** The merchant approves the signed-in user on another phone. */
async function letInByYipin(page: Page) {
  // The follower's id is read from the page, while the merchant's id and token come from a
  // separate login whose result isn't stored in the page. The page thus learns of the approval
  // only when it asks the server again.
  const fensiUserId = await page.evaluate(() => localStorage.userId)
  const login = { dt: 'dtUserLogin_0329', userMobile: PHONES.yipin, userPwd: 'demo123' }
  const { userId, userToken } = await ask(page, 'at_0217', login)
  await ask(page, 'at_new', { dt: 'opYanZheng', fensiUserId, userId, userToken, dw: 'tong_guo' })
}

const commandOf = (request: Request) => fieldsOf(request).get('dt')

/** From the lower half, where a short list has no cards. */
const pullDown = async (page: Page) =>
  (await fingersOn(page)).drag([
    [200, 520],
    [200, 780],
  ])

test('every followed item comes once and in order, though pages fail and the end is far', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const expected: string[] = []
  // `count` starts at 1 so that page 0 is asked for, and the first page without records ends the
  // loop. A page with `c` = 3 adds the ids of sp0, sp1 and sp2.
  for (let number = 0, count = 1; count; number++) {
    const reply = await ask(page, 'at_get_20161129', { dt: LIST, page: number, dw1: 'guanzhu' })
    count = reply.c
    for (let index = 0; index < count; index++) expected.push(`spLineX_${reply[`sp${index}`].sp_id}`)
  }

  const failed = new Set<string>()
  await onCommand(page, LIST, (route, fields) => {
    const number = fields.get('page')!
    // Each later page fails once and passes the second time. Page 0 has to succeed at once,
    // because `openFeed` waits for a first card.
    if (fields.get('dw1') === 'wode' || number === '0' || failed.has(number)) return route.continue()
    failed.add(number)
    return route.abort()
  })
  const feed = await openFeed(page)
  const seen = new Set<string>()
  for (let isAtEnd = false; !isAtEnd;) {
    // Everything happens in one call in the page, so the list can't change between reading the
    // cards and scrolling on. The cards are sorted by their place on the screen, which need not be
    // their order in the document.
    const shown = await feed.locator('.paged-scroller').evaluate((list) => {
      const cards = [...list.querySelectorAll('article')].sort(
        (a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top,
      )
      // After a failed page the foot offers a button, and without this click the list might never
      // go on.
      list.querySelector<HTMLElement>('.paged-foot button')?.click()
      const before = list.scrollTop
      list.scrollBy(0, 500)
      // Standing still isn't enough for the end, as the list also stops while it waits for a page.
      // The closing words must be there too.
      return {
        ids: cards.map(({ id }) => id),
        isAtEnd: list.scrollTop === before && list.textContent!.endsWith('已经没有啦'),
      }
    })
    // The set ignores cards seen in an earlier step and keeps the order of first sight, so the
    // comparison below also checks the order.
    shown.ids.forEach((id) => seen.add(id))
    isAtEnd = shown.isAtEnd
    await page.waitForTimeout(30)
  }
  expect([...seen]).toEqual(expected)
  // Without a single failed page, the test would have shown nothing about retries.
  expect(failed.size).toBeGreaterThan(0)

  await feed.getByRole('button', { name: '回到顶部' }).tap()
  await expect(feed.locator(`#${expected[0]}`)).toBeInViewport()
})

test('a page that comes slowly leaves the reader where they are', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const letGo = await holdUp(page, LIST, (fields) => fields.get('page') !== '0')
  const feed = await openFeed(page)
  const scroller = feed.locator('.paged-scroller')
  const scrollOn = () =>
    scroller.evaluate((list) => {
      const before = list.scrollTop
      list.scrollBy(0, 600)
      return list.scrollTop > before
    })
  // The work is done in the condition: it scrolls 600 pixels at a time until the list no longer
  // moves, which is the end of page 0 while the next page is held up.
  while (await scrollOn());
  // Fixed by its id, because `last()` would mean another card as soon as the next page is there.
  const last = feed.locator(`#${await feed.getByRole('article').last().getAttribute('id')}`)
  await expect(last).toBeInViewport()
  const height = () => scroller.evaluate((list) => list.scrollHeight)
  const before = await height()
  letGo()
  // The greater height proves that the late page has been added; only then does the reader's place
  // mean anything.
  await expect.poll(height).toBeGreaterThan(before)
  await page.waitForTimeout(300)
  await expect(last).toBeInViewport()
})

test('a tap counts though the list is still coming to rest', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  const favourite = feed.getByRole('button', { name: '收藏' }).first()
  await favourite.scrollIntoViewIfNeeded()
  // Moves the list one pixel up and down every 50 milliseconds. Playwright taps only what has kept
  // its place for two animation frames, so the tap has to find a moment between the moves.
  await feed.locator('.paged-scroller').evaluate((list) => {
    let way = 1
    setInterval(() => list.scrollBy(0, (way = -way)), 50)
  })
  await page.waitForTimeout(100)
  await favourite.tap({ timeout: 5000 })
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')
})

test('the feed goes with the user who signs in, and with whom they follow', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  // The second user signs in without a log-out of the first, so the feed must notice the change of
  // user itself.
  await openPage(page, 'login', 'loadAuthThird', {})
  await logIn(page, 'xinshou')
  await expect(page.getByRole('heading', { name: '我的店铺' })).toBeVisible()
  await page.locator('#defaultTab').tap()
  await expect(feed.getByText('添加关注的商家或者发布我的第一个商品、动态！')).toBeVisible()

  // The approval happens outside the page, so a pull-down is needed to bring the merchant's items.
  await letInByYipin(page)
  await pullDown(page)
  await expect(feed.getByRole('article').first()).toBeVisible()
})

test('a feed that was opened without a network comes at the next tap on its tab', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const feed = screenOf(page, 'tab-kanxinkuan')
  await page.route('**/ruv/*.php', (route) => route.abort())
  await page.locator('#defaultTab').tap()
  // The failure must have reached the list before the network returns; otherwise the first request
  // might still succeed and the second tap would prove nothing.
  await expect(feed.getByRole('button', { name: '没有加载出来，点这里重试' })).toBeVisible()
  await page.unrouteAll()
  await tapAgain(page.locator('#defaultTab'))
  await expect(feed.getByRole('article').first()).toBeVisible()
})

test('the feed comes before it is known whose items it shows; when that changes, a search goes on', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  // This stored value makes the feed begin with the user's own items, which the delete buttons
  // show. The held-up answer then turns it to the followed merchants.
  await page.evaluate(() => localStorage.setItem('isToWode', 'wode'))
  const letGo = await holdUp(page, 'getWode_guanZhu_0127')
  const feed = await openFeed(page)
  await expect(feed.getByRole('button', { name: '删除' }).first()).toBeVisible()
  await feed.getByPlaceholder('输入商品编号、描述').fill('包')
  await page.keyboard.press('Enter')
  // Waits for the list of followed merchants from before the answer is let go. That request must
  // still carry the search entered in the meantime.
  const asked = page.waitForRequest((request) => fieldsOf(request).get('dw1') === 'guanzhu')
  letGo()
  expect(fieldsOf(await asked).get('searchStr')).toBe('包')
  await expect(feed.getByRole('article').first()).toContainText('南湖鞋包批发')
  await expect(feed.getByPlaceholder('输入商品编号、描述')).toHaveValue('包')
})

test('whoever signs in after a log-out begins with the merchants that they follow', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await openPage(page, 'setting', '', {})
  await page.getByRole('button', { name: '退出' }).tap()
  await logIn(page, 'zhuanzhuan')
  // A handler that does nothing leaves the request without an answer. The feed must therefore show
  // the followed merchants without being told whose items to show.
  await onCommand(page, 'getWode_guanZhu_0127', () => {})
  const feed = await openFeed(page)
  await expect(feed.getByRole('article').first()).toContainText('南湖鞋包批发')
})

test('an empty feed is asked for once when it is seen, also where it is told late whose items it shows', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  const answerTo = (dt: string) => page.waitForResponse((response) => commandOf(response.request()) === dt)
  // `answerTo` stands first in the array, so the wait is set up before the tap can send anything.
  const tap = (tab: string, dt: string) => Promise.all([answerTo(dt), page.locator(tab).tap()])
  await tap('#defaultTab', 'getWode_guanZhu_0127')
  await tap('#tabWode', 'getWode_fenSi_count')

  // Counting starts after the first visit to both tabs, so the requests of that visit don't
  // matter.
  const lists = countSent(page, LIST)
  const list = answerTo(LIST)
  // The answer about whose items to show is passed on only after the list has been answered. A
  // feed that asks again on hearing it would raise the count to 2.
  await onCommand(page, 'getWode_guanZhu_0127', async (route) => {
    await list
    await route.continue()
  })
  await tap('#defaultTab', 'getWode_guanZhu_0127')
  await tap('#tabWode', 'getWode_fenSi_count')
  expect(lists()).toBe(1)
})

test('new suppliers fill the feed without a pull-down, and former ones leave it', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const tab = page.locator('#defaultTab')
  const feed = screenOf(page, 'tab-kanxinkuan')
  await tab.tap()
  await expect(feed.getByText('添加关注的商家或者发布我的第一个商品、动态！')).toBeVisible()
  await letInByYipin(page)
  // The feed must be left and opened again, for its tab is what makes it look for new suppliers
  // here; there is no pull-down.
  await page.locator('#tabDianpu').tap()
  await tab.tap()
  await expect(feed.getByRole('article').first()).toContainText('衣品工厂店')

  await page.getByRole('button', { name: '找商家' }).tap()
  await page.getByPlaceholder('输入禾栈号或手机号码').fill('nanhu')
  await page.keyboard.press('Enter')
  // The follow itself goes through and only the list fails. The next visit to the feed must
  // therefore try again and not take the new supplier's items as loaded.
  await onCommand(page, LIST, (route) => route.abort())
  await page.getByRole('button', { name: '加为关注' }).tap()
  await expect(page.getByText('网络好像连不上了,重新试一下...')).toBeVisible()
  await page.unrouteAll()
  await page.locator('#tabDianpu').tap()
  await tab.tap()
  await expect(feed.getByRole('article').first()).toContainText('南湖鞋包批发')

  await page.locator('#tabKanGuang').tap()
  await page.locator('.person', { hasText: '南湖' }).getByRole('button', { name: '移除' }).tap()
  await page.getByRole('alertdialog').getByText('确定').tap()
  await tab.tap()
  await expect(feed.getByRole('article').first()).toContainText('衣品工厂店')
})

test('a supplier’s items go with the follow, and whoever reads those of another one stays with them', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  const scroller = feed.locator('.paged-scroller')
  // The pages come one after another, so scrolling is repeated until the list stands more than
  // 12,000 pixels down. So far down, cards that vanish above would push the reader's place away.
  await expect(async () => {
    await scroller.evaluate((list) => list.scrollBy(0, 2000))
    expect(await scroller.evaluate((list) => list.scrollTop)).toBeGreaterThan(12_000)
  }).toPass()
  const read = feed.getByRole('article').filter({ hasText: '衣品工厂店' }).last()
  // The id keeps hold of this one card, while the filter with `last()` could mean another after
  // the list has changed.
  const card = feed.locator(`#${await read.getAttribute('id')}`)
  await card.scrollIntoViewIfNeeded()
  await page.waitForTimeout(300)

  await page.locator('#tabKanGuang').tap()
  // The section narrows the search to the user's suppliers, so that a row for the same merchant
  // elsewhere on the screen isn't touched.
  const suppliers = screenOf(page, 'tab-tongxunlu03').locator('section', { hasText: '我的供应商' })
  const supplier = suppliers.locator('.person', { hasText: '南湖' })
  await supplier.getByRole('button', { name: '移除' }).tap()
  await page.getByRole('alertdialog').getByText('确定').tap()
  await expect(supplier).toHaveCount(0)
  await page.locator('#defaultTab').tap()
  await expect(feed).not.toContainText('南湖鞋包批发')
  // Gives the list time to settle after the removal, as a jump could come later than the change of
  // its cards.
  await page.waitForTimeout(500)
  await expect(card).toBeInViewport()
})

test('the tab that was tapped last is the one that shows, whichever answer comes last', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  // Holds up only the list for 商品, which is tapped first, so that its answer comes after the one
  // for 推文.
  const letGo = await holdUp(page, LIST, (fields) => fields.get('doc_type') === '1')
  await feed.getByRole('button', { name: '商品', exact: true }).tap()
  await feed.getByRole('button', { name: '推文' }).tap()
  // This button tells the two lists apart: if it turns up after `letGo`, the late answer has
  // replaced the articles.
  const order = feed.getByRole('button', { name: '提交订货单' })
  await expect(order).toHaveCount(0)
  letGo()
  await page.waitForTimeout(300)
  await expect(order).toHaveCount(0)
  await expect(feed.getByRole('article').first()).toBeVisible()
})

test('a favourite from a merchant’s shop, though that was left at once, stands among the favourites until it is none', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  await feed.getByRole('button', { name: '南湖鞋包批发的店铺' }).first().tap()
  const shop = screenOf(page, 'tab-kanxinkuan__showsj')
  await expect(shop.getByText('商家公告：鞋包源头货')).toBeVisible()
  const card = shop
    .getByRole('article')
    .filter({ has: page.getByRole('button', { name: '收藏', pressed: false }) })
    .first()
  // The filter above no longer matches the card once its button is pressed, so the id is kept and
  // the button is looked up without its state.
  const id = (await card.getAttribute('id'))!
  const favourite = shop.locator(`#${id}`).getByRole('button', { name: '收藏' })
  const lost = page.waitForEvent('requestfailed', (request) => commandOf(request) === 'doLikeIt')
  // Only the first request loses its answer, and the next ones pass.
  await onCommand(page, 'doLikeIt', loseAnswer, 1)
  await favourite.tap()
  await lost
  // After a lost answer a tap may at first change nothing visible. One second per try lets the
  // loop tap again instead of waiting out the full timeout.
  await expect(async () => {
    await favourite.tap()
    await expect(favourite).toHaveAttribute('aria-pressed', 'true', { timeout: 1000 })
  }).toPass()
  await page.goBack()
  await expect(shop).toHaveCount(0)
  // The feed was loaded before the tap in the shop, so the mark has to reach its copy of the card
  // as well.
  await expect(feed.locator(`#${id}`).getByRole('button', { name: '收藏', pressed: true })).toBeVisible()

  const favourites = await openPage(page, 'tab-kanxinkuan', 'showWodeShouCang', {})
  await expect(favourites.getByRole('heading', { name: '我的收藏' })).toBeVisible()
  await favourites.locator(`#${id}`).getByRole('button', { name: '收藏' }).tap()
  await expect(page.getByText('已取消收藏')).toBeVisible()
  await expect(favourites.locator(`#${id}`)).toHaveCount(0)
  await expect(favourites.getByRole('article').first()).toBeVisible()

  // Only whoever looks at the beginning sees it at once.
  await favourites.locator('.paged-scroller').evaluate((list) => list.scrollTo(0, 0))
  // The server has already recorded the favourite when `fetch` returns, but the page hears of it
  // only after the shop has been closed. The favourites must still take the card in.
  await onCommand(page, 'doLikeIt', async (route) => {
    const response = await route.fetch()
    await expect(shop).toHaveCount(0)
    await route.fulfill({ response })
  })
  await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '2' }, 'tab-kanxinkuan__showsj')
  await shop.locator(`#${id}`).getByRole('button', { name: '收藏', pressed: false }).tap()
  await page.goBack()
  await expect(favourites.locator(`#${id}`)).toBeVisible()
})

test('whoever reads on far down among their favourites keeps their place after new ones, and finds them above', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  // Before more of them than one page holds stand those that the user really has.
  await onCommand(page, LIST, async (route, fields) => {
    if (fields.get('dw1') !== 'shoucang') return route.fallback()
    // The real favourites are fetched for page 0 alone; on later pages they would stand there
    // twice.
    const real = fields.get('page') === '0' ? recordsOf(await (await route.fetch()).json(), 'sp') : []
    const many = await ask(page, 'at_get_20161129', { ...Object.fromEntries(fields), dw1: 'wode', viewUserId: '1' })
    const all = [...real, ...recordsOf(many, 'sp')]
    // Both sources number their records from sp0, so they are numbered anew. With 2 real and 20
    // borrowed ones the keys run from sp0 to sp21 and `c` is 22.
    const records = Object.fromEntries(all.map((record, index) => [`sp${index}`, record]))
    return route.fulfill({ json: { code: '017', c: all.length, ...records } })
  })
  const favourites = await openPage(page, 'tab-kanxinkuan', 'showWodeShouCang', {})
  await favourites.getByRole('article').first().waitFor()
  const scroller = favourites.locator('.paged-scroller')
  await scroller.evaluate((list) => list.scrollTo(0, 3000))
  const place = () => scroller.evaluate((list) => list.scrollTop)
  await expect.poll(place).toBeGreaterThan(2000)
  await page.waitForTimeout(300)
  // The card is held by its id and its height on the screen noted, because new cards above would
  // change what `nth(1)` means.
  const read = favourites.locator(`#${await favourites.getByRole('article').nth(1).getAttribute('id')}`)
  const { y } = (await read.boundingBox())!

  const shop = await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '2' }, 'shop')
  const card = shop.getByRole('article').filter({ has: page.getByRole('button', { name: '收藏', pressed: false }) })
  const id = await card.first().getAttribute('id')
  // Another phone adds some, too.
  for (const beiLikeSpid of [11, 12, 13]) await ask(page, 'at_new', { dt: 'doLikeIt', beiLikeSpid, dw: 'addLikeIt' })
  await shop.locator(`#${id}`).getByRole('button', { name: '收藏' }).tap()
  await expect(page.getByText('收藏', { exact: true }).last()).toBeVisible()
  await page.goBack()
  await expect(shop).toHaveCount(0)
  await page.waitForTimeout(500)
  // New favourites above must not move the card that is being read; less than three pixels of
  // difference is allowed.
  expect(Math.abs((await read.boundingBox())!.y - y)).toBeLessThan(3)
  await scroller.evaluate((list) => list.scrollTo(0, 0))
  // The favourite from the shop was added after the three from the other phone, so it stands at
  // the top.
  await expect(favourites.getByRole('article').first()).toHaveId(id!)
})

test('forwards that have all been deleted are passed over, whole pages of them', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await onCommand(page, LIST, (route, fields) => {
    const number = Number(fields.get('page'))
    if (fields.get('dw1') !== 'zhuanfa') return route.fallback()
    // Both pages claim 20 records. Page 0 has none, since spreading the number 0 adds nothing, and
    // page 1 has one with the id 0. The list must go on to the next page although it has no card
    // to show.
    if (number < 2) return route.fulfill({ json: { code: '017', c: 20, ...(number && { sp7: { sp_id: 0 } }) } })
    // The real pages follow two places later: the page's request for 2 is sent to the server as 0,
    // and 3 as 1.
    fields.set('page', String(number - 2))
    return route.continue({ postData: fields.toString() })
  })
  const forwards = await openPage(page, 'tab-kanxinkuan', 'showWodeZhuanFa', { titleTabClick: 'zhuanfa' })
  await expect(forwards.getByRole('article')).toHaveCount(2)
  await expect(forwards.getByText('已经没有啦')).toBeVisible()
})

test('favourites that a guest has turned to are those of whoever signs in then', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const favourites = await openPage(page, 'tab-kanxinkuan', 'showWodeShouCang', {})
  await favourites.getByRole('article').first().waitFor()
  // Turns the user into a guest by changing the stored values, without the steps of a log-out. The
  // open list still shows the old cards until the next tap.
  await page.evaluate(() => Object.assign(localStorage, { userId: '', userToken: 'toReg' }))
  await favourites.getByRole('button', { name: '商品', exact: true }).tap()
  await expect(favourites.getByText('您还没有收藏的货源')).toBeVisible()
  await openPage(page, 'login', 'loadAuthThird', {}, 'login')
  await logIn(page, 'zhuanzhuan')
  await expect(favourites.getByRole('article').first()).toBeVisible()
})

test('an item that was forwarded twice loses one record, not both, though the answer got lost; a third time it stands there anew', async ({
  signIn,
}) => {
  const page = await signIn('nanhu')
  const userId = await page.evaluate(() => localStorage.userId)
  const feed = await openFeed(page)
  // Takes the server's id out of the card's id, so 'spLineX_12' gives '12'.
  const spId = (await feed.getByRole('article').first().getAttribute('id'))!.slice('spLineX_'.length)
  const forward = { dt: 'addZfLog', userId, spId, sp_user_id: '2', fromDevice: 'android', dtVer: '1.8.8' }
  await ask(page, 'at_get_sp_shuiyin', forward)
  await ask(page, 'at_get_sp_shuiyin', forward)

  const forwards = await openPage(page, 'tab-kanxinkuan', 'showWodeZhuanFa', { titleTabClick: 'zhuanfa' })
  // Both records belong to the same item and so share one id in the document. The position tells
  // them apart, and `nth(1)` is the older one.
  const cards = forwards.locator(`#spLineX_${spId}`)
  await expect(cards.first().getByText('转发自')).toBeVisible()
  const before = await cards.count()
  async function removeOlder() {
    await cards.nth(1).getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '删除转发记录' }).tap()
    await page.getByRole('button', { name: '确定删除这个转发记录?' }).tap()
  }
  await onCommand(page, 'removeFromZhuanFaList', loseAnswer)
  await removeOlder()
  await expect(page.getByText('网络连接故障')).toBeVisible()
  await page.unrouteAll()
  // The same record is removed a second time after the lost answer. This must count as done and
  // must not take the other record along, hence exactly one card fewer than before.
  await removeOlder()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(cards).toHaveCount(before - 1)

  // A refusal by the server shows the server's own words and leaves the number of cards unchanged.
  await onCommand(page, 'removeFromZhuanFaList', (route) => route.fulfill({ json: { code: '1', msg: '稍后再试' } }))
  await cards.first().getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '删除转发记录' }).tap()
  await page.getByRole('button', { name: '确定删除这个转发记录?' }).tap()
  await expect(page.getByText('稍后再试')).toBeVisible()
  await expect(cards).toHaveCount(before - 1)

  // The forward is recorded even though the sharing is then cancelled, so one new card brings the
  // number back to what it was at first.
  await cards.first().getByRole('button', { name: '转发' }).tap()
  await page.getByRole('button', { name: '转发朋友圈' }).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  const share = screenOf(page, 'tab-kanxinkuan_share')
  await share.getByRole('button', { name: '返回' }).tap()
  await expect(cards).toHaveCount(before)
})

test('a server that gives the same page for ever isn’t asked for ever', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  let asked = 0
  await onCommand(page, LIST, (route, fields) => {
    // Only pages after the first are counted, because page 0 is rightly asked for once.
    if (fields.get('page') !== '0') asked++
    fields.set('page', '0')
    return route.continue({ postData: fields.toString() })
  })
  const feed = await openFeed(page)
  const scroller = feed.locator('.paged-scroller')
  await scroller.evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await expect(feed.getByText('已经没有啦')).toBeVisible()
  // Two further pages that bring nothing new are enough for the list to declare its end.
  expect(asked).toBe(2)
})

test('a list that scrolls is not being pressed, though an iPhone says so to the innermost element alone', async ({
  signIn,
  page,
}) => {
  // The clock is installed before the app loads, so that its timers run on it and the long press
  // can be awaited without real time passing.
  await page.clock.install()
  const feed = await openFeed(await signIn('zhuanzhuan'))
  const text = feed.locator('.spJieShao').first()
  const question = page.getByText('复制文字内容到剪贴板？')
  await text.dispatchEvent('pointerdown')
  // Sent without bubbling, so a listener that waits for it to bubble up to an outer element would
  // miss it and keep the press going.
  await text.dispatchEvent('pointerleave', { bubbles: false })
  await page.clock.runFor(1000)
  await expect(question).toBeHidden()
  // The counter-check: with no leave event the question does appear after the same time, so its
  // absence above was due to the leave.
  await text.dispatchEvent('pointerdown')
  await page.clock.runFor(1000)
  await expect(question).toBeVisible()
})

test('the text from a long press, text and pictures from the sheet', async ({ signIn, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
  // At least two pictures are needed, so that the download is tested with more than one file.
  const card = feed
    .getByRole('article')
    .filter({ has: page.getByRole('button', { name: '图片 2' }) })
    .first()
  const text = card.locator('.spJieShao')
  const shown = await text.innerText()

  // Unlike a tap, the mouse goes to bare coordinates and scrolls nothing into view. The text must
  // be visible before its place is measured.
  await text.scrollIntoViewIfNeeded()
  const { x, y } = (await text.boundingBox())!
  await page.mouse.move(x + 20, y + 10)
  await page.mouse.down()
  await expect(page.getByText('复制文字内容到剪贴板？')).toBeVisible()
  await page.mouse.up()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('文字内容已复制到剪贴板')).toBeVisible()
  expect(await clipboard()).toBe(shown)

  // Wiped so that the text of the long press can't pass for the one that the sheet copies.
  await page.evaluate(() => navigator.clipboard.writeText(''))
  let saved = 0
  page.on('download', () => saved++)
  const pictures = await card.getByRole('button', { name: /^图片/ }).count()
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '复制并下载图文' }).tap()
  await expect(page.getByText(`图片 ${pictures} 已保存至相册`)).toBeVisible({ timeout: 20_000 })
  expect(saved).toBe(pictures)
  expect(await clipboard()).toBe(shown)

  // An article has no text, and some have no pictures.
  await feed.getByRole('button', { name: '推文' }).tap()
  await feed.locator('.card-title').first().waitFor()
  const copyArticle = async () => {
    await feed.getByRole('button', { name: '更多' }).first().tap()
    await page.getByRole('button', { name: '复制并下载图文' }).tap()
  }
  const nothing = { code: '0000', sp_pic_720_arr: '' }
  // Only the first request gets this answer without pictures. The second copy gets the server's
  // own answer and must begin with the pictures.
  await onCommand(page, 'get_sp_shuiyin_pic', (route) => route.fulfill({ json: nothing }), 1)
  await copyArticle()
  await expect(page.getByText('没有图片可以保存')).toBeVisible()
  await copyArticle()
  await expect(page.getByRole('status').getByText(/^(正在准备图片|图片 \d)/)).toBeVisible()
  // Copying an article has no text to put there, so the clipboard still holds the item's text from
  // before.
  expect(await clipboard()).toBe(shown)
})

test('a shop opens for those whom the merchant has admitted, and asks again after a failure', async ({
  signIn,
  context,
}) => {
  const page = await signIn('xinshou')
  const openShop = (userId = '2') => openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId })
  // This shop opens for the newcomer and is merely empty, whereas the default shop, that of user
  // 2, is refused and its screen closes again.
  await expect(await openShop('4')).toContainText('发布我的第一个商品')
  await page.goBack()
  await openShop()
  await expect(page.getByText('您尚未成为该商家的分销商')).toBeVisible()
  await expect(page.getByRole('heading', { name: '商家主页' })).toHaveCount(0)

  const asked: (string | null)[] = []
  const failed: (string | null)[] = []
  // The listeners come after the two visits above, so both arrays begin with the attempt made
  // offline.
  page.on('request', (request) => asked.push(commandOf(request)))
  page.on('requestfailed', (request) => failed.push(commandOf(request)))
  await context.setOffline(true)
  const shop = await openShop()
  await expect(page.getByText('网络连接故障').first()).toBeVisible()
  await shop.getByRole('button', { name: '商品', exact: true }).tap()
  // A request that is only on its way would still get its answer from a network that comes back.
  await expect.poll(() => failed.filter((dt) => dt === 'check_is_guanZhu').length).toBe(2)
  await context.setOffline(false)
  // Stands in for the server's admission. With this reply the items come, but the button for
  // private messages must be missing while the one for the merchant's details is there.
  await onCommand(page, 'check_is_guanZhu', (route) =>
    route.fulfill({ json: { code: '017', msg: '', isGuanzhu: 'no', is_daita_shenhe: 'no', is_daiwo_shenhe: '0' } }),
  )
  // While the check has no answer, no items may be asked for, not even by a tap on a tab.
  expect(asked).not.toContain(LIST)
  await pullDown(page)
  await expect(page.getByRole('article').first()).toBeVisible()
  await expect(page.getByRole('button', { name: '私信留言' })).toHaveCount(0)
  await expect(page.getByRole('button', { name: '商家信息' })).toBeVisible()
  await expect(shop.getByRole('heading', { name: '南湖鞋包批发' })).toBeVisible()
})

test('a merchant’s notice can be read whole, and their buttons stay on one line with larger letters', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const answer = await holdUp(page, 'getUserDetail_0217')
  const short = await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '2' }, 'short')
  // The test's own tap scrolls the list while the screen still moves.
  await expect(short).toHaveClass('screen')
  // Returns the distance from the top of the viewport, not the height of the button. It shows
  // whether the row of buttons has moved.
  const heightOf = async () => (await short.getByRole('button', { name: '客服微信' }).boundingBox())!.y
  const before = await heightOf()
  // Whoever asks for a number before the merchant's record has come gets it then. What the tap has asked may fail after that.
  const { open: lose, opened: isLost } = gate()
  // The first request for the record is already held up, so this newer handler meets only the one
  // sent by the tap and fails it when `lose` is called.
  await onCommand(page, 'getUserDetail_0217', (route) => isLost.then(() => route.abort()), 1)
  await short.getByRole('button', { name: '客服微信' }).tap()
  answer()
  await expect(page.getByText('客服微信：nanhu')).toBeVisible()
  // The wait stands before `lose()` in the array, so the failure can't slip past it. The number
  // has been shown by then, and the late failure must not bring an error message.
  await Promise.all([page.waitForEvent('requestfailed'), lose()])
  await page.waitForTimeout(100)
  await expect(page.getByText('网络连接故障')).toBeHidden()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(short.getByText('商家公告：')).toBeVisible()
  // The notice has come in the meantime, and it must not have pushed the buttons down.
  expect(await heightOf()).toBe(before)

  await onCommand(page, 'getUserDetail_0217', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, user_qianming: '公告'.repeat(30) } })
  })
  const shop = await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '2' })
  const notice = shop.getByText(`商家公告：${'公告'.repeat(30)}`)
  await expect(notice).toBeVisible()
  // Equal heights mean that none of the 60 characters of the notice is cut off.
  expect(await notice.evaluate((text) => text.scrollHeight - text.clientHeight)).toBe(0)

  await page.setViewportSize({ width: 320, height: 640 })
  await page.addStyleTag({ content: '.button.soft { font-size: 18px }' })
  // For each button this takes its top, its height and by how much its label is wider than itself.
  const places = await shop.locator('.merchant-buttons button').evaluateAll((buttons) =>
    buttons.map((button) => {
      const { top, height } = button.getBoundingClientRect()
      return [top, height, button.scrollWidth - button.clientWidth]
    }),
  )
  // The three buttons must share one top, be 44 pixels high and have labels that fit. A wrapped
  // row would give different tops.
  expect(places).toEqual(Array(3).fill([places[0]![0], 44, 0]))
})

test('a pull-down brings what is new; without a network the cards stay', async ({ signIn, context }) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  const first = feed.getByRole('article').first()
  await context.setOffline(true)
  await pullDown(page)
  await expect(page.getByText('网络好像连不上了,重新试一下...')).toBeVisible()
  await expect(first).toBeVisible()
  // A tab without its items is not the one that is shown.
  const failure = page.waitForEvent('requestfailed', (request) => commandOf(request) === LIST)
  await feed.getByRole('button', { name: '商品', exact: true }).tap()
  await failure
  await expect(feed.locator('nav [aria-current=true]')).toHaveText('全部')
  await context.setOffline(false)
  await onCommand(page, LIST, async (route) => {
    const reply = await (await route.fetch()).json()
    // Only the first card gets a new text, so finding it in the list proves that the cards were
    // really replaced.
    await route.fulfill({ json: { ...reply, sp0: { ...reply.sp0, sp_desc: '刚刚上新' } } })
  })
  await pullDown(page)
  await expect(first).toContainText('刚刚上新')
})

test('an item stays while the server refuses everything, and goes though the answer to its deletion got lost', async ({
  signIn,
}) => {
  const page = await signIn('nanhu')
  const cards = screenOf(page, 'tab-dianpu').getByRole('article')
  await cards.nth(1).waitFor()
  // The ids are taken as plain strings at the start, since positions in the list shift once a card
  // has gone.
  const [id, other] = (await cards.evaluateAll((found) => found.map((card) => card.id))) as [string, string]
  const remove = async () => {
    await page.locator(`#${id}`).getByRole('button', { name: '删除' }).tap()
    await page.getByRole('button', { name: /^确定删除/ }).tap()
  }
  // Every command gets the same refusal, so the page can't take a failed look at the item for
  // proof that it has gone.
  await page.route('**/ruv/*.php', (route) => route.fulfill({ json: { code: '0001', msg: '服务器出错了' } }))
  await remove()
  await expect(page.getByText('操作没有成功, 再试一下吧')).toBeVisible()
  await expect(page.locator(`#${id}`)).toHaveCount(1)
  await page.unrouteAll()

  await onCommand(page, 'doDelIt', loseAnswer)
  await remove()
  await expect(page.getByText('网络连接故障')).toBeVisible()
  // A lost answer doesn't say whether the item was deleted, so the card stays until that is known.
  await expect(page.locator(`#${id}`)).toHaveCount(1)
  await page.unrouteAll()
  // Of what is gone, some servers say only that there is no such thing.
  const unknown = { code: '998', msg: '没有找到这个商品' }
  // When the deletion is tried again, the reply that there is no such item must count as success,
  // and the card must go.
  await onCommand(page, 'getSpSingleLine_0321', (route) => route.fulfill({ json: unknown }), 1)
  await remove()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(page.locator(`#${id}`)).toHaveCount(0)

  // Another phone has deleted it.
  const spId = other.slice('spLineX_'.length)
  await ask(page, 'at_new', { dt: 'doDelIt', spId })
  // The page asks for the item again, learns that it has gone and takes the card out without an
  // error.
  await tellPage(page, 'tab-dianpu', 'refreshSpLine', { spId })
  await expect(page.locator(`#${other}`)).toHaveCount(0)
})

test('after an edit the whole card is new, and the others stay', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const feed = await openFeed(page)
  const [edited, other] = [feed.getByRole('article').first(), feed.getByRole('article').nth(1)]
  const before = await other.innerText()
  // Serves every later request for the item with an edited record. The handler registered below is
  // newer and takes the first request before it.
  await onCommand(page, 'getSpSingleLine_0321', async (route) => {
    const reply = await (await route.fetch()).json()
    // Each field tests something in the card: the markup must appear as plain text, a missing
    // number as 空, and only one picture may be left.
    const sp0 = {
      ...reply.sp0,
      sp_desc: '<b>换了</b>面料',
      sp_price: '88.50',
      sp_bianhao: null,
      spImgCount: 1,
      sp_detail_pic2: '',
    }
    // Slot 2 is emptied above and slots 3 to 9 here, so slot 1 alone keeps its picture.
    for (let slot = 3; slot <= 9; slot++) sp0[`sp_detail_pic${slot}`] = ''
    await route.fulfill({ json: { ...reply, sp0 } })
  })
  const spId = (await edited.getAttribute('id'))!.slice('spLineX_'.length)
  // What was asked after an earlier edit is answered last.
  const late = gate()
  await onCommand(
    page,
    'getSpSingleLine_0321',
    async (route) => {
      const response = await route.fetch()
      await late.opened
      await route.fulfill({ response })
    },
    1,
  )
  // The first refresh is held at the gate with the unedited record, and the second gets the edited
  // one at once. Opening the gate afterwards must not bring the old text back.
  for (let edit = 0; edit < 2; edit++) await tellPage(page, 'tab-kanxinkuan', 'refreshSpLine', { spId })
  await expect(edited).toContainText('<b>换了</b>面料')
  late.open()
  await page.waitForTimeout(300)
  await expect(edited).toContainText('商品编号：空￥88.50')
  const only = edited.getByRole('button', { name: /^图片/ })
  await expect(only).toHaveCount(1)
  // It is square, and seen whole.
  await expect(async () => {
    // Measured again until it fits, as the picture may still be loading. The precision of 0 allows
    // less than half a pixel between height and width.
    const { width, height } = (await only.locator('img').boundingBox())!
    expect(height).toBeCloseTo(width, 0)
  }).toPass()
  expect(await other.innerText()).toBe(before)
})
