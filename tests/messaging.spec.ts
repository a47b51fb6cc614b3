/*
 * Plays chats between signed-in accounts in a real browser and checks what their users see when
 * requests, answers or whole sessions get lost. Each test signs in, opens screens, and puts
 * handlers on the commands that the client sends, so that a request can be held, dropped, or
 * carried out by the server while its answer goes missing. A handler has to stand before the
 * action that triggers its request, and of several that match, Playwright runs the newest first,
 * with `fallback` passing on to the older ones. Many expected counts start from the three texts
 * that the chat with user 1 holds at the beginning.
 */
import type { Locator, Page, Response, Route } from '@playwright/test'
import { ask, countSent, expect, fieldsOf, gate, holdUp, loseAnswer, onCommand, readNotice, test } from './fixtures'
import { bringKeyboard, openKeyboard } from './keyboard'
import { openChat } from './openChat'
import { openPage, screenOf } from './openPage'
import { choosePictures } from './photos'
import { fingersOn, tapAgain, tapTwice } from './touch'

test('a conversation is swiped open and removed; a tap beside the button only covers it again', async ({
  signIn,
  page,
  browser,
}) => {
  // The clock has to be replaced before the client starts its timers. Later `runFor` then fires
  // the polls at once, and the test doesn't wait them out in real time.
  await page.clock.install()
  await signIn('zhuanzhuan')
  const list = await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {})
  const nanhu = page.getByRole('button', { name: '南湖鞋包批发' })
  const remove = list.locator('.van-swipe-cell', { has: nanhu }).getByText('删除')
  const fingers = await fingersOn(page)
  const swipe = async () => {
    // The row is measured anew for each swipe. The finger goes 170 pixels to the left, from x =
    // 320 to x = 150, at half the height of the row.
    const { y, height } = (await nanhu.boundingBox())!
    await fingers.drag([
      [320, y + height / 2],
      [150, y + height / 2],
    ])
    // With a ratio of 1, a row that has been opened only in part doesn't pass, so the taps that
    // follow can't hit a button that is still moving in.
    await expect(remove).toBeInViewport({ ratio: 1 })
  }

  await swipe()
  // This tap lands on another conversation while one row is open. It may close that row, but must
  // not open the conversation it hits, which is why no chat heading may exist afterwards.
  await list.getByRole('button', { name: '衣品工厂店' }).tap()
  await expect(remove).not.toBeInViewport()
  await expect(page.getByRole('heading', { name: /对话/ })).toHaveCount(0)

  await swipe()
  await remove.tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(remove).not.toBeInViewport()

  await swipe()
  await remove.tap()
  // The removal fails here, and the row stays open behind the notice: the next step taps the same
  // button without another swipe.
  await page.context().setOffline(true)
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('网络连接故障, 重新试一下..')).toBeVisible()
  await page.context().setOffline(false)

  // What has come since the list was loaded is seen first.
  const merchant = await signIn('nanhu', await browser.newPage())
  // Writes through the server directly, without a second chat screen. The recipient, user 3, is
  // the account whose list is open in `page`.
  const tell = (msg_content: string) =>
    ask(merchant, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 3, msg_type: 1, msg_content })
  // The question is already open when the message arrives. Confirming must then bring the new text
  // into the row instead of removing a message that the user hasn't seen.
  await remove.tap()
  await tell('新包到了')
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(nanhu).toContainText('新包到了')

  // So is what appears behind the question. The list is asked for only when something has come, and nobody hears when it
  // doesn't come at once.
  const loads = countSent(page, 'getWoDeIM_x__1011')
  const isCount = (response: Response) => fieldsOf(response.request()).get('dt') === 'getWoDeIM_newMsg_0204'
  // The wait for the answer starts together with the clock, since an answer that came before the
  // wait began would be missed. Two polls, each 10 seconds of the page's time, bring no news, so
  // the list itself must not have been loaded again.
  for (let poll = 0; poll < 2; poll++) await Promise.all([page.waitForResponse(isCount), page.clock.runFor(10_000)])
  expect(loads()).toBe(0)
  await remove.tap()
  await tell('还有红色的')
  let isCut = true
  // The handler reads `isCut` at each request, so that changing the variable is enough to let the
  // next load through.
  await onCommand(page, 'getWoDeIM_x__1011', (route) => (isCut ? route.abort() : route.fallback()))
  await page.clock.runFor(10_000)
  await expect(list.getByRole('button', { name: '没有加载出来，点这里重试' })).toBeAttached()
  // `count()` looks at this moment. `toHaveCount(0)` would wait, and so would also pass when a
  // notice had come up and gone again.
  expect(await page.getByText('网络连接故障').count()).toBe(0)
  isCut = false
  await page.clock.runFor(10_000)
  await expect(nanhu).toContainText('还有红色的')
  // Now that the new text has been shown, this confirmation closes a question that was open the
  // whole time. The row is still there, and the next step taps its button again.
  await page.getByRole('button', { name: '确认' }).tap()

  // Whoever leaves at once has removed it all the same, and sees it in the list that they open meanwhile.
  const removeNow = await holdUp(page, 'removeFromgImlist')
  await remove.tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(list.getByRole('status', { name: '正在删除' })).toBeVisible()
  await list.getByRole('button', { name: '返回' }).tap()
  await expect(list).toHaveCount(0)
  await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {})
  // The removal is still held, so the fresh list shows the row. Without this check, its absence at
  // the end could come from a list that hasn't loaded.
  await expect(nanhu).toBeVisible()
  removeNow()
  await expect(nanhu).toHaveCount(0)
})

test('what the service has written counts as read once it was listed', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  // Turns each full-width comma into a line break. The texts expected below have a space in that
  // place, both in the row and in the opened article, so the tag itself must not show up in
  // either.
  await onCommand(page, 'getSysMsg', (route) => changeAnswer(route, (answer) => answer.replaceAll('，', '<br/>')))
  await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {}, 'tab-xiaoxi_')
  const news = page.getByRole('button', { name: '系统消息' })
  await expect(news).toContainText('...')
  await expect(news).toContainText('告诉任何人 我们不会')
  await news.tap()
  await expect(page.getByRole('heading', { name: '系统消息' })).toBeVisible()
  await expect(page.getByText('NEW')).toHaveCount(1)
  await expect(page.getByRole('article').getByText('告诉任何人 我们不会')).toBeVisible()
  await page.goBack()
  await expect(news).not.toContainText('...')
})

/**
 * Matches texts but not photos, which have the class `image`. The locator looks at the page each
 * time it is used, so it still fits after the chat was left and opened again.
 */
const texts = (chat: Locator) => chat.locator('.str')

async function say(chat: Locator, text: string) {
  // `fill` replaces whatever was in the box. The function returns after the tap, not when the
  // message has been sent, and so callers wait for whatever they need to see.
  await chat.getByLabel('消息').fill(text)
  await chat.getByRole('button', { name: '发送', exact: true }).tap()
}

/** Goes back from a screen, and waits until it has gone. */
async function leave(screen: Locator) {
  await screen.page().goBack()
  // Without this wait, a following step could still find elements in the screen that is just going
  // away.
  await expect(screen).toHaveCount(0)
}

test('two users talk: each message arrives at once, in order and only once, also after the network was away', async ({
  signIn,
  browser,
}) => {
  const buyer = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  const sellersPhone = await browser.newPage()
  const seller = await openChat(await signIn('yipin', sellersPhone), '转转小店')
  const before = await texts(buyer).allTextContents()
  expect(before).toHaveLength(3)

  // One request for news is never answered.
  const unanswered = gate()
  // The handler opens the gate and does nothing else with the route, so the request stays pending
  // for good.
  await onCommand(sellersPhone, 'getWoDeIMdetail_OnlyIReceived__0129', unanswered.open, 1)
  // The event makes the client look for news now. Waiting for the gate then makes sure that the
  // hanging request exists before the buyer writes, as the test would otherwise not show that the
  // next messages get past it.
  await sellersPhone.evaluate(() => dispatchEvent(new Event('online')))
  await unanswered.opened
  // The tags must come out as the characters that were typed. If the client put the text into the
  // page as markup, the expected `<b>` would be missing.
  await say(buyer, '还有红色吗？\n<b>急</b>')
  await say(buyer, '要两件')
  await expect(texts(seller)).toHaveText([...before, '还有红色吗？\n<b>急</b>', '要两件'])

  // What goes wrong says so, and can be sent again.
  await sellersPhone.context().setOffline(true)
  await say(seller, '有的')
  const failed = seller.getByRole('button', { name: '发送失败' })
  await expect(failed).toBeVisible()
  await say(buyer, '在吗')
  await sellersPhone.context().setOffline(false)
  await expect(texts(seller).last()).toHaveText('在吗')
  await failed.tap()
  await sellersPhone.getByRole('button', { name: '重新发送' }).tap()
  await expect(failed).toHaveCount(0)
  // The seller's text stands last, though it was written before 在吗: it reached the server only
  // when it was sent again.
  await expect(texts(buyer)).toHaveText([...before, '还有红色吗？\n<b>急</b>', '要两件', '在吗', '有的'])

  // Whoever sends and leaves has sent.
  await say(seller, '明天\n发货')
  // Goes back without waiting for the message to be sent, since the sending has to survive the
  // closing of its screen.
  await sellersPhone.goBack()
  await expect(texts(buyer).last()).toHaveText('明天\n发货')
  await expect(sellersPhone.getByRole('button', { name: '转转小店' })).toContainText('明天 发货')
})

test('what was read in a chat is new no more', async ({ signIn, page }) => {
  await page.clock.install()
  await signIn('zhuanzhuan')
  // Ten seconds let the client ask for the number of new messages, without which the dot wouldn't
  // be there.
  await page.clock.runFor(10_000)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  const dot = page.getByRole('button', { name: '我的对话消息' }).getByRole('img', { name: '有新内容' })
  await expect(dot).toBeVisible()
  await page.getByRole('button', { name: '通讯录' }).tap()
  const marks = countSent(page, 'setZeroWoDeIM__0129')
  // The server does mark the chat as read, but the client gets an empty body for it. That must
  // neither raise a notice nor make it send the mark again.
  await onCommand(page, 'setZeroWoDeIM__0129', (route) => changeAnswer(route, () => ''))
  await page.getByRole('button', { name: '私信' }).last().tap()
  await expect(texts(page.getByRole('log')).last()).toHaveText('新款到了，先到先得')
  const isLook = (response: Response) =>
    fieldsOf(response.request()).get('dt') === 'getWoDeIMdetail_OnlyIReceived__0129'
  // Gives the client two more looks for messages, 15 seconds each, as occasions to repeat the
  // mark. The count below must still be 1.
  for (let look = 0; look < 2; look++) await Promise.all([page.waitForResponse(isLook), page.clock.runFor(15_000)])
  expect(await page.getByText('网络连接故障').count()).toBe(0)
  expect(marks()).toBe(1)
  await page.goBack()
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(dot).toHaveCount(0)
})

test('a picture that did not come is there once the network is back', async ({ signIn, page }) => {
  await signIn('zhuanzhuan')
  const loading = gate()
  // Keeps the file requests pending until the gate opens, and fails them then. This separates a
  // picture that is still loading, which shows no hint, from one that has failed, which does.
  await page.route('**/ruv/file/**', (route) => loading.opened.then(() => route.abort()))
  const chat = await openChat(page, '南湖鞋包批发')
  const picture = chat.getByRole('img', { name: '图片' })
  const missing = chat.getByText('图片还没有传到')
  await expect(picture).toBeVisible()
  await expect(missing).toBeHidden()
  loading.open()
  await expect(missing).toBeVisible()
  // From here on the files can be reached again. The switch to offline and back gives the client a
  // reason to try again by itself; nothing is tapped.
  await page.unroute('**/ruv/file/**')
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  // The first try may come too early, the next one with the next look for messages.
  await expect(missing).toBeHidden({ timeout: 20_000 })
  // `naturalWidth` is 0 as long as an image has no data, so a value above 0 proves that the
  // picture itself has come, and not merely that the hint is gone.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})

test('whoever can’t hear a voice is told so, unless they have stopped it', async ({ signIn, page }) => {
  await page.clock.install()
  await signIn('zhuanzhuan')
  const voice = (id: number, msg_content: string) => ({
    id,
    senderUserId: 1,
    msg_type: 3,
    msg_content,
    msg_send_date: '',
  })
  // The server lists the newest first and the chat shows the oldest first. So `im2` with id 900,
  // the slow one, is at index 0 on the screen, the lost one at 1, and the amr file at 2.
  const voices = { im0: voice(902, '/voice.amr'), im1: voice(901, '/lost.mp3'), im2: voice(900, '/slow.mp3') }
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) => route.fulfill({ json: { c: 3, ...voices } }))
  await page.route('**/lost.mp3', (route) => route.fulfill({ status: 404 }))
  // The handler never answers, so this voice stays between starting and failing until the user
  // leaves.
  await page.route('**/slow.mp3', () => {})
  const chat = await openChat(page, '衣品工厂店')
  const [slow, lost, amr] = [0, 1, 2].map((index) => chat.locator('.sound').nth(index)) as [Locator, Locator, Locator]
  const told = page.getByText('这条语音无法播放')
  for (const broken of [lost, amr]) {
    await broken.tap()
    await readNotice(told)
  }
  await slow.tap()
  await expect(slow).toHaveText('正在播放...')
  // Leaving ends the voice while its file is still pending. An end that the user brought about
  // must not be reported as a voice that can't be played.
  await leave(chat)
  await expect(told).toHaveCount(0)
})

test('older messages come in above while the user scrolls, and stay in order', async ({ signIn, page }) => {
  await signIn('zhuanzhuan')
  const sent = Array.from({ length: 45 }, (_, index) => `第 ${index + 1} 条`)
  // Each message is awaited before the next is sent. Sent together, they could be stored in any
  // order, and the numbers in the texts would prove nothing about the order on the screen.
  for (const msg_content of sent)
    await ask(page, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 1, msg_type: 1, msg_content })
  const chat = await openChat(page, '衣品工厂店')
  await expect(texts(chat).last()).toBeInViewport()
  await expect(texts(chat).last()).toHaveText(sent.at(-1)!)

  // Gathers the texts over all scroll positions, since those on the page at one moment need not be
  // all of them. It lives outside the repeated block, so each try adds to what the earlier ones
  // found.
  const seen = new Set<string>()
  const log = chat.getByRole('log')
  // `toPass` runs the block again whenever an expectation in it fails. Each round reads the texts,
  // goes 300 pixels up, and ends the loop once the very first message was seen.
  await expect(async () => {
    for (const text of await texts(chat).allTextContents()) seen.add(text)
    await log.evaluate((list) => list.scrollBy(0, -300))
    expect(seen).toContain('欢迎关注！每天上午十点上新')
  }).toPass()
  // 45 sent texts and the 3 from before make 48. A message that was skipped while older ones came
  // in would leave the set smaller.
  expect([...seen]).toHaveLength(sent.length + 3)
  await log.evaluate((list) => list.scrollTo(0, 0))
  await chat.getByRole('button', { name: '查看更多历史消息' }).tap()
  await expect(page.getByText('已无更多消息了')).toBeVisible()
  await expect(texts(chat).first()).toHaveText('欢迎关注！每天上午十点上新')
  // The three old texts have the indexes 0 to 2 and 第 1 条 has 3, so index 4 must be 第 2 条.
  await expect(texts(chat).nth(4)).toHaveText('第 2 条')
})

/**
 * Opens the chat with user 1 directly, without a row of the list to tap.
 */
const PEER = {
  imUserId: '1',
  // As of an account that is gone.
  imUserNickname: '',
  imUserTx: '',
  wode_im_id: '1',
  last_refresh_detail_id: '0',
}

test('where a merchant may write only to whom they follow, they read what others write, and answer once they do', async ({
  signIn,
  page,
}) => {
  // Takes the server's real answer and makes it stricter: `isGuanzhu` becomes yes only where
  // `is_daita_shenhe` is '1'. Following and unfollowing therefore still change the outcome through
  // the server's own data.
  await onCommand(page, 'check_is_guanZhu', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, isGuanzhu: reply.is_daita_shenhe === '1' ? 'yes' : 'no' } })
  })
  await signIn('yipin')
  const follow = (dw: string) => ask(page, 'at_new', { dt: 'doGuanZhu', beiGzUserId: 3, dw })
  await follow('delGuanzhu')
  const chat = await openChat(page, '转转小店')
  await expect(texts(chat)).toHaveCount(3)
  await say(chat, '有的')
  await page.getByRole('button', { name: '确定' }).tap()
  // The refused text must be back in the box and must not stay in the chat as a fourth one. After
  // following, the same text goes through and makes the count 4.
  await expect(chat.getByLabel('消息')).toHaveValue('有的')
  await expect(texts(chat)).toHaveCount(3)
  await follow('addGuanzhu')
  await say(chat, '有的')
  await expect(texts(chat)).toHaveCount(4)
  await expect(chat.getByText('发送中')).toHaveCount(0)
})

test('texts that the other one may not get are back in the box, all of them', async ({ signIn, page }) => {
  await signIn('zhuanzhuan')
  const answer = gate()
  const no = { code: '017', isGuanzhu: 'no' }
  // Holds the checks for both texts until the gate opens, so that both are waiting when the
  // refusal comes. A gate that is open stays open, and a check that starts later is answered at
  // once.
  await onCommand(page, 'check_is_guanZhu', (route) => answer.opened.then(() => route.fulfill({ json: no })))
  const chat = await openChat(page, '衣品工厂店')
  await say(chat, '有红色吗')
  await say(chat, '要两件')
  answer.open()
  // Each refused text brings its own alert, and `last()` takes the one on top while two of them
  // are there.
  for (let alerts = 0; alerts < 2; alerts++) await tapAgain(page.getByRole('button', { name: '确定' }).last())
  // Both texts return in the order in which they were written, joined by a line break. The second
  // must not overwrite the first.
  await expect(chat.getByLabel('消息')).toHaveValue('有红色吗\n要两件')
  await expect(texts(chat)).toHaveCount(3)
})

test('a question about an item reaches its merchant once, each time that it is asked', async ({ signIn, browser }) => {
  const page = await signIn('zhuanzhuan')
  await page.clock.install()
  await page.getByRole('button', { name: '关注', exact: true }).tap()
  const card = screenOf(page, 'tab-kanxinkuan').getByRole('article').filter({ hasText: '衣品工厂店' }).first()
  const dialog = screenOf(page, 'dialog_send_msg')
  const send = dialog.getByRole('button', { name: '发送留言' })
  const box = dialog.getByPlaceholder('给商家留言咨询详情')
  const open = async () => {
    await card.getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '给商家留言' }).tap()
  }
  await open()
  const description = (await dialog.locator('p').textContent())!
  // A space and a line break are not empty to the box, but count as no text at all.
  await box.fill(' \n')
  await send.tap()
  await expect(page.getByText('留言内容需要至少1个字啦')).toBeVisible()
  await page.goBack()

  // The first time it arrives, but after a while its answer is lost. Days later the request is, then an answer again.
  const lose = [
    async (route: Route) => {
      await route.fetch()
      await page.waitForTimeout(500)
      await route.abort()
    },
    (route: Route) => route.abort(),
    (route: Route) => changeAnswer(route, (answer) => answer.replace('"0000"', '"918"')),
    loseAnswer,
    loseAnswer,
  ]
  // The server's list gives the question back in another form: line breaks become `\r\n` and
  // quotes become entities. The client has to recognise its own text all the same, or it would
  // send it a second time.
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) =>
    changeAnswer(route, (answer) => answer.replaceAll('\\n', '\\r\\n').replaceAll("'", '&#039;')),
  )
  await onCommand(page, 'sendMsg__0129', (route) => (lose.shift() ?? ((route) => route.fallback()))(route))
  const [lost, sent] = [
    page.getByText('网络连接故障, 重新试一下2'),
    page.getByText('留言成功, 商家已收到您对此商品的留言!'),
  ]
  const write = async () => {
    await open()
    await box.fill("有'大码'吗？\n急")
  }
  const beginAnew = async () => {
    await dialog.getByRole('button', { name: '取消' }).tap()
    await expect(dialog).toHaveCount(0)
    await write()
  }
  // Three rounds with the same text: a double tap that must send once, a plain tap, and one where
  // the user closes the dialog and writes the question again before the next try.
  for (const { tap = () => send.tap(), leaves } of [{ tap: () => tapTwice(send) }, {}, { leaves: true }]) {
    await write()
    await tap()
    await expect(lost).toBeVisible()
    if (leaves) await beginAnew()
    // As long as nobody says whether it has arrived, it goes out no second time.
    const refusal = { code: '0001', msg: '服务器正忙' }
    // Newer than the handler above, so it gets the next look for whether the question has arrived.
    // That look is refused with words, and the client must show them and send nothing, as it still
    // doesn't know.
    await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) => route.fulfill({ json: refusal }), 1)
    await send.tap()
    await expect(page.getByText(refusal.msg)).toBeVisible()
    // Now the look succeeds. In the first and third round it finds the question and nothing more
    // is sent; in the second it doesn't, and the question goes out again.
    await send.tap()
    await readNotice(sent)
    await expect(dialog).toHaveCount(0)
  }

  // After an answer, the same is another question.
  await write()
  await send.tap()
  await expect(lost).toBeVisible()
  const merchant = await signIn('yipin', await browser.newPage())
  // The merchant's reply comes between two questions with the same words. What was a repetition
  // before is a new question now and must be sent, though the earlier one arrived.
  await ask(merchant, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 3, msg_type: 1, msg_content: '明天有' })
  await beginAnew()
  await send.tap()
  await expect(sent).toBeVisible()
  const seller = await openChat(merchant, '转转小店')
  // Three from the rounds, one that arrived without an answer, and one after the merchant's reply
  // make 5. A sixth would be a repetition, a missing one a question wrongly taken for sent.
  await expect(seller.getByText(description)).toHaveCount(5)
  await expect(texts(seller).last()).toHaveText("有'大码'吗？\n急")
})

test('a chat shows the new logo that its user got in their shop, and what they asked in the other’s', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  const chat = await openChat(page, '衣品工厂店')
  const own = chat.locator('.own img').last()
  const before = (await own.getAttribute('src'))!
  await own.tap()
  await page.getByRole('button', { name: '编辑店铺资料' }).tap()
  await choosePictures(page, 1, '店铺LOGO')
  await expect(page.getByText('更新成功')).toBeVisible()
  const shop = screenOf(page, 'tab-kanxinkuan__showsj')
  // The editing screen and the shop lie above the chat. They are closed one after the other, each
  // awaited, so that the second step back doesn't meet a screen that is still leaving.
  await screenOf(page, 'meX').getByRole('button', { name: '返回' }).tap()
  await expect(screenOf(page, 'meX')).toHaveCount(0)
  await leave(shop)
  await expect(own).not.toHaveAttribute('src', before)

  await chat.getByRole('button', { name: '店铺', exact: true }).first().tap()
  await shop.getByRole('article').first().getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '给商家留言' }).tap()
  await page.getByPlaceholder('给商家留言咨询详情').fill('有大码吗？')
  await page.getByRole('button', { name: '发送留言' }).tap()
  await expect(page.getByText('留言成功')).toBeVisible()
  // Without a network the chat can't fetch the question when it comes back into view, so it has to
  // know already what was asked in the shop.
  await page.context().setOffline(true)
  await page.goBack()
  await expect(texts(chat)).toHaveText([/欢迎关注/, /谢谢/, /新款到了/, '有大码吗？'])
})

test('the keyboard covers neither the newest message nor the box', async ({ signIn, page }) => {
  await bringKeyboard(page)
  const chat = await openChat(await signIn('zhuanzhuan'), '南湖鞋包批发')
  const box = chat.getByLabel('消息')
  const isAbove = async (target: Locator, top: number, bottom: number) => {
    // A short chat draws its last message anew when it shrinks.
    const place = await target.boundingBox()
    // An element that isn't on the page has no box. That counts as false, and the poll simply
    // looks again.
    return place !== null && place.y >= top && place.y + place.height <= bottom
  }
  await openKeyboard(page, { height: 500, pageTop: 120 })
  // The visible part begins at 120 and is 500 high, so it ends at 620. The whole element has to
  // lie between the two.
  await expect.poll(() => isAbove(box, 120, 620)).toBe(true)
  await expect.poll(() => isAbove(texts(chat).last(), 120, 620)).toBe(true)
  // Thirty lines make the box grow as far as it may. The last message and the heading must still
  // have their place beside it.
  await box.fill('很长的话\n'.repeat(30))
  await expect.poll(() => isAbove(texts(chat).last(), 120, 620)).toBe(true)
  await expect(chat.getByRole('heading')).toBeInViewport()
})

test('a long press on a text asks whether to copy it', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const chat = await openChat(page, '衣品工厂店')
  // The text would turn into `100%` if it were decoded anywhere on its way to the clipboard.
  // Twenty lines make it tall enough for the sheet to come up over the pressed point.
  await say(chat, '100%25\n'.repeat(20))
  await expect(texts(chat).last()).toBeInViewport({ ratio: 1 })
  // A list that moves takes no taps, and tells only in the next frame that it does.
  await page.waitForTimeout(300)
  await expect(texts(chat).last()).toHaveCSS('pointer-events', 'auto')
  // The sheet comes up under the finger.
  const { x, y, height } = (await texts(chat).last().boundingBox())!
  // `tap()` presses and lifts at once. For a long press, the start and the end of the touch are
  // sent separately through the browser's own protocol.
  const touch = await page.context().newCDPSession(page)
  const touchPoints = [{ x: x + 10, y: y + height - 10 }]
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  const copy = page.getByRole('dialog').getByRole('button', { name: '确定' })
  await expect(copy).toBeInViewport({ ratio: 1 })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // Lifting the finger over the sheet must neither press its button nor close it. The pause leaves
  // time for such a stray click to take effect before the button is really tapped.
  await page.waitForTimeout(400)
  await copy.tap()
  await expect(page.getByText('文字内容已复制到剪贴板')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('100%25\n'.repeat(20))
})

/** The server's answer comes in another form. */
async function changeAnswer(route: Route, change: (answer: string) => string) {
  // The request does reach the server. Status and headers stay those of the real response, and
  // only the body is replaced.
  const response = await route.fetch()
  await route.fulfill({ response, body: change(await response.text()) })
}

/** Lets the messages with that text go through `handle`. */
const onMessage = (page: Page, text: string, handle: (route: Route) => unknown) =>
  page.route('**/ruv/at_xiaoxi.php', (route) => {
    // Looks for the text anywhere in the body, so 件 catches 一件 as well as 两件, and 好的 also catches
    // 好的！ unless a newer handler takes it first. Other requests go on to the older handlers.
    const body = route.request().postData() ?? ''
    return body.includes('sendMsg__0129') && body.includes(text) ? handle(route) : route.fallback()
  })

test('whoever leaves while a message is on its way finds it there when they come back', async ({ signIn, page }) => {
  const answer = gate()
  await onMessage(page, '还有红色吗', (route) => answer.opened.then(() => route.fallback()))
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await say(chat, '还有红色吗')
  await leave(chat)
  await page.getByRole('button', { name: '衣品工厂店' }).tap()
  // The chat is a new screen here, so the text that is still on its way has to come from outside
  // the one that was closed.
  await expect(chat.getByText('发送中')).toBeVisible()
  await expect(texts(chat)).toHaveCount(4)
  answer.open()
  await expect(chat.getByText('发送中')).toHaveCount(0)
  await expect(texts(chat).last()).toHaveText('还有红色吗')

  // What they add then goes out behind it.
  await onMessage(page, '件', (route) => page.waitForTimeout(400).then(() => route.fallback()))
  const amounts = ['一件', '两件', '三件', '四件', '五件', '六件']
  for (const amount of amounts.slice(0, 5)) await say(chat, amount)
  await leave(chat)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  await say(chat, amounts[5]!)
  await expect(chat.getByText('发送中')).toHaveCount(0)
  expect((await texts(chat).allTextContents()).slice(-6)).toEqual(amounts)

  // Two keep their order, too, where the first has to wait for the chat to load, and then takes its time.
  await leave(chat)
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) =>
    page.waitForTimeout(2000).then(() => route.fallback()),
  )
  // Only the first text is slowed down, by 1.5 seconds after the 2 seconds that the chat needs to
  // load. The second has no delay of its own and would overtake it if each were sent
  // independently.
  await onMessage(page, '红色的', (route) => page.waitForTimeout(1500).then(() => route.fallback()))
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  await say(chat, '红色的')
  await say(chat, '谢谢')
  await expect(chat.getByText('发送中')).toHaveCount(0)
  expect((await texts(chat).allTextContents()).slice(-2)).toEqual(['红色的', '谢谢'])

  // So do those that still wait for the word whether they may be sent at all.
  await leave(chat)
  // The first check takes 3 seconds and holds 一 and 二, while 三 and 四 are written after leaving and
  // coming back. All four must still arrive in the order of writing.
  await onCommand(page, 'check_is_guanZhu', (route) => page.waitForTimeout(3000).then(() => route.fallback()), 1)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  for (const count of '一二') await say(chat, count)
  await leave(chat)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  for (const count of '三四') await say(chat, count)
  await expect(chat.getByText('发送中')).toHaveCount(0)
  expect((await texts(chat).allTextContents()).slice(-4).join('')).toBe('一二三四')
})

test('a message without an answer holds up the next one for seconds only', async ({ signIn, page }) => {
  // The request gets no answer at all, not even a failure. The next text has to go out within the
  // time that the expectation below waits.
  await onMessage(page, '没有回音', () => {})
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await say(chat, '没有回音')
  await say(chat, '还在吗')
  await expect(texts(chat)).toHaveCount(5)
  await expect(chat.getByText('发送中')).toHaveCount(1)

  // Nor do several together that wait for the word whether they may be sent.
  await leave(chat)
  await onCommand(page, 'check_is_guanZhu', () => {}, 1)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  for (const count of '一二三四') await say(chat, count)
  await leave(chat)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  await say(chat, '五')
  await expect(texts(chat)).toHaveCount(10)
  // The one from before and the four that wait for the check make 5. The fifth new text is not
  // among them, as it has been sent.
  await expect(chat.getByText('发送中')).toHaveCount(5)
})

test('a first message goes out, though the server says in words that there is none yet', async ({ signIn, page }) => {
  await signIn('zhuanzhuan')
  // This is the same code that stands for a busy server in the test about items. Here it must not
  // keep the first message from going out.
  const none = { code: '0001', msg: '没有聊天记录' }
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) => route.fulfill({ json: none }))
  const chat = await openPage(page, 'tab-xiaoxi-im', 'refreshIm', PEER)
  await say(chat, '你好')
  await expect(texts(chat).last()).toHaveText('你好')
  await expect(chat.getByText(/发送/)).toHaveCount(0)
})

test('texts that failed, or were on their way when the client was closed, stay with their account', async ({
  signIn,
  page,
}) => {
  await onMessage(page, '有红色吗', (route) => route.abort())
  await onMessage(page, '红色的要两件', () => {})
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await say(chat, '有红色吗')
  await say(chat, '红色的要两件')
  const failed = chat.getByRole('button', { name: '发送失败' })
  await expect(failed).toHaveCount(1)
  await expect(chat.getByText('发送中')).toHaveCount(1)

  // The spread makes a plain object of the storage, which can be handed out of the page and put
  // back later.
  const own = await page.evaluate(() => ({ ...localStorage }))
  const startWith = async (session: object) => {
    const start = page.waitForEvent('load')
    // At once: what the former user's chat asks for by itself would start the client anew, too.
    await page.evaluate((session) => {
      // Overwrites the given keys and leaves the others. Changing `userId` alone therefore keeps
      // what the former account stored on the device, and the test can see whether the other
      // account gets to it.
      Object.assign(localStorage, session)
      location.reload()
    }, session)
    await start
  }
  // The stored session no longer fits the changed user, so the check of the login is answered here
  // instead of by the server.
  await onCommand(page, 'dt_checkUserLogin_0928', (route) => route.fulfill({ json: { code: '0000' } }))
  await startWith({ userId: '4' })
  await openPage(page, 'tab-xiaoxi-im', 'refreshIm', PEER, 'tab-xiaoxi-im___')
  // Once the box is there, the chat has opened. The missing texts of the other account then mean
  // something, which they wouldn't on a screen that is still coming up.
  await expect(chat.getByLabel('消息')).toBeVisible()
  await expect(chat.getByRole('heading')).toHaveText('对话')
  await expect(failed).toHaveCount(0)
  await startWith(own)

  await openChat(page, '衣品工厂店')
  await expect(texts(chat)).toHaveCount(5)
  await expect(texts(chat).last()).toHaveText('红色的要两件')
  // The last one was still on its way when the client was closed, and now counts as failed, too.
  // It is deleted, and one failed text is left.
  await failed.last().tap()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).tap()
  await expect(failed).toHaveCount(1)
  // Takes away every handler, so that the next try really reaches the server.
  await page.unrouteAll()
  await failed.tap()
  await page.getByRole('button', { name: '重新发送' }).tap()
  await expect(failed).toHaveCount(0)
  await chat.getByRole('button', { name: '返回' }).tap()
  await expect(chat).toHaveCount(0)
  await openChat(page, '衣品工厂店')
  await expect(texts(chat)).toHaveCount(4)
  await expect(texts(chat).last()).toHaveText('有红色吗')
})

test('a chat opens at once, though texts have failed in it long ago, and looks for them only once', async ({
  signIn,
  page,
}) => {
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  const failed = chat.getByRole('button', { name: '发送失败' })
  await onMessage(page, '有红色吗', (route) => route.abort())
  await say(chat, '有红色吗')
  await expect(failed).toBeVisible()
  // This one arrives, but the client is closed before its answer comes.
  const stored = gate()
  // The server stores the text and the gate opens, but the route gets no answer. After the reload,
  // the client can only learn from the server's list that the text has arrived.
  await onMessage(page, '要两件', (route) => route.fetch().then(stored.open))
  await say(chat, '要两件')
  await stored.opened
  // Pushes the stored text far behind the newest messages, so the first page of the chat doesn't
  // show that it has arrived.
  for (let count = 1; count <= 25; count++)
    await ask(page, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 1, msg_type: 1, msg_content: `第 ${count} 条` })

  await page.reload()
  // Tells the look through older messages from the one that opens the chat. Only the former is
  // held up, so that the chat itself can load.
  const isOlder = (fields: URLSearchParams) => fields.get('before_im_id') !== 'last10'
  const look = await holdUp(page, 'getWoDeIMdetail_latest__0129', isOlder)
  await openChat(page, '衣品工厂店')
  // Both count as failed until the look has ended, though one of them is on the server.
  await expect(failed).toHaveCount(2)
  await expect(texts(chat).last()).toBeInViewport()
  expect((await texts(chat).allTextContents()).slice(-3)).toEqual(['第 25 条', '有红色吗', '要两件'])
  // What fails meanwhile can be sent again without waiting for that look.
  let isCut = true
  await onMessage(page, '在吗', (route) => (isCut ? route.abort() : route.fallback()))
  await say(chat, '在吗')
  await expect(failed).toHaveCount(3)
  isCut = false
  await failed.last().tap()
  await page.getByRole('button', { name: '重新发送' }).tap()
  await expect(failed).toHaveCount(2)
  await expect(chat.getByText('发送中')).toHaveCount(0)
  look()
  await expect(failed).toHaveCount(1)
  // The stored text has left the end for its real place above 第 1 条. The one that was lost still
  // waits to be sent again, and 在吗 comes after it.
  expect((await texts(chat).allTextContents()).slice(-3)).toEqual(['第 25 条', '有红色吗', '在吗'])

  // As long as it looks for one, it doesn't ask for news alone.
  await page.reload()
  await holdUp(page, 'getWoDeIMdetail_latest__0129', isOlder)
  await openChat(page, '衣品工厂店')
  await expect(failed).toBeVisible()
  await expect(texts(chat).nth(-2)).toHaveText('在吗')
  const isForNews = (response: Response) =>
    fieldsOf(response.request()).get('dt') === 'getWoDeIMdetail_OnlyIReceived__0129'
  // The held look is not released any more, so this succeeds only if the request for news goes out
  // beside it.
  await Promise.all([page.waitForResponse(isForNews), page.evaluate(() => dispatchEvent(new Event('online')))])
})

test('a text that arrived though its answer was lost is sent, and goes out no second time', async ({
  signIn,
  page,
}) => {
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await expect(texts(chat)).toHaveCount(3)
  await onMessage(page, '要两件', loseAnswer)
  // The client asks whether it has arrived, at once and before each new try, and gets no answer to that either.
  let isCut = true
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) =>
    isCut ? route.abort() : changeAnswer(route, (answer) => answer.replaceAll('😀<br/>', '<br />\\r\\n')),
  )
  await say(chat, '要两件😀\n明天到')
  // Ten more texts put a distance between the first one and the end of the chat, so a look at the
  // newest ten messages doesn't find it.
  for (const color of '红橙黄绿青蓝紫黑白灰') await say(chat, color)
  const failed = chat.getByRole('button', { name: '发送失败' })
  const sendAgain = page.getByRole('button', { name: '重新发送' })
  await failed.tap()
  await sendAgain.tap()
  // This try couldn't find out whether the text had arrived. It must end as failed again, and not
  // send on a guess.
  await expect(chat.getByText('发送中')).toHaveCount(0)
  await failed.tap()
  isCut = false
  await sendAgain.tap()
  await expect(chat.getByText(/发送(中|失败)/)).toHaveCount(0)
  await leave(chat)
  await openChat(page, '衣品工厂店')
  // Three old texts, the one with the emoji, and ten colours make 14. A 15th would be the text
  // sent twice.
  await expect(texts(chat)).toHaveCount(14)
})

test('of two texts that say the same, each is sent or not by itself', async ({ signIn, page }) => {
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  const failed = chat.getByRole('button', { name: '发送失败' })
  // The first is lost on its way, the second arrives. So does the first at its next try, but then the network is gone.
  let isCut = false
  // One entry for each sending. A fourth would find the list empty and make the handler throw.
  const tries = [
    (route: Route) => route.abort(),
    (route: Route) => route.fallback(),
    (route: Route) => {
      isCut = true
      return loseAnswer(route)
    },
  ]
  await onMessage(page, '再加一件', (route) => tries.shift()!(route))
  await onCommand(page, 'getWoDeIMdetail_latest__0129', (route) => (isCut ? route.abort() : route.fallback()))
  await say(chat, '再加一件')
  await expect(failed).toHaveCount(1)
  await say(chat, '再加一件')
  await expect(texts(chat)).toHaveCount(5)
  await expect(chat.getByText('发送中')).toHaveCount(0)
  await leave(chat)
  await openChat(page, '衣品工厂店')
  // The chat is loaded anew and has one such text on the server. That one belongs to the second
  // sending, so the first must still be shown as failed beside it.
  await expect(texts(chat)).toHaveCount(5)
  await expect(failed).toHaveCount(1)

  await failed.tap()
  await page.getByRole('button', { name: '重新发送' }).tap()
  // Waits until the third sending has gone out. From then on the looks are cut, and the client
  // can't learn that it arrived.
  await expect.poll(() => isCut).toBe(true)
  await expect(failed).toHaveCount(1)
  isCut = false
  // Nobody has to tap it once the network is back.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(failed).toHaveCount(0)
  // Still three old texts and two equal ones: the last look has settled the failed text without
  // sending it again.
  await expect(texts(chat)).toHaveCount(5)
})

test('a text that was lost is not taken for one that says the same, and whose answer is on its way', async ({
  signIn,
  page,
}) => {
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await expect(texts(chat)).toHaveCount(3)
  const failed = chat.getByRole('button', { name: '发送失败' })
  const look = await holdUp(page, 'getWoDeIMdetail_latest__0129')
  const [stored, answer] = [gate(), gate()]
  await onMessage(page, '好的', (route) => route.abort())
  await say(chat, '好的')
  await expect(failed).toHaveCount(1)
  // Stores the text on the server but keeps the answer back, so the list that the held look brings
  // can contain it before the client knows that it was sent.
  await onMessage(page, '好的！', async (route) => {
    const response = await route.fetch()
    stored.open()
    await answer.opened
    await route.fulfill({ response })
  })
  await say(chat, '好的！')
  await stored.opened
  // The wait is set up before the look is released. The list thus reaches the client first, and
  // the answer to the second text only after it.
  const isListed = page.waitForResponse('**/ruv/at_xiaoxi.php')
  look()
  await isListed
  answer.open()
  await expect(chat.getByText('发送中')).toHaveCount(0)
  await expect(texts(chat)).toHaveCount(5)
  await expect(failed).toHaveCount(1)
})

test('what was read is new no more, though the client was busy looking for a text that has failed', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('zhuanzhuan')
  const seller = await signIn('yipin', await browser.newPage())
  // No notice brings another look for news.
  await page.route('**/socket.io/**', (route) => route.abort())
  const chat = await openChat(page, '衣品工厂店')
  // The text has to fail, which gives the client something to look for when the chat is opened the
  // next time.
  await page.context().setOffline(true)
  await say(chat, '要两件')
  await expect(chat.getByRole('button', { name: '发送失败' })).toBeVisible()
  await page.goBack()
  await page.context().setOffline(false)
  await ask(seller, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 3, msg_type: 1, msg_content: '上新了' })
  await openChat(page, '衣品工厂店')
  await expect(chat.getByText('上新了')).toBeVisible()
  await page.goBack()
  const row = page.getByRole('button', { name: '衣品工厂店' })
  // The row has to show the new text first. Only then does a missing badge mean that it was read,
  // and not that the list is old.
  await expect(row).toContainText('上新了')
  await expect(row.locator('.badge')).toHaveCount(0)
})

test('a message goes out though the chat hangs, and is not taken for an older one that says the same', async ({
  signIn,
  page,
}) => {
  // The screen is located directly, as its first load of messages never ends.
  const chat = screenOf(await signIn('zhuanzhuan'), 'tab-xiaoxi-im___')
  const failed = chat.getByRole('button', { name: '发送失败' })
  const openHanging = async () => {
    await onCommand(page, 'getWoDeIMdetail_latest__0129', () => {}, 1)
    await openChat(page, '衣品工厂店')
  }
  await openHanging()
  await onMessage(page, '要两件', loseAnswer)
  await say(chat, '要两件')
  await expect(texts(chat)).toHaveCount(4)
  // The answer was lost, but only one look hangs. The text must end as sent, neither pending nor
  // failed.
  await expect(chat.getByText(/发送(中|失败)/)).toHaveCount(0)

  await page.reload()
  await openHanging()
  // The same words are already in the chat from the first part. This one doesn't arrive, and must
  // be shown as failed instead of being matched with the older text.
  await onMessage(page, '要两件', (route) => route.abort())
  await say(chat, '要两件')
  await expect(failed).toHaveCount(1)
  await expect(texts(chat)).toHaveCount(5)
  await page.unrouteAll()
  await failed.tap()
  await page.getByRole('button', { name: '重新发送' }).tap()
  await expect(chat.getByText(/发送(中|失败)/)).toHaveCount(0)
  await page.reload()
  await openChat(page, '衣品工厂店')
  await expect(texts(chat)).toHaveCount(5)
})

for (const isListedWith of ['an address that gives nothing', 'no address'])
  test(`a photo that came late is sent once, and appears above what was written since: listed with ${isListedWith}`, async ({
    signIn,
    page,
    browser,
  }) => {
    let hasCome = false
    if (isListedWith === 'no address')
      await onCommand(page, 'getWoDeIMdetail_OnlyIReceived__0129', (route) =>
        changeAnswer(route, (answer) => (hasCome ? answer : answer.replace(/"http[^"]+"/g, 'null'))),
      )
    const seller = await openChat(await signIn('yipin'), '转转小店')
    await expect(texts(seller)).toHaveCount(3)
    const phone = await signIn('zhuanzhuan', await browser.newPage())
    const buyer = await openChat(phone, '衣品工厂店')

    // The upload gets lost, and then its answer.
    const tries = [
      (route: Route) => route.abort(),
      async (route: Route) => {
        await loseAnswer(route)
        hasCome = true
      },
    ]
    await phone.route('**/ruv/upload7.php', (route) => tries.shift()!(route))
    await buyer.getByRole('button', { name: '发图片' }).tap()
    const gallery = phone.waitForEvent('filechooser')
    await phone.getByRole('button', { name: '从相册选择' }).tap()
    await (await gallery).setFiles('public/icon-512.png')
    const failed = buyer.getByRole('button', { name: '发送失败' })
    await expect(failed).toBeVisible()
    await say(buyer, '就是这种')
    await expect(texts(seller).last()).toHaveText('就是这种')
    await failed.tap()
    await phone.getByRole('button', { name: '重新发送' }).tap()
    await expect(buyer.getByText(/发送(中|失败)/)).toHaveCount(0)

    await say(buyer, '有吗')
    const photo = seller.getByRole('img', { name: '图片' })
    await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
    await expect(seller.locator('.image, .str')).toHaveCount(6)
    // The old texts have the indexes 0 to 2. The photo comes next, above 就是这种 and 有吗, though its
    // file arrived after the first of them.
    await expect(seller.locator('.image, .str').nth(3)).toHaveClass(/image/)
  })

test('a text that the server refuses says why, and leads to the login where the session has ended', async ({
  signIn,
  page,
}) => {
  const chat = await openChat(await signIn('zhuanzhuan'), '衣品工厂店')
  await say(chat, '长'.repeat(10_001))
  await expect(page.getByText('最多')).toBeVisible()
  await expect(chat.getByRole('button', { name: '发送失败' })).toHaveCount(1)
  // Spoils the session while the client is running, so the next text is the first to meet the
  // refusal.
  await page.evaluate(() => localStorage.setItem('userToken', 'ended'))
  await say(chat, '还有货吗')
  await expect(page.getByText('登录已失效，请重新登录')).toBeVisible()
  const login = screenOf(page, 'login')
  await expect(login).toBeVisible()
  await leave(login)
  // Now there is no session left at all, and sending has to lead to the login again.
  await page.evaluate(() => localStorage.clear())
  await chat.getByLabel('消息').fill('在吗')
  await tapAgain(chat.getByRole('button', { name: '发送', exact: true }))
  await expect(login).toBeVisible()
})

test('what was shown counts as read, and nothing else, though the client is closed in the chat', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('zhuanzhuan')
  const buyer = await openChat(page, '衣品工厂店')
  const seller = await openChat(await signIn('yipin', await browser.newPage()), '转转小店')
  const badge = page.getByRole('button', { name: '衣品工厂店' }).locator('.badge')
  const closeAndLook = async () => {
    await page.reload()
    await openPage(page, 'tab-xiaoxi_', 'refreshNowInit', {}, 'tab-xiaoxi_')
    // The list has to be there before a badge is looked for, as an empty screen has none either.
    await expect(page.getByRole('button', { name: '衣品工厂店' })).toBeVisible()
  }
  // Eighty lines are higher than the screen. The message must count as read though it is never in
  // view as a whole.
  await say(seller, '上新了\n'.repeat(80))
  await expect(texts(buyer).last()).toContainText('上新了')
  await closeAndLook()
  await expect(badge).toHaveCount(0)

  await openChat(page, '衣品工厂店')
  // The chat goes to its end by itself first.
  await expect(texts(buyer).last()).toBeInViewport()
  // Away from the end, the next message arrives out of view. The chat announces it with a button,
  // and after closing, it must still be counted as new.
  await buyer.getByRole('log').evaluate((list) => list.scrollTo(0, 0))
  await say(seller, '今天发货')
  await expect(buyer.getByRole('button', { name: '有新消息' })).toBeVisible()
  await closeAndLook()
  await expect(badge).toHaveText('1')

  // The answer that brings the next one is lost, and they leave.
  await openChat(page, '衣品工厂店')
  await expect(texts(buyer).last()).toHaveText('今天发货')
  await leave(buyer)
  await expect(badge).toHaveCount(0)
  await tapAgain(page.getByRole('button', { name: '衣品工厂店' }))
  await expect(texts(buyer).last()).toHaveText('今天发货')
  let isLost = false
  await onCommand(page, 'getWoDeIMdetail_OnlyIReceived__0129', async (route) => {
    await loseAnswer(route)
    isLost = true
  })
  // The server hands this message out, but the client never receives it. Leaving the chat must not
  // mark it as read, so the badge shows 1 again.
  await say(seller, '快递单号稍后给您')
  await expect(seller.getByText('发送中')).toHaveCount(0)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(() => isLost).toBe(true)
  await page.goBack()
  await expect(badge).toHaveText('1')
})

test('a message that comes above ten own ones is shown, and nobody has seen it by that', async ({
  signIn,
  browser,
}) => {
  const page = await signIn('zhuanzhuan')
  const seller = await signIn('yipin', await browser.newPage())
  const isMark = (response: Response) => fieldsOf(response.request()).get('dt') === 'setZeroWoDeIM__0129'
  // Opening the chat marks it as read. That has to be over before the seller writes, since the
  // mark could otherwise cover the new message, too.
  const [chat] = await Promise.all([openChat(page, '衣品工厂店'), page.waitForResponse(isMark)])
  // Keeps news from the client until ten own messages stand below the seller's one.
  const look = await holdUp(page, 'getWoDeIMdetail_OnlyIReceived__0129')
  await ask(seller, 'at_xiaoxi', { dt: 'sendMsg__0129', toUserId: 3, msg_type: 1, msg_content: '今天发货' })
  for (const amount of '一二三四五六七八九十') await say(chat, `${amount}件`)
  await expect(chat.getByText('发送中')).toHaveCount(0)
  look()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  // The ten own texts have the places -10 to -1, so the seller's earlier one belongs at -11. It is
  // added there, above what the user sees at the end, and stays new.
  await expect(texts(chat).nth(-11)).toHaveText('今天发货')
  await page.goBack()
  await expect(page.getByRole('button', { name: '衣品工厂店' }).locator('.badge')).toHaveText('1')
})
