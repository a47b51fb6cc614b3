/*
 * Tests the older lists: feeds, shops, the market, texts, favourites and followed people. A screen
 * is opened by name with the command that fills it, further commands go to it through `tellPage`,
 * and single server answers are dropped, delayed or rewritten with `onCommand` and `holdUp`. Many
 * checks concern timing: what a list shows while an answer is out, after it was lost, or when the
 * user has moved on. Before each test pictures are replaced and a share sheet is provided, whose
 * posts gather in `window.shared` until `nextPost` takes them out.
 */
import type { Page } from '@playwright/test'
import { expect, fieldsOf, holdUp, logIn, loseAnswer, onCommand, standInForPictures, test } from './fixtures'
import { openPage, screenOf, tellPage } from './openPage'
import { provideShareSheet } from './shareSheet'
import { tapAgain } from './touch'

test.beforeEach(async ({ page }) => {
  await standInForPictures(page)
  await provideShareSheet(page)
})

/** What goes to another app next: the text, and the kinds of its pictures. */
async function nextPost(page: Page) {
  // Sharing ends some time after the tap, so this waits until something has arrived.
  await page.waitForFunction(() => window.shared.length > 0)
  return page.evaluate(() => {
    // Empties the list while reading it; otherwise the next call would return this post again
    // instead of waiting for a new one.
    const [{ text, files = [] }] = window.shared.splice(0) as [ShareData]
    // A post with two pictures comes out as its text followed by two types, such as `image/gif`
    // twice.
    return [text, ...files.map(({ type }) => type)]
  })
}

test('an edit from the older feed keeps the private note; a post takes text and pictures along', async ({ signIn }) => {
  const page = await signIn('yipin')
  const notes = screenOf(page, 'tab-dianpu').locator('.card-note')
  // Read before the edit, because the test's point is that this text is the same afterwards.
  const note = (await notes.first().textContent())!.trim()
  const feed = await openPage(page, 'tab-kanxinkuan-', 'refreshNowX_fromFaBu', { dw: 'zuixin', dw1: 'wode' })
  const card = feed.getByRole('article').first()

  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  await page.getByLabel('描述', { exact: true }).fill('只剩三件')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(card.locator('.spJieShao')).toHaveText('只剩三件')

  const pictures = await card.getByRole('button', { name: /^图片/ }).count()
  await card.getByRole('button', { name: '转发' }).tap()
  // The card's picture buttons give the expected number of files, so a picture lost on the way
  // would show.
  expect(await nextPost(page)).toEqual(['只剩三件', ...Array(pictures).fill('image/gif')])

  // Starts the page afresh, so that the text and the note have to come from what was stored and
  // not from the screen's state.
  await page.reload()
  await expect(screenOf(page, 'tab-dianpu').getByText('只剩三件')).toBeVisible()
  await expect(notes.first()).toHaveText(note)
})

test('an older shop shows a merchant’s goods to everybody, and says whether they are followed', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const shop = await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '2' })
  const kinds = shop.getByRole('navigation').getByRole('button')
  // The whole list is compared, so a further button, such as one meant for the owner, would fail
  // here.
  await expect(kinds).toHaveText(['全部商品', '商家动态'])
  // Names match by part unless `exact` is set, and 关注 is also part of 取消关注.
  await shop.getByRole('button', { name: '关注', exact: true }).tap()
  await expect(shop.getByRole('button', { name: '取消关注' })).toBeVisible()

  await shop.getByRole('button', { name: '图片 2' }).first().tap()
  // The viewer opens at the tapped picture: the counter has to begin with 2, as in `2 / 4`.
  await expect(page.getByText(/^2\s*\/\s*\d$/)).toBeVisible()
})

test('a merchant’s shop takes the place of the own one, and can be written to though a first answer was lost', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const shop = await openPage(page, 'tab-kanxinkuan-', 'refreshNowX_fromFaBu', { dw: 'zuixin', dw1: 'wode' })
  await expect(shop.getByRole('button', { name: '删除' }).first()).toBeVisible()
  // Fails every question about the follow, so the merchant's shop opens without knowing how things
  // stand.
  await onCommand(page, 'check_is_guanZhu', (route) => route.abort())
  await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '2' })
  await expect(page.getByText('网络连接故障')).toBeVisible()
  await shop.getByRole('button', { name: '更多' }).first().tap()
  await page.getByRole('button', { name: '给商家留言' }).tap()
  await expect(screenOf(page, 'dialog_send_msg')).toBeVisible()
  await page.goBack()

  // Lifts the abort, so that questions asked from here on are answered.
  await page.unrouteAll()
  await shop.getByRole('button', { name: '私信留言' }).tap()
  await expect(screenOf(page, 'tab-xiaoxi-im___')).toBeVisible()
})

test('the older shop of an applicant can be written to, and followed with one tap though nobody said how it is', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const shop = await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '4' })
  await expect(shop.getByRole('button', { name: '关注', exact: true })).toBeEnabled()
  await shop.getByRole('button', { name: '私信留言' }).tap()
  await expect(screenOf(page, 'tab-xiaoxi-im___')).toBeVisible()
  await page.goBack()

  // Fails the first question alone. The tap on 关注 below therefore works with a server that answers
  // again.
  await onCommand(page, 'check_is_guanZhu', (route) => route.abort(), 1)
  await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '2' })
  await expect(page.getByText('网络连接故障')).toBeVisible()
  await shop.getByRole('button', { name: '关注', exact: true }).tap()
  await expect(shop.getByRole('button', { name: '取消关注' })).toBeVisible()
})

test('a post published from the older shop’s menu leads its list, and the menu is gone', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const shop = await openPage(page, 'tab-dianpu-sj', 'refreshNowInit', {}, 'tab-dianpu-sj')
  // The count of products shows that the shop has loaded before the menu is called up over it.
  await expect(shop.getByText(/5\s*商品/)).toBeVisible()
  await tellPage(page, 'tab-dianpu-sj', 'fabu_wenan_btn__inparam', {})
  await expect(page.locator('.screen-mask')).not.toHaveClass(/dim/)
  await screenOf(page, 'index1_FaBuNeirong').getByRole('button', { name: '添加动态' }).tap()
  await page.getByLabel('描述').fill('今天到货')
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(shop.getByRole('article').first()).toContainText('今天到货')
  // The new post counts among the 动态, and the list shows it without being opened again.
  await expect(shop.getByText(/1\s*动态/)).toBeVisible()
  await expect(screenOf(page, 'index1_FaBuNeirong')).toHaveCount(0)
})

test('whoever comes back to an empty list of their own in the older shop finds their own again', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const shop = await openPage(page, 'tab-dianpu-sj', 'refreshNowInit', {})
  await shop.getByRole('button', { name: '动态' }).tap()
  // The merchant has products but no posts, so this filter leaves the own list empty, which is the
  // state to come back to.
  await expect(shop.getByText('发布我的第一个商品')).toBeVisible()
  await openPage(page, 'tab-guang', 'refreshNow', {}, 'over')
  // Set up before going back, since the return itself triggers the request.
  const asked = page.waitForRequest((request) => fieldsOf(request).get('dt') === 'getXinKuanFromAuser_ALL_GUANZHU')
  await page.goBack()
  // `wode` asks for the own items; without it the empty list could fill with other people's.
  expect(fieldsOf(await asked).get('dw1')).toBe('wode')
})

test('the market keeps its cards until the next ones come; a favourite there outlives a lost answer, a follow waits', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const market = await openPage(page, 'tab-guang', 'refreshNow', {})
  const favourite = market.getByRole('button', { name: /^收藏/ }).first()
  // Loses one answer. The next tap has to end with the favourite set, and must not take it back.
  await onCommand(page, 'doLikeItWenAn', loseAnswer, 1)
  await favourite.tap()
  await expect(page.getByText('网络连接故障')).toBeVisible()
  await tapAgain(favourite)
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')
  // Here the server refuses, so the button has to stay pressed, as nothing has changed.
  await onCommand(page, 'doLikeItWenAn', (route) => route.fulfill({ json: { code: '0001' } }), 1)
  await tapAgain(favourite)
  await expect(page.getByText('操作没有成功')).toBeVisible()
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')

  // The returned function releases the answer. Until it is called, the former cards have to stay
  // visible.
  const answer = await holdUp(page, 'getShangJiaXX')
  await market.getByRole('button', { name: '品牌馆' }).tap()
  await expect(favourite).toBeVisible()
  answer()
  const brand = market.getByRole('article').filter({ hasText: '衣品工厂店' })
  // Blanks the server's message, so the wording expected below has to come from the page itself.
  await onCommand(page, 'doGuanZhu', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, msg: '' } })
  })
  await brand.getByRole('button', { name: '已关注' }).tap()
  await expect(page.getByText('已取消关注')).toBeVisible()
  await brand.getByRole('button', { name: '关注', exact: true }).tap()
  await expect(page.getByText('关注已申请,请等待对方验证通过')).toBeVisible()
  // Following again yields a pending request. The merchant's own screen further down has to agree
  // with this card.
  await expect(brand.getByRole('button', { name: '待审核' })).toBeVisible()
  await brand.getByRole('button', { name: '衣品工厂店' }).tap()
  const merchant = screenOf(page, 'userDetail')
  await expect(merchant).toContainText('衣品工厂店')
  await expect(merchant.getByRole('button', { name: '待审核' })).toBeVisible()
  await merchant.getByRole('button', { name: '商家信息' }).tap()
  await expect(merchant.getByRole('heading', { name: '店铺介绍' })).toBeVisible()
})

test('what was asked for in an older list or menu doesn’t come over what was opened since', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const market = await openPage(page, 'tab-guang', 'refreshNow', {})
  const share = () => market.getByRole('button', { name: '分享' }).first().tap()
  async function publish() {
    const menu = await openPage(page, 'popmenux', '', {}, 'menu')
    await menu.getByRole('button', { name: '添加商品' }).tap()
  }
  const editor = page.getByRole('heading', { name: '添加商品' })
  // Pairs the command whose answer is held back with the action that sends it. Both actions would
  // bring something up late: a share or the product editor.
  for (const [dt, begin] of [
    ['getShangPin', share],
    ['checkIfCanAdd', publish],
  ] as const) {
    // The hold and the wait for the request both come before the action, or the request could pass
    // unseen.
    const answer = await holdUp(page, dt)
    const asked = page.waitForRequest((request) => fieldsOf(request).get('dt') === dt)
    await begin()
    // The question has to be out before the next screen opens; otherwise this wouldn't be a late
    // answer.
    await asked
    const since = await openPage(page, 'setting', '', {}, 'since')
    answer()
    // Things that must not appear can't be waited for, so the released answer gets half a second
    // to act.
    await page.waitForTimeout(500)
    expect(await page.evaluate(() => window.shared)).toEqual([])
    await expect(editor.or(page.locator('.wait'))).toHaveCount(0)
    await page.goBack()
    await expect(since).toHaveCount(0)
  }
  // The counterpart: with nothing opened in between, the same action does bring up the editor, so
  // its absence above means something.
  await publish()
  await expect(editor).toBeVisible()
})

test('the own followers are there before those whom one follows', async ({ signIn }) => {
  const page = await signIn('yipin')
  // An empty handler leaves the request hanging for good. The followers have to show although the
  // other list never arrives.
  await onCommand(page, 'getWode_guanZhu', () => {})
  const people = await openPage(page, 'wode_guanzhu', 'refreshNow', {})
  await expect(people.getByText('转转小店')).toBeVisible()
})

test('a text is found, liked and posted; the app’s picture stands in for its own, nothing for a price', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const texts = await openPage(page, 'tab-wenan', 'refreshNowX', { dw: 'zuixin' }, 'tab-wenan')
  const cards = texts.getByRole('article')
  await expect(cards).toHaveCount(3)
  await cards.nth(1).getByRole('button', { name: '转发' }).tap()
  expect(await nextPost(page)).toEqual(['降温那天发', ...Array(4).fill('image/gif')])

  await tellPage(page, 'tab-wenan', 'search', { str: '代发' })
  await expect(cards).toHaveCount(1)
  await cards.getByRole('button', { name: '赞' }).tap()
  await expect(cards.getByRole('button', { name: '赞' })).toHaveAttribute('aria-pressed', 'true')
  // It was taken back on another phone.
  await onCommand(page, 'doZanItWenAn', (route) => route.fulfill({ json: { code: '0001', msg: '' } }))
  // With the refusal above, this makes the item itself say that the like is gone, and the button
  // has to follow the item.
  await onCommand(page, 'getSpSingleLine_0321', async (route) => {
    const reply = await (await route.fetch()).json()
    Object.assign(reply.sp0, { isMyZanIt: false })
    await route.fulfill({ json: reply })
  })
  await tapAgain(cards.getByRole('button', { name: '赞' }))
  await expect(cards.getByRole('button', { name: '赞' })).toHaveAttribute('aria-pressed', 'false')
  // Takes away the first picture's address and the price, and stays in force for the second share
  // further down.
  await onCommand(page, 'getShangPin', async (route) => {
    const reply = await (await route.fetch()).json()
    Object.assign(reply.sp0, { sp_detail_pic1_720: '', sp_price: '' })
    await route.fulfill({ json: reply })
  })
  await cards.getByRole('button', { name: '转发' }).tap()
  // No card picture is left to send, so a single PNG goes out in its place.
  expect(await nextPost(page)).toEqual(['一件代发怎么介绍', 'image/png'])

  await tellPage(page, 'tab-wenan', 'refreshList', { dw: 'zuixin' })
  await texts.getByRole('button', { name: '所有' }).tap()
  await expect(cards.getByText('￥').first()).toBeVisible()
  await cards.first().getByRole('button', { name: '分享' }).tap()
  // The list shows prices, but the item fetched for sharing has an empty one, so the text must not
  // carry a currency sign without a number.
  expect((await nextPost(page))[0]).not.toContain('￥')
})

test('whoever signs in over a list that was opened for nobody finds their own there, their shop and whom they follow', async ({
  page,
}) => {
  await page.goto('/')
  await expect(page.locator('#account')).toBeVisible()
  const shop = await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '2' }, 'shop')
  // Asks for presence alone, as further screens are about to be laid over this one.
  await expect(shop.getByRole('article').first()).toBeAttached()
  const own = await openPage(page, 'tab-kanxinkuan-', 'showSj', { userId: '3' }, 'own')
  await expect(own.getByRole('button', { name: '私信留言' })).toBeAttached()
  const favourites = await openPage(page, 'tab-kanxinkuan-', 'showWodeShouCang', {})
  await expect(favourites.getByText('您还没有收藏的货源')).toBeAttached()
  // One sign-in has to bring all three stacked screens up to date; going back then uncovers them
  // one by one.
  await logIn(page, 'zhuanzhuan')
  await expect(favourites.getByRole('article').first()).toBeVisible()
  await page.goBack()
  // User 3 is whoever has just signed in, so this shop turns from one to write to into one to
  // edit.
  await expect(own.getByRole('button', { name: '编辑店铺资料' })).toBeVisible()
  await page.goBack()
  await expect(shop.getByRole('button', { name: '取消关注' })).toBeVisible()
})

test('a tap on who published an item, or when, shows the item in older tabs', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const detail = screenOf(page, 'spDetailPullDownX')
  const market = await openPage(page, 'tab-guang', 'refreshNow', {})
  const groups = await openPage(page, 'tab-guang', 'refreshGuang', { wx: 'pinHuoTuan' }, 'groups')
  const texts = await openPage(page, 'tab-wenan', 'refreshNowX', { dw: 'zuixin' }, 'texts')
  // Runs against the order of opening, because going back closes the topmost screen first.
  for (const screen of [texts, groups, market]) {
    for (const part of ['header img', 'time']) {
      // At its end: a short name doesn't reach so far.
      const { x, y, width } = (await screen.locator(part).first().boundingBox())!
      // Tapping by coordinates reaches the right end, where `locator.tap` would hit the middle:
      // with x 50 and width 200 it lands at 246.
      await page.touchscreen.tap(x + width - 4, y + 6)
      await expect(detail).toBeVisible()
      await page.goBack()
      await expect(detail).toHaveCount(0)
    }
    await page.goBack()
    await expect(screen).toHaveCount(0)
  }
})

test('what scripts ask of the older feed by name', async ({ signIn }) => {
  const page = await signIn('yipin')
  const own = { dw: 'zuixin', dw1: 'wode' } as const
  const feed = await openPage(page, 'tab-kanxinkuan-', 'refreshNowX_fromFaBu', own, 'tab-kanxinkuan-')
  const card = await feed.getByRole('article').first().getAttribute('id')
  // The item's number is what follows the prefix: `spLineX_12` gives `12`.
  const item = { sp_id: card!.replace('spLineX_', '') }
  // Each case is a command, its fields and a button that has to appear in answer.
  const cases = [
    ['openMore_bak', item, '删除图文'],
    ['shouye_div_click', { titleTabClick: 'chazhao' }, '扫一扫加供应商'],
    ['shouye_div_click', { titleTabClick: 'sao1sao' }, '从相册选择二维码'],
    ['openMore1233333333333333', item, '复制到我的店铺1'],
  ] as const
  for (const [dt, fields, offered] of cases) {
    await tellPage(page, 'tab-kanxinkuan-', dt, fields)
    await expect(page.getByRole('button', { name: offered })).toBeVisible()
    // The last menu stays open, because the steps after the loop use its button.
    if (dt !== 'openMore1233333333333333') await page.goBack()
  }
  await page.getByRole('button', { name: '复制到我的店铺1' }).tap()
  await page.getByRole('button', { name: '是的' }).tap()
  await expect(screenOf(page, 'fabu_shangpinD')).toBeVisible()
  await page.goBack()

  // Words of another kind only wait for the next load; an empty list goes on saying why it is empty.
  await tellPage(page, 'tab-kanxinkuan-', 'search', { str: '没有这个' })
  await expect(feed.getByText('没有找到相关的商品或动态')).toBeVisible()
  await tellPage(page, 'tab-kanxinkuan-', 'refreshNow2', {})
  await tellPage(page, 'tab-kanxinkuan-', 'refreshKanxinkuan123', { dw: 'wenan' })
  await page.waitForTimeout(300)
  await expect(feed.getByText('没有找到相关的商品或动态')).toBeVisible()
  // `zuixin` is the kind that the feed was opened with, and this time the items come back at once.
  await tellPage(page, 'tab-kanxinkuan-', 'refreshKanxinkuan123', { dw: 'zuixin' })
  await expect(feed.getByRole('article').first()).toBeVisible()
})

test('older lists follow what is done on the screens that they lead to', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const favourites = await openPage(page, 'tab_wode_shoucang_sp', 'refreshNow', {}, 'favourites')
  const items = favourites.locator('main').getByRole('button')
  await expect(items).toHaveCount(3)
  await items.first().tap()
  const favourite = screenOf(page, 'spDetailPullDownX').getByRole('button', { name: '收藏' })
  // Off and on again: the item ends as a favourite, so the list has to count three once more on
  // return.
  for (const pressed of ['false', 'true']) {
    await tapAgain(favourite)
    await expect(favourite).toHaveAttribute('aria-pressed', pressed)
  }
  await page.goBack()
  await expect(items).toHaveCount(3)

  const merchants = await openPage(page, 'tab_wode_shoucang_wa', 'xx', { whichList: 'guanZhuDiv' })
  await merchants.getByRole('button', { name: '衣品工厂店' }).tap()
  const profile = screenOf(page, 'userDetail')
  await profile.getByRole('button', { name: '已关注' }).tap()
  await expect(profile.getByRole('button', { name: '关注', exact: true })).toBeVisible()
  await page.goBack()
  // Two merchants were followed. The one dropped on the profile has to leave the list beneath it
  // without a manual reload.
  await expect(merchants.locator('.person')).toHaveText(['南湖鞋包批发'])
})

test('a tab of an older profile that doesn’t come shows nothing of the one before', async ({ signIn }) => {
  const page = await signIn('yipin')
  const profile = await openPage(page, 'userDetail', 'refreshNow', { userId: '3' })
  const pictures = profile.locator('button img')
  // Makes sure that there are pictures which could be left behind; without them the last check
  // would prove nothing.
  await expect(pictures).toHaveCount(5)
  await onCommand(page, 'getWode_fenSi', (route) => route.abort())
  await profile.getByRole('button', { name: '粉丝' }).tap()
  await expect(profile.getByText('没有加载出来')).toBeVisible()
  await expect(pictures).toHaveCount(0)
})
