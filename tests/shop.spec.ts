/*
 * Goes through a merchant's own shop: finding, refreshing, deleting, publishing and editing items,
 * and what the feed shows of it afterwards. `onCommand` steps in for single requests, named by
 * their command, to abort or answer them; the others go on to the server, whose data really
 * changes. Where a card has to be found again it is known by its id, since positions shift when
 * the list does. Two tests count requests or failures, so the order of their taps and waits is
 * part of what they check.
 */
import type { Page } from '@playwright/test'
import { ask, expect, fieldsOf, onCommand, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { choosePictures } from './photos'
import { fingersOn } from './touch'

const cards = (page: Page) => page.getByRole('article')

test('the merchant sees their own items by kind, and finds one by its number', async ({ signIn }) => {
  const page = await signIn('yipin')
  await expect(page.getByRole('heading', { name: '衣品工厂店' })).toBeVisible()
  // The text reads like 商品编号：12, and the part after the full-width colon is the number.
  const number = (await cards(page).getByText('商品编号：').first().textContent())!.split('：')[1]!

  await page.getByRole('button', { name: '动态' }).tap()
  await expect(cards(page).getByText('商品编号：')).toHaveCount(0)
  await expect(cards(page).first()).toBeVisible()

  // Among the posts, an item's number finds nothing. Switching back to the items clears the
  // search, hence the second `fill`.
  await page.getByPlaceholder('输入商品编号、描述').fill(number)
  await page.getByRole('button', { name: '搜索' }).last().tap()
  await expect(page.getByText('没有找到相关的商品或动态')).toBeVisible()
  await page.getByRole('button', { name: '商品', exact: true }).tap()
  await expect(page.getByText('您刚才的搜索关键词已复原重置')).toBeVisible()
  await page.getByPlaceholder('输入商品编号、描述').fill(number)
  await page.keyboard.press('Enter')
  await expect(cards(page)).toHaveCount(1)

  // The search ends with it, too, but it is this that they want to read.
  const editor = await openPage(page, 'fabu_tuiwen', 'newSp', { dw: 'tw' })
  await editor.getByLabel('标题').fill('今天到货')
  await editor.getByRole('button', { name: '完成' }).tap()
  await expect(cards(page).getByText('今天到货')).toBeVisible()
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('an own item can be refreshed, and deleted for good', async ({ signIn }) => {
  const page = await signIn('yipin')
  // Kept as an id, because `first()` would mean another card once this one is deleted.
  const id = (await cards(page).first().getAttribute('id'))!
  const card = page.locator(`#${id}`)
  const sheet = page.getByRole('dialog')
  const refresh = async () => {
    await card.getByRole('button', { name: '更多' }).tap()
    await expect(sheet.getByRole('button')).toHaveText(['刷新置顶', '复制并下载图文', '编辑图文', '取消'])
    await sheet.getByRole('button', { name: '刷新置顶' }).tap()
  }
  await refresh()
  // The three rounds end in different notices, so none can be mistaken for the one before, which
  // may still be fading.
  await expect(page.getByText('已刷新，排在最前面了')).toBeVisible()
  // A server may do it without a word.
  await onCommand(page, 'shuaxin_zhiding_sp', (route) => route.fulfill({ json: { code: '0000' } }))
  await refresh()
  await expect(page.getByText('已刷新置顶')).toBeVisible()
  await onCommand(page, 'shuaxin_zhiding_sp', (route) => route.fulfill({ json: { code: '9991', msg: '请重新登录' } }))
  await refresh()
  await expect(page.getByText('请重新登录')).toBeVisible()

  await card.getByRole('button', { name: '删除' }).tap()
  await sheet.getByRole('button', { name: '取消删除' }).tap()
  await expect(card).toBeVisible()
  await card.getByRole('button', { name: '删除' }).tap()
  await sheet.getByRole('button', { name: /^确定删除/ }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(card).toHaveCount(0)
  // After a reload the list is fetched anew, so the item must be gone from the server, too.
  await page.reload()
  await expect(cards(page).first()).toBeVisible()
  await expect(card).toHaveCount(0)
})

test('an own item that was forwarded stands in the shop once, also after another one has gone', async ({ signIn }) => {
  const page = await signIn('yipin')
  const shop = screenOf(page, 'tab-dianpu')
  // `evaluateAll` takes what is there without waiting, so two cards have to be there first.
  await cards(page).nth(1).waitFor()
  const [first, second] = (await cards(page).evaluateAll((found) => found.map(({ id }) => id))) as [string, string]
  const userId = await page.evaluate(() => localStorage.userId)
  // A card's id is a prefix and the item's number: `spLineX_12` gives 12.
  await ask(page, 'at_get_sp_shuiyin', { dt: 'addZfLog', userId, spId: first.slice('spLineX_'.length) })
  await shop.locator(`#${second}`).getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: /^确定删除/ }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()

  const seen = new Set<string>()
  const scroller = shop.locator('.paged-scroller')
  // Goes down the list 500 pixels at a time and looks at the cards then in the document. No id may
  // stand there twice at once, and when more than four have gone by, the forwarded item must not
  // turn up again further down.
  for (let isAtEnd = false; !isAtEnd;) {
    const shown = await scroller.evaluate((list) => {
      const ids = [...list.querySelectorAll('article')].map(({ id }) => id)
      const before = list.scrollTop
      list.scrollBy(0, 500)
      // Both are needed: the list can also stand still while more of it is loading, and then the
      // closing text isn't there yet.
      return { ids, isAtEnd: list.scrollTop === before && list.textContent!.endsWith('已经没有啦') }
    })
    expect(shown.ids).toEqual([...new Set(shown.ids)])
    if (seen.size > 4) expect(shown.ids).not.toContain(first)
    shown.ids.forEach((id) => seen.add(id))
    isAtEnd = shown.isAtEnd
    await page.waitForTimeout(30)
  }
})

test('an item is in the shop at a later visit, though the list has failed since it was published', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const editor = await openPage(page, 'fabu_shangpin', 'newSp', { dw: 'wa' })
  await editor.getByLabel('描述').fill('今天到货')
  await choosePictures(page, 1, '添加图片')
  let failures = 0
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', (route, fields) => {
    // The first two matching requests fail and take `failures` from 0 to 2; after that `fallback`
    // lets them through. `Number(fails)` adds 0 for a request that passes.
    const fails = fields.get('dwm') === 'memo' && failures < 2
    failures += Number(fails)
    return fails ? route.abort() : route.fallback()
  })
  await editor.getByRole('button', { name: '完成' }).tap()
  await expect.poll(() => failures).toBe(1)
  // Time for a notice about the failed list to push the good news aside, which it must not do.
  await page.waitForTimeout(300)
  await expect(page.getByText('发布成功')).toBeVisible()
  const lookElsewhere = async () => {
    await page.locator('#defaultTab').tap()
    await page.locator('#tabDianpu').tap()
  }
  await lookElsewhere()
  await expect.poll(() => failures).toBe(2)
  await expect(page.getByText('网络好像连不上了')).toBeVisible()
  const item = screenOf(page, 'tab-dianpu').getByText('今天到货')
  await expect(item).toHaveCount(0)
  // The third request gets through, so another visit to the shop is enough.
  await lookElsewhere()
  await expect(item).toBeVisible()
})

test('a new merchant is told that nothing is published, and invites followers', async ({ signIn }) => {
  const page = await signIn('xinshou')
  await expect(page.getByText('您尚未发布内容')).toBeVisible()
  const invite = page.getByRole('button', { name: '邀请关注' })
  await page.context().setOffline(true)
  await invite.tap()
  await expect(page.getByText('网络连接故障, 重新试一下')).toBeVisible()
  await page.context().setOffline(false)
  // The failed tap must have left the button usable.
  await invite.tap()
  await expect(page.getByRole('heading', { name: '邀请分销商关注' })).toBeVisible()
  await page.goBack()
  await expect(invite).toBeVisible()
  await page.goBack()
  await expect(page.getByText('再按一次退出应用')).toBeVisible()
})

test('the editors find the categories of whoever is signed in', async ({ signIn, page }) => {
  const stored = () => page.evaluate(() => [localStorage.sp_user_leibieDB_all, localStorage.sp_user_leibieCN_all])
  // Ids come as a number or as text, here 7 before 3. They are stored as 3|7, with the names in
  // the same order, so that each name still belongs to its id.
  const wdlb0 = { fenlei_id: 7, fenlei_name: '女装' }
  const wdlb1 = { fenlei_id: '3', fenlei_name: '男装' }
  await onCommand(page, 'getUserLeiBie', (route) => route.fulfill({ json: { code: '918', c: '2', wdlb0, wdlb1 } }))
  await signIn('yipin')
  await expect.poll(stored).toEqual(['3|7', '男装,女装'])

  await onCommand(page, 'getUserLeiBie', (route) => route.abort())
  await page.reload()
  await expect(cards(page).first()).toBeVisible()
  // The lists from the earlier start are emptied, not kept, when new ones can't be fetched.
  expect(await stored()).toEqual(['', ''])
})

test('a pull-down brings what the start did not get, the banner too', async ({ signIn, page }) => {
  await onCommand(page, 'getUserDetail_0217', (route) => route.abort())
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', (route) => route.abort())
  await signIn('yipin')
  // A second notice may come while the first one fades.
  await expect(page.getByText('网络好像连不上了,重新试一下...').last()).toBeVisible()
  // The routes have to go before the pull, or it would fail as the start did.
  await page.unrouteAll()
  await (
    await fingersOn(page)
  ).drag([
    [200, 120],
    [200, 420],
  ])
  await expect(page.getByRole('heading', { name: '衣品工厂店' })).toBeVisible()
  await expect(cards(page).first()).toBeVisible()
})

test('what becomes of own items in the shop shows in the feed, which asks once when it is seen again', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const shop = screenOf(page, 'tab-dianpu')
  const feed = screenOf(page, 'tab-kanxinkuan')
  // Whoever follows nobody finds their own items there.
  await ask(page, 'at_new', { dt: 'doGuanZhu', beiGzUserId: 3, dw: 'delGuanzhu' })
  // The feed has to be loaded before the changes; otherwise its first list would simply contain
  // them.
  await page.locator('#defaultTab').tap()
  await expect(feed.getByRole('article').nth(1)).toBeVisible()
  await page.locator('#tabDianpu').tap()
  const [edited, removed] = (await cards(page).evaluateAll((found) => found.map(({ id }) => `#${id}`))) as [
    string,
    string,
  ]
  const asked: (string | null)[] = []
  page.on('request', (request) => asked.push(fieldsOf(request).get('dt')))

  // What only the server tells of the card doesn't come at once.
  await onCommand(page, 'getSpSingleLine_0321', (route) => route.abort(), 1)
  for (const text of ['只剩三件', '只剩两件']) {
    await shop.locator(edited).getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '编辑图文' }).tap()
    await page.getByLabel('描述', { exact: true }).fill(text)
    await page.getByLabel('商品备注').fill(text)
    await page.getByRole('button', { name: '保存' }).tap()
    await expect(shop.locator(edited)).toContainText(`备注：${text}`)
  }
  await shop.locator(removed).getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: /^确定删除/ }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()

  // What was asked during the editing doesn't count, just what the feed asks on being seen again.
  asked.length = 0
  await page.locator('#defaultTab').tap()
  await expect(feed.locator(edited)).toContainText('只剩两件')
  await expect(feed.locator(removed)).toHaveCount(0)
  // Two edits of one item lead to a single request for it, and the deleted item needs none. The
  // pattern also matches the list command `getXinKuanFromAuser_ALL_GUANZHU`, so fetching the whole
  // feed again would show up here.
  expect(asked.filter((dt) => /^get(Sp|Xin)/.test(dt ?? ''))).toEqual(['getSpSingleLine_0321'])
})
