/*
 * Plays through a merchant's contacts: finding and following somebody, letting followers in,
 * removing them, and searching and scrolling long lists. Some tests have two people signed in at
 * once, each in a page of their own, and what one does shows up at the other's when they open the
 * contacts again. Requests are answered by the server or by handlers that lose, delay or refuse,
 * while `ask` changes things at the server without the page's doing, as another phone would. Steps
 * build on what earlier ones have left at the server, so their order matters. The last two tests
 * apply the same means to a setting and to opening a chat.
 */
import type { Locator, Page, Route } from '@playwright/test'
import { ask, expect, holdUp, loseAnswer, onCommand, PHONES, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { fingersOn, tapAgain } from './touch'

/**
 * Also serves to come back to the contacts later on. The locator it gives is looked up anew at
 * each use, so it stays valid when the rows change.
 */
async function openContacts(page: Page) {
  await page.getByRole('button', { name: '通讯录' }).tap()
  return screenOf(page, 'tab-tongxunlu03')
}

/** Taps the button of somebody's row, and is sure. */
async function act(list: Locator, name: string, button: string, question: string) {
  // Matches part of the row's text. A shop can be supplier and follower at once, so where a name
  // stands twice, `list` has to be the section that is meant.
  const row = list.locator('.person').filter({ hasText: name })
  await row.getByRole('button', { name: button }).tap()
  const dialog = list.page().getByRole('alertdialog')
  // Checked before confirming, so that a wrong question isn't answered with yes.
  await expect(dialog).toContainText(question)
  await dialog.getByRole('button', { name: '确定' }).tap()
}

/** The QR card of whoever is signed in there, as others keep it in their gallery. */
async function qrCardOf(page: Page) {
  // The address of the card takes the user's token, which is in the page's storage only after
  // signing in. The picture stays in memory and is given to the file chooser from there.
  const token = await page.evaluate(() => localStorage.getItem('userToken'))
  const card = await page.request.get(`/ruv/at_qrcode.php?dt=userQrCode_dd&dw=returnImgUrl&user_token=${token}&t=1`)
  return { name: 'card.png', mimeType: 'image/png', buffer: await card.body() }
}

test('a merchant is found by number and by QR card; they let the follower in, and remove them', async ({
  signIn,
  browser,
}) => {
  const follower = await signIn('nanhu')
  const suppliers = (await openContacts(follower)).locator('section', { hasText: '我的供应商' })
  await follower.getByRole('button', { name: '找商家' }).tap()
  const finder = screenOf(follower, 'search_shangjiaX')
  const search = async (number: string) => {
    await finder.getByRole('searchbox').fill(number)
    await finder.getByRole('button', { name: '查找' }).tap()
  }
  await search(PHONES.nanhu)
  await expect(follower.getByText('您输入的手机号码是自己的,请输入其它号码')).toBeVisible()
  await follower.getByRole('button', { name: '确定' }).tap()
  // No answer comes for the number that was mistyped.
  await onCommand(follower, 'searchUser_1208', () => {}, 1)
  await search('13800000000')
  // The search before this one is never answered. It must not stand in the way of the next.
  await search(PHONES.yipin)
  await expect(follower.getByText('找到用户:衣品工厂店')).toBeVisible()
  await follower.getByRole('button', { name: '加为关注' }).tap()
  await expect(follower.getByText('已申请关注，请等待对方审核')).toBeVisible()
  await expect(finder).toHaveCount(0)
  // Whoever has not agreed yet is no supplier.
  await expect(suppliers.locator('.person')).toHaveText([/转转小店/])

  // browser.newPage() brings a context with its own storage, so the follower stays signed in next
  // to the merchant.
  const merchant = await signIn('yipin', await browser.newPage())
  const contacts = await openContacts(merchant)
  const badge = merchant.locator('#has_daishenhe_mark')
  await expect(badge).toBeVisible()
  await act(contacts, '新手小店', '忽略', '确定忽略么?')
  await expect(merchant.getByText('已忽略该用户的请求')).toBeVisible()
  await act(contacts, '南湖', '通过', '确定通过审核么?')
  await expect(merchant.getByText('已通过该用户的请求')).toBeVisible()
  // Two people were waiting. One has been ignored and the other let in, and the mark goes with the
  // last of them.
  await expect(badge).toBeHidden()
  await expect(contacts).toContainText('暂无待审核分销商')
  await expect(contacts.getByRole('heading', { name: '我的分销商 2' })).toBeVisible()
  await openContacts(follower)
  await expect(suppliers).toContainText('衣品工厂店')

  await act(contacts, '南湖', '移除', '要移除粉丝?')
  // One follower is left, as the heading says. The same shop also stands among the suppliers,
  // hence two rows.
  await expect(contacts.locator('.person')).toHaveText([/转转小店/, /转转小店/])
  await expect(contacts.getByRole('heading', { name: '我的分销商 1' })).toBeVisible()

  await follower.getByRole('button', { name: '找商家' }).tap()
  await finder.getByRole('button', { name: '扫一扫加供应商' }).tap()
  // The waiting starts together with the tap. If it started afterwards, the chooser could have
  // opened unnoticed.
  const [chooser] = await Promise.all([
    follower.waitForEvent('filechooser'),
    follower.getByRole('button', { name: '从相册选择二维码' }).tap(),
  ])
  await chooser.setFiles(await qrCardOf(merchant))
  await expect(follower.getByText('已申请关注，请等待对方审核')).toBeVisible()
  await openContacts(merchant)
  // A scan is a new request to follow, so the follower who was removed waits for a decision again.
  await expect(contacts).toContainText('南湖')

  // The only one who waits is sent away on another phone.
  await ask(merchant, 'at_new', { dt: 'opYanZheng', fensiUserId: 2, dw: 'hu_lue' })
  // The page isn't told of that decision. A tap on the tab that is already open has to bring the
  // lists up to date.
  await tapAgain(merchant.getByRole('button', { name: '通讯录' }))
  await expect(contacts).toContainText('暂无待审核分销商')
  await expect(contacts).not.toContainText('南湖')
})

test('a search is the server’s; a refused removal keeps the row, a refresh the pages that were read', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const many = Array.from({ length: 45 }, (_, index) => ({ user_id: 100 + index, userNickName: `分销商${index}` }))
  // Stands in for the server with pages of twenty: page 0 has 分销商0 to 分销商19, page 2 the last five.
  // `c` counts the rows of this page, guan_zhu_sums everybody found.
  await onCommand(page, 'getWode_guanZhu___fensi_0127', (route, asked) => {
    const found = many.filter(({ userNickName }) => userNickName.includes(asked.get('str')!))
    const rows = found.slice(Number(asked.get('page')) * 20).slice(0, 20)
    const gz = Object.fromEntries(rows.map((row, index) => [`gz${index}`, row]))
    return route.fulfill({ json: { code: '017', c: rows.length, guan_zhu_sums: found.length, ...gz } })
  })
  const contacts = await openContacts(page)
  await expect(contacts.getByRole('heading', { name: '我的分销商 45' })).toBeVisible()
  const last = contacts.getByText('分销商44')
  // Reaching the bottom brings the next page, which moves the bottom further down. So the
  // scrolling is repeated, with a short wait each time, until the last row is there.
  await expect(async () => {
    await contacts.locator('.paged-scroller').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))
    await expect(last).toBeInViewport({ timeout: 300 })
  }).toPass()
  // Others apply meanwhile, who stand above all that.
  const applicants = Object.fromEntries(many.slice(0, 9).map((row, index) => [`gz${index}`, row]))
  await onCommand(page, 'getWode_fenSi', (route) => route.fulfill({ json: { code: '017', c: 9, ...applicants } }))
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  // Set up before the tap, so that a quick answer isn't missed.
  const haveCome = page.waitForResponse('**/at_new.php')
  await page.getByRole('button', { name: '通讯录' }).tap()
  await haveCome
  // The last row may be in view before the nine applicants are drawn above it. Without this pause
  // the check could pass too early.
  await page.waitForTimeout(300)
  await expect(last).toBeInViewport()

  // Two of the last page have left. Whoever pulls the list down sees that.
  many.splice(43)
  // The handler reads `many` at each request, so 43 followers are left, 分销商0 to 分销商42. The list
  // goes back to its top before the finger drags it down.
  await contacts.locator('.paged-scroller').evaluate((scroller) => scroller.scrollTo(0, 0))
  await (
    await fingersOn(page)
  ).drag([
    [200, 300],
    [200, 600],
  ])
  await expect(contacts.getByRole('heading', { name: '我的分销商 43' })).toBeVisible()
  await expect(async () => {
    await contacts.locator('.paged-scroller').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))
    await expect(contacts.getByText('分销商42')).toBeInViewport({ timeout: 300 })
  }).toPass()
  await expect(last).toHaveCount(0)

  await contacts.locator('.paged-scroller').evaluate((scroller) => scroller.scrollTo(0, 0))
  await contacts.getByRole('searchbox').fill('分销商7')
  await contacts.getByRole('button', { name: '搜索' }).tap()
  await expect(contacts).toContainText('在我的供应商中没有找到 “分销商7”')
  // The removal is refused by the server with a message of its own, which has to be shown as it
  // is.
  await page.route('**/at_update1.php', (route) => route.fulfill({ json: { code: '999', msg: '移除失败了' } }))
  await act(contacts, '分销商7', '移除', '要移除粉丝?')
  await expect(page.getByText('移除失败了')).toBeVisible()
  // The numbers end at 42, so 分销商7 is the only name with that text. After the refusal its row must
  // still be there.
  await expect(contacts.locator('.person')).toHaveCount(1)

  // Emptying the box has to bring the others back without a further tap on the search button.
  await contacts.getByRole('button', { name: '清空' }).tap()
  await expect(contacts).toContainText('分销商8')
})

test('the cross in the box that finds a merchant empties it, and asks for nobody', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const finder = await openPage(page, 'search_shangjia', 'refreshNow', {})
  await finder.getByRole('searchbox').fill('niemand')
  await finder.getByRole('button', { name: '查找' }).tap()
  const none = page.getByRole('alertdialog')
  await none.getByRole('button', { name: '确定' }).tap()
  await expect(none).toHaveCount(0)
  await tapAgain(finder.getByRole('button', { name: '清空' }))
  await expect(finder.getByRole('searchbox')).toHaveValue('')
  // If emptying the box led to a search, its message would come up in this time. That nothing
  // happens can't be waited for in another way.
  await page.waitForTimeout(500)
  await expect(none).toHaveCount(0)
})

test('without a network one retry brings everybody; of 300 suppliers on two pages those in sight are drawn, long names on two lines', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  // The last of the 300 has a long name, which is measured at the end.
  const nameOf = (index: number) => `供应商${index}${index === 299 ? '温州鞋包源头厂家' : ''}`
  /** The second page follows one on which nobody is meant. */
  const rowsOf = (asked: string | null) =>
    Array.from({ length: 150 }, (_, place) => {
      // Page 0 has the suppliers 0 to 149, and the later pages 150 to 299. On page 1 the same
      // people are marked with 0 and don't count, so they can be listed only from page 2.
      const index = asked === '0' ? place : place + 150
      const row = { user_id: 100 + index, userNickName: nameOf(index), gz_beiGzUserTongGuo: asked === '1' ? 0 : 1 }
      return [`gz${place}`, row]
    })
  await page.route('**/ruv/*.php', (route) => route.abort())
  const contacts = await openContacts(page)
  const retry = contacts.getByRole('button', { name: '没有加载出来' })
  // Several lists have failed, but there is one button for all of them.
  await expect(retry).toHaveCount(1)
  await page.unroute('**/ruv/*.php')
  await onCommand(page, 'getWode_guanZhu_0127', (route, asked) => {
    const rows = Object.fromEntries(rowsOf(asked.get('page')))
    // This server counts the user among them, too.
    const gz150 = { user_id: asked.get('userId'), userNickName: '衣品工厂店' }
    // 150 rows and the user make 151, and 300 suppliers and the user 301.
    return route.fulfill({ json: { code: '017', c: 151, guan_zhu_sums: 301, ...rows, gz150 } })
  })
  await retry.tap()
  // This name isn't among the rows made up above. It comes from another list, which the same retry
  // has loaded.
  await expect(contacts).toContainText('新手小店')
  await expect(contacts.getByRole('heading', { name: '我的供应商 301' })).toBeVisible()
  // One tap has to get past page 1, which has nobody to show, to the 150 suppliers of page 2.
  await contacts.getByRole('button', { name: '查看更多' }).tap()
  await expect(contacts.getByText('供应商150', { exact: true })).toBeVisible()
  await expect(contacts.getByRole('button', { name: '查看更多' })).toHaveCount(0)
  await contacts.locator('.paged-scroller').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))
  await expect(contacts.getByText('供应商299')).toBeInViewport()
  await expect(contacts.getByText('转转小店')).toBeInViewport()
  // More than 300 people are listed by now, but only rows near the visible part may be in the
  // document.
  expect(await contacts.locator('.person').count()).toBeLessThan(60)

  // On a narrow phone a long name stands on two lines, in a row as high as the others.
  await page.setViewportSize({ width: 360, height: 800 })
  const heights = await contacts.locator('.person').evaluateAll((rows) => rows.map((row) => row.clientHeight))
  expect(new Set(heights).size).toBe(1)
  // How far the text goes beyond its box, in width or height, whichever is more. Up to two pixels
  // are accepted, and more would mean that part of the name is cut off.
  const hidden = await contacts
    .getByText('供应商299')
    .evaluate((name) => Math.max(name.scrollWidth - name.clientWidth, name.scrollHeight - name.clientHeight))
  expect(hidden).toBeLessThan(3)
})

test('whoever is followed from the older contacts stands among their suppliers at once', async ({ signIn }) => {
  const page = await signIn('nanhu')
  const contacts = await openPage(page, 'tab-tongxunlu', 'show_gys', {}, 'tab-tongxunlu')
  await act(contacts, '转转小店', '取消', '要取消关注?')
  await expect(contacts).toContainText('您还没有关注的供应商')
  // It would hide them.
  await contacts.getByRole('searchbox').fill('转转')
  await contacts.getByRole('searchbox').press('Enter')
  await contacts.getByRole('button', { name: '关注新商家' }).tap()
  const finder = screenOf(page, 'search_shangjiaX')
  await finder.getByRole('searchbox').fill(PHONES.yipin)
  await finder.getByRole('button', { name: '查找' }).tap()
  await page.getByRole('button', { name: '加为关注' }).tap()
  // 衣品工厂店 doesn't contain the word that was searched for, so that search must no longer apply once
  // they are followed.
  await expect(contacts.getByRole('heading', { name: '我的供应商 1' })).toBeVisible()
  await act(contacts, '衣品工厂店', '取消', '要取消关注?')
  await expect(contacts).toContainText('您还没有关注的供应商')
})

test('a merchant who is followed no more is neither listed nor counted, a follower who was removed neither, though the answers got lost', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('zhuanzhuan')
  const contacts = await openContacts(page)
  const suppliers = contacts.locator('section', { hasText: '我的供应商' })
  await expect(suppliers.getByRole('heading', { name: '我的供应商 2' })).toBeVisible()
  await onCommand(page, 'doGuanZhu', loseAnswer)
  // The server ends the follow and its answer is lost. The list and the number in the heading have
  // to show it all the same.
  await act(suppliers, '南湖', '移除', '要取消关注?')
  await expect(suppliers.getByRole('heading', { name: '我的供应商 1' })).toBeVisible()
  await expect(suppliers.locator('.person')).toHaveText([/衣品工厂店/])

  const merchant = await signIn('yipin', await browser.newPage())
  // Lets the newcomer in before the contacts are opened, so that they stand there as a follower
  // who can be removed.
  await ask(merchant, 'at_new', { dt: 'opYanZheng', fensiUserId: 4, dw: 'tong_guo' })
  const followers = await openContacts(merchant)
  // Only the first answer is lost. The follower is gone at the server, but the page reports a
  // failure and keeps the row.
  await onCommand(merchant, 'delFensi', loseAnswer, 1)
  const remove = () => act(followers, '新手小店', '移除', '要移除粉丝?')
  await remove()
  await expect(merchant.getByText('网络连接故障')).toBeVisible()
  // Removes somebody who is no follower any more. That has to end as a success, since what the
  // user wants is the case.
  await remove()
  await expect(merchant.getByText('已移除')).toBeVisible()
  await expect(followers).not.toContainText('新手小店')
})

test('whoever has followed their first supplier reads no more that there is none', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const suppliers = (await openContacts(page)).locator('section', { hasText: '我的供应商' })
  const none = suppliers.getByText('暂无供应商')
  await expect(none).toBeVisible()
  await page.getByRole('button', { name: '找商家' }).tap()
  await screenOf(page, 'search_shangjiaX').getByRole('searchbox').fill('nanhu')
  await page.getByRole('button', { name: '查找' }).tap()
  // Holds back the list that is loaded after the follow. Until then the section has to say that it
  // is loading, not that there are no suppliers.
  const answer = await holdUp(page, 'getWode_guanZhu_0127')
  await page.getByRole('button', { name: '加为关注' }).tap()
  await expect(suppliers.getByRole('status', { name: '加载中' })).toBeVisible()
  await expect(none).toHaveCount(0)
  answer()
  await expect(suppliers).toContainText('南湖')
})

test('a follow, a scan and a decision that don’t get through say so; what another phone has decided is shown', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('yipin')
  const lost = page.getByText('网络连接故障, 重新试一下', { exact: true })
  /** The first request doesn't get through, or its answer doesn't. */
  async function loseOne(dt: string, act: () => Promise<void>, lose = (route: Route) => route.abort()) {
    // Applies to one request only, so the second act() gets through. By default the server never
    // sees the first request; with loseAnswer it carries it out, and the repetition meets a change
    // that is already made.
    await onCommand(page, dt, lose, 1)
    await act()
    await expect(lost).toBeVisible()
    await act()
    // What has come of it takes the message's place.
    await expect(lost).toBeHidden()
  }

  await page.getByRole('button', { name: '通讯录' }).tap()
  await page.getByRole('button', { name: '找商家' }).tap()
  const finder = screenOf(page, 'search_shangjiaX')
  const follow = async () => {
    await finder.getByRole('searchbox').fill('nanhu')
    await finder.getByRole('button', { name: '查找' }).tap()
    await page.getByRole('button', { name: '加为关注' }).tap()
  }
  await loseOne('doGuanZhu_20160529_from_saoyisao', follow, loseAnswer)
  await expect(page.getByText('已加为关注')).toBeVisible()
  await expect(finder).toHaveCount(0)

  // Takes back a follow without the page's doing, before a card is scanned that asks for one.
  await ask(page, 'at_new', { dt: 'doGuanZhu', beiGzUserId: 3, dw: 'delGuanzhu' })
  const other = await signIn('zhuanzhuan', await browser.newPage())
  const picture = await qrCardOf(other)
  const scanner = await openPage(page, 'barcode_scan', '', {})
  // A server may do it without a word.
  await onCommand(page, 'doGuanZhu', (route) => route.fulfill({ json: { code: '0000', msg: null } }))
  // The handler for the lost request is added last and therefore comes first. The repetition falls
  // to the one above, whose answer has no message, so the text shown is the page's own.
  await loseOne('doGuanZhu', async () => {
    // Each of the two attempts opens a chooser of its own, and the waiting has to begin before the
    // tap.
    const chooser = page.waitForEvent('filechooser')
    await scanner.getByRole('button', { name: '从相册选择二维码' }).tap()
    await (await chooser).setFiles(picture)
  })
  await expect(page.getByText('已提交关注')).toBeVisible()
  await expect(scanner).toHaveCount(0)

  const contacts = screenOf(page, 'tab-tongxunlu03')
  await page.route('**/ruv/*.php', (route) => route.fulfill({ json: { code: '0001', msg: '服务器出错了' } }))
  await act(contacts, '新手小店', '通过', '确定通过审核么?')
  await expect(page.getByText('操作没有成功, 再试一下吧')).toBeVisible()
  // The lists are refused now as well. Those who were waiting must stay on the screen, and the
  // mark with them.
  await page.getByRole('button', { name: '通讯录' }).tap()
  await expect(contacts.locator('.person').filter({ hasText: '新手小店' })).toBeVisible()
  await expect(page.locator('#has_daishenhe_mark')).toBeVisible()
  // Takes all handlers off the page, so that the steps below reach the server again.
  await page.unrouteAll()

  // The first approval never reaches the server, but another phone approves the same user
  // meanwhile. The repetition finds the decision made and has to report it as a success.
  await loseOne('opYanZheng', async () => {
    await act(contacts, '新手小店', '通过', '确定通过审核么?')
    await ask(page, 'at_new', { dt: 'opYanZheng', fensiUserId: 4, dw: 'tong_guo' })
  })
  await expect(page.getByText('已通过该用户的请求')).toBeVisible()
  await expect(contacts).toContainText('暂无待审核分销商')
  // The button 移除 belongs to followers, so the row has moved out of those who wait.
  await expect(contacts.locator('.person').filter({ hasText: '新手小店' })).toContainText('移除')
})

test('of two quick changes of a setting the last one is stored', async ({ signIn }) => {
  const page = await signIn('yipin')
  const open = () => openPage(page, 'wode_fenxiao_shezhi', 'refreshNow', {})
  const watermark = (await open()).getByRole('switch', { name: '转图添加编号水印' })
  await expect(watermark).toBeChecked()
  // Keeps the first change unanswered while the next two are made. The switch has to follow each
  // tap without waiting.
  const answer = await holdUp(page, 'update_global_users_setting')
  for (const state of [false, true, false]) {
    await watermark.tap()
    await expect(watermark).toBeChecked({ checked: state })
  }
  await page.goBack()
  await open()
  // Opened again while the answer is still out, the page has to show the last choice and not what
  // the server had before.
  await expect(watermark).not.toBeChecked()
  answer()
  const stored = () => ask(page, 'at_update1', { dt: 'global_users_setting' })
  // Asks the server itself until the last of the three changes has arrived there.
  await expect.poll(stored).toMatchObject({ addShuiYin: '0' })
})

test('a chat that comes late takes nobody out of the one that they have gone on to', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const answers: (() => void)[] = []
  await onCommand(page, 'addToIm_20160215', async (route) => {
    // Only the first request waits until the test lets it go. The list isn't empty after that, so
    // later ones pass at once.
    if (!answers.length) await new Promise<void>((resolve) => answers.push(resolve))
    await route.fallback()
  })
  const contacts = await openContacts(page)
  const write = (name: string) =>
    contacts.locator('.person').filter({ hasText: name }).first().getByRole('button', { name: '私信' }).tap()
  await write('南湖鞋包批发')
  // Makes sure that the first chat's request is the one being held before the second is tapped.
  await expect.poll(() => answers).toHaveLength(1)
  await write('衣品工厂店')
  const chat = page.getByRole('heading', { name: '与 衣品工厂店 对话' })
  await expect(chat).toBeVisible()
  answers[0]!()
  // Gives the late answer time to do harm. The second chat has been visible all along, so an
  // immediate check would prove nothing.
  await page.waitForTimeout(500)
  await expect(chat).toBeVisible()
})
