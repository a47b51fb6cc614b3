/*
 * Drives the app through the 我的 tab and the screens that open from it, and through payments and
 * brand pictures, as a signed-in user would. Most tests take a page from signIn, go in by openMine
 * or openProfile, and find screens by id with screenOf. A test steers single server commands by
 * replacing, losing or holding back their answers, and such a handler has to be in place before
 * the tap that sends the command. Checks then compare what is on screen with what a reload,
 * another screen or the server itself says.
 */
import type { Locator, Page } from '@playwright/test'
import sharp from 'sharp'
import {
  ask,
  countSent,
  expect,
  holdUp,
  logIn,
  loseAnswer,
  onCommand,
  PHONES,
  readNotice,
  standInForPictures,
  test,
} from './fixtures'
import { openChat } from './openChat'
import { openPage, screenOf, tellPage } from './openPage'
import { choosePictures } from './photos'
import { tapAgain } from './touch'

/**
 * The tab is handed back only once #nk1 has text, so callers don't act on a tab that is still
 * empty.
 */
async function openMine(page: Page) {
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(page.locator('#nk1')).not.toBeEmpty()
  return screenOf(page, 'tab-wode')
}

/**
 * Goes by way of the mine tab, so that tab has its data before the profile opens. The wait for the
 * phone row suits only accounts whose number begins with 138.
 */
async function openProfile(page: Page) {
  await (await openMine(page)).locator('#toMe').tap()
  const profile = screenOf(page, 'meX')
  await expect(profile.getByRole('button', { name: /注册时手机 138/ })).toBeVisible()
  return profile
}

/** Answers one command in the server's place, as often as `times`. */
const answer = (page: Page, dt: string, json: object, times?: number) =>
  onCommand(page, dt, (route) => route.fulfill({ json }), times)

/** What the profile shows, before and after a restart. */
async function expectProfile(page: Page, shown: Record<string, string>) {
  const profile = screenOf(page, 'meX')
  // Runs once on the live screen and once after the reload, so a value that was shown but not
  // stored fails in the second round.
  const look = async () => {
    for (const [label, text] of Object.entries(shown))
      await expect(profile.getByRole('button', { name: label })).toContainText(text)
  }
  await look()
  await page.reload()
  await openProfile(page)
  await look()
}

test('every text of the profile can be changed, one by one, and is there after a restart', async ({ signIn }) => {
  const page = await signIn('xinshou')
  await standInForPictures(page)
  const profile = await openProfile(page)
  const editor = screenOf(page, 'meUpdate')
  // The tags in 店铺简介 are there to come back as plain characters: were they rendered, the text of
  // the row would be 每天上新 包邮 and the check would fail.
  const changes = {
    昵称: '春天的店',
    店铺简介: '每天上新 <b>包邮</b>',
    收货地址: '文三路 8 号',
    客服微信: 'spring_shop',
    客服QQ: '123456',
    客服电话: '0571-88888888',
  }
  for (const [label, text] of Object.entries(changes)) {
    await profile.getByRole('button', { name: label }).tap()
    await editor.getByRole('textbox').fill(text)
    await editor.getByRole('button', { name: '保存' }).tap()
    // The editor goes away when the save is through. Without this wait the next row would be
    // tapped while the editor still lies over the profile.
    await expect(editor).toHaveCount(0)
  }
  // Checked before expectProfile reloads, so the mine tab and the shop banner must have taken the
  // new name without a restart.
  await expect(page.locator('#nk1')).toHaveText('春天的店')
  await expect(page.locator('.shop-banner h2')).toHaveText('春天的店')
  await expectProfile(page, changes)
})

test('a new name shows wherever the shop is open, and its search stays', async ({ signIn }) => {
  const page = await signIn('yipin')
  await standInForPictures(page)
  const tab = screenOf(page, 'tab-dianpu')
  const search = tab.getByPlaceholder('输入商品编号、描述')
  // The search is set first so that the last check can tell a tab that was updated in place from
  // one that was built anew and lost its filter.
  await search.fill('连衣裙')
  await search.press('Enter')
  await expect(tab.getByRole('article').first()).toContainText('连衣裙')
  const shop = await openPage(page, 'tab-kanxinkuan', 'showSj__single', { userId: '1' })
  await shop.getByRole('button', { name: '编辑店铺资料' }).tap()
  await page.getByRole('button', { name: '昵称' }).tap()
  // The locator spans the whole page and may also match text boxes of screens underneath, so the
  // last one in the document is taken.
  await page.getByRole('textbox').last().fill('春天的店')
  await page.getByRole('button', { name: '保存' }).tap()
  await screenOf(page, 'meX').getByRole('button', { name: '返回' }).tap()
  await expect(shop.getByRole('heading', { name: '春天的店' })).toBeVisible()
  await page.goBack()
  await expect(tab.getByRole('heading', { name: '春天的店' })).toBeVisible()
  await expect(tab.getByRole('article').first()).toContainText('春天的店')
  await expect(search).toHaveValue('连衣裙')
})

test('handle, region and business are chosen, and are there after a restart', async ({ signIn }) => {
  const page = await signIn('xinshou')
  await standInForPictures(page)
  const profile = await openProfile(page)
  await profile.getByRole('button', { name: '禾栈号' }).tap()
  const handle = screenOf(page, 'user_morvel_name')
  // The refusals come first, as the last entry succeeds. 'abc' has 3 characters, below the minimum
  // of 4; 春天的店 has 4 and so fails on its characters instead; yipin is well formed but taken; '
  // spring_8 ' passes and is kept without its spaces, as #jxNumber shows afterwards.
  for (const [typed, answered] of [
    ['abc', '禾栈号由4 - 30个字母/数字/下划线组成'],
    ['春天的店', '禾栈号由字母/数字/下划线组成'],
    ['yipin', '这个禾栈号已经有人使用'],
    [' spring_8 ', '禾栈号已设置'],
  ] as const) {
    await handle.getByRole('textbox').fill(typed)
    await handle.getByRole('button', { name: '保存' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText(answered, { exact: true })).toBeVisible()
  }
  await expect(page.locator('#jxNumber')).toHaveText('spring_8')

  // With a single category in the answer, confirming the picker untouched has to choose 服饰鞋包. The
  // region picker is confirmed untouched as well and yields 北京市.
  await answer(page, 'getUserZhuYing', { code: '0000', userZhuYing: { 1: { value: '1', text: '服饰鞋包' } } })
  for (const label of ['主营类目', '所在省市地区']) {
    await profile.getByRole('button', { name: label }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  }
  // Waits for the region to be stored, since expectProfile reloads the page soon after and could
  // cut a running save short.
  await expect(page.getByText('省市地区设置成功')).toBeVisible()
  await expectProfile(page, { 禾栈号: 'spring_8', 主营类目: '服饰鞋包', 所在省市地区: '北京市' })
})

test('a handle whose answer was lost is set at the next try, and shows where merchants are found', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  // The finder stays open under the editor, so the final check shows that an open screen takes
  // over the new handle without being opened again.
  const finder = await openPage(page, 'search_shangjia', 'refreshNow', {}, 'finder')
  await expect(finder).toContainText('我的禾栈号: xinshou')
  const editor = await openPage(page, 'user_morvel_name', 'setMorvel_name', { old_morvel_name: '' })
  await editor.getByRole('textbox').fill('spring_8')
  // The server takes the first save and only its reply is lost. The second try therefore asks for
  // a handle this user already holds, and must still end in 禾栈号已设置.
  await onCommand(page, 'updateUser_MorVelName', loseAnswer, 1)
  for (const message of ['网络连接故障, 重新试一下', '禾栈号已设置']) {
    await tapAgain(editor.getByRole('button', { name: '保存' }))
    await tapAgain(page.getByRole('dialog').getByRole('button', { name: '确定' }))
    await expect(page.getByText(message)).toBeVisible()
  }
  await expect(finder).toContainText('我的禾栈号: spring_8')
})

test('what the server has not taken doesn’t stay on the profile; what it has shows, though the answer was lost', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await standInForPictures(page)
  const profile = await openProfile(page)
  const business = profile.getByRole('button', { name: '主营类目' })
  const region = profile.getByRole('button', { name: '所在省市地区' })
  const logo = profile.getByRole('button', { name: '店铺LOGO' }).locator('img')
  const before = (await logo.getAttribute('src'))!
  // Moves one entry on from where the picker opens, so that what is chosen differs from what was
  // preselected and a change can be seen in the row.
  async function chooseNext(row: Locator) {
    await row.tap()
    const picker = page.getByRole('dialog')
    await picker.press('ArrowDown')
    await picker.getByRole('button', { name: '确定' }).tap()
  }
  // Cuts off every PHP command under ruv, so neither the save nor a later reading of the record
  // gets through, and the row has to return to 未设置 by itself.
  await page.route('**/ruv/*.php', (route) => route.abort())
  await chooseNext(business)
  await expect(page.getByText('网络连接故障').last()).toBeVisible()
  await expect(business).toHaveText('主营类目 未设置')
  await page.unroute('**/ruv/*.php')

  // Here the server does store the region and only the reply is missing, so the row must show the
  // new value although the app reports trouble.
  await onCommand(page, 'updateUserInfo_1013', loseAnswer, 1)
  await chooseNext(region)
  await page.getByRole('alertdialog').getByRole('button').tap()
  await expect(region).toHaveText('所在省市地区 广西壮族自治区 南宁市')

  // Playwright asks the route added last first, and each of these serves once. So the first upload
  // is aborted and the logo stays as it was, while the second reaches the server, loses its
  // answer, and still has to show the new logo.
  await page.route('**/ruv/upload7.php', loseAnswer, { times: 1 })
  await page.route('**/ruv/upload7.php', (route) => route.abort(), { times: 1 })
  await choosePictures(page, 1, '店铺LOGO')
  await expect(page.getByText('更新失败')).toBeVisible()
  await expect(logo).toHaveAttribute('src', before)
  await choosePictures(page, 1, '店铺LOGO')
  const tab = page.locator('#userTx')
  await expect(tab).not.toHaveAttribute('src', before)
  await expect(logo).toHaveAttribute('src', (await tab.getAttribute('src'))!)
})

test('what is typed while a text is being saved can’t pass for saved', async ({ signIn }) => {
  const page = await signIn('yipin')
  // Does nothing until the save has been caught; the handler below then puts in the function that
  // lets it go on.
  let answer = () => {}
  // The handler returns without settling the route, so the save stays pending until answer() is
  // called.
  await onCommand(page, 'updateUserInfo_1214', (route) => void (answer = () => route.fallback()))
  const editor = await openPage(page, 'meUpdate', 'update', { dw: 'userNickName' })
  // Hidden elements are included so that the box is still found should it leave the accessibility
  // tree during the save.
  const name = editor.getByRole('textbox', { includeHidden: true })
  await name.fill('春天的店')
  await name.press('Enter')
  // Makes sure the save is under way; an exclamation mark typed earlier would simply be part of
  // the name being saved.
  await expect(editor.getByRole('button', { name: '保存中…' })).toBeVisible()
  // Sends the key to whatever has the focus, as a user who goes on typing would; fill would
  // address the box directly and wait for it to be editable.
  await page.keyboard.type('!')
  await expect(name).toHaveValue('春天的店')
  answer()
  await expect(editor).toHaveCount(0)
})

test('no text of the profile is changed before it has come', async ({ signIn }) => {
  const page = await signIn('yipin')
  await standInForPictures(page)
  // From the shop's own header: nothing has asked for the record yet.
  const answer = await holdUp(page, 'getMyDetail_1208')
  await openPage(page, 'me', 'getMyDetail', {}, 'meX')
  const profile = screenOf(page, 'meX')
  await profile.getByRole('button', { name: '客服微信' }).tap()
  const editor = screenOf(page, 'meUpdate')
  // A plain wait is needed because the check for no editor passes at once; an editor that opened
  // too early would otherwise be missed.
  await page.waitForTimeout(500)
  await expect(editor).toHaveCount(0)
  answer()
  // The row isn't tapped a second time: the tap made before the record came has to open the editor
  // now, already holding the stored text.
  await expect(editor.getByRole('textbox')).toHaveValue('yipin_kefu')
  await page.goBack()
  await page.goBack()

  // From the mine tab, which has the same record: there is nothing to wait for, nor when a change is saved.
  await openMine(page)
  // This handler never settles its route, so any step below that waited for a fresh record would
  // hang until the test times out.
  await onCommand(page, 'getMyDetail_1208', () => {})
  await page.locator('#toMe').tap()
  for (const [label, id, text] of [
    ['禾栈号', 'user_morvel_name', 'yipin'],
    ['收货地址', 'meUpdate', '海珠区布市路18号3楼'],
  ] as const) {
    await profile.getByRole('button', { name: label }).tap()
    await expect(screenOf(page, id).getByRole('textbox')).toHaveValue(text)
    await page.goBack()
  }
  await profile.getByRole('button', { name: '客服QQ' }).tap()
  await editor.getByRole('textbox').fill('10086')
  await editor.getByRole('button', { name: '保存' }).tap()
  await expect(profile.getByRole('button', { name: '客服QQ' })).toContainText('10086')
})

test('a refused change stays as typed and on no other screen, one without an answer shows; a second tap saves once', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const profile = await openProfile(page)
  await answer(page, 'updateUserInfo_1214', { code: '0001', msg: '这个昵称不能用' }, 1)
  await profile.getByRole('button', { name: '昵称' }).tap()
  const editor = screenOf(page, 'meUpdate')
  await expect(editor.getByRole('textbox')).toHaveValue('转转小店')
  await editor.getByRole('textbox').fill('新名字')
  await editor.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('这个昵称不能用')).toBeVisible()
  await expect(editor.getByRole('textbox')).toHaveValue('新名字')
  await page.goBack()
  await expect(editor).toHaveCount(0)
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('转转小店')

  // The editor of another field brings back nothing that was typed before.
  await profile.getByRole('button', { name: '客服QQ' }).tap()
  await editor.getByRole('textbox').fill('10086')
  // Counting begins after the refused save above, so the double tap alone has to account for the
  // one save expected.
  const saves = countSent(page, 'updateUserInfo_1214')
  await editor.getByRole('button', { name: '保存' }).dblclick()
  // Waiting until the change shows gives a second save time to be sent before the count is read.
  await expect(profile.getByRole('button', { name: '客服QQ' })).toContainText('10086')
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('转转小店')
  expect(saves()).toBe(1)

  // Whoever leaves after a lost answer sees what the server has.
  await onCommand(page, 'updateUserInfo_1214', loseAnswer, 1)
  await profile.getByRole('button', { name: '昵称' }).tap()
  await editor.getByRole('textbox').fill('新名字')
  await editor.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('网络连接故障, 重新试一下')).toBeVisible()
  await page.goBack()
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('新名字')

  // Whoever tries again has it saved, though some servers refuse what they have already.
  await answer(page, 'updateUserInfo_1214', { code: '0001', msg: '修改失败' }, 1)
  // The editor opens with 新名字, which the server holds since the save whose answer was lost. The
  // refusal therefore concerns a text that is already stored, and has to be reported as 更新成功.
  await profile.getByRole('button', { name: '昵称' }).tap()
  await editor.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('更新成功')).toBeVisible()
})

test('a new avatar is made smaller, stored, and seen on the mine tab and in the shop', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const profile = await openProfile(page)
  // A function rather than a value, so that the poll below reads the address afresh each time.
  const avatar = () => page.locator('#userTx').getAttribute('src')
  const before = await avatar()
  // Listening starts before the taps and is awaited only after them; begun later, it could miss
  // the event.
  const chooser = page.waitForEvent('filechooser')
  await profile.getByRole('button', { name: '店铺LOGO' }).tap()
  await page.getByRole('button', { name: '从相册中选择' }).tap()
  // Twice as wide as high, so both the limit and the proportions can be checked: 2400 by 1200 must
  // become 1200 by 600, and PNG must become JPEG.
  const photo = sharp({ create: { width: 2400, height: 1200, channels: 3, background: '#2a8' } })
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: await photo.png().toBuffer() })
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect.poll(avatar).not.toBe(before)
  await expect(page.locator('#user_tx__')).toHaveAttribute('src', (await avatar())!)
  // Fetches the picture from the server, without the query of its address, so the size is that of
  // the stored file and not of a preview on the page.
  const stored = await sharp(await (await page.request.get((await avatar())!.split('?')[0]!)).body()).metadata()
  expect(stored).toMatchObject({ format: 'jpeg', width: 1200, height: 600 })
})

test('the cache is emptied, and a newer version is offered and saved once it has come whole', async ({
  signIn,
  server,
}) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  await (await openMine(page)).getByRole('button', { name: '系统设置' }).tap()
  const settings = screenOf(page, 'settings')

  // Gives the app something to clear. The upgrade handler runs only if the database doesn't exist
  // yet in this version, and then creates the store that the file is put into.
  await page.evaluate(async () => {
    const open = indexedDB.open('files')
    open.onupgradeneeded = () => open.result.createObjectStore('files')
    await new Promise((resolve) => (open.onsuccess = resolve))
    open.result
      .transaction('files', 'readwrite')
      .objectStore('files')
      .put(new File(['x'.repeat(5000)], 'a'), 'a')
  })
  await settings.getByRole('button', { name: '清空缓存' }).tap()
  // 5000 bytes are about 4.9 times 1024, and 4 k is expected, so the size is cut down to whole
  // units.
  await expect(page.getByText('清空完成，已清除缓存：4 k')).toBeVisible()

  const checkUpdate = settings.getByRole('button', { name: '检查更新' })
  await answer(page, 'checkVer', { code: '0001', msg: '服务器忙' }, 1)
  await checkUpdate.tap()
  await expect(page.getByText('服务器忙')).toBeVisible()
  await tapAgain(checkUpdate)
  await expect(page.getByText('当前版本已是最新版！')).toBeVisible()
  // The tips are HTML of which only part may survive: the b element must, links and areas must
  // lose their href, and the onerror script must not run. Had it run, the title would be 1, which
  // is checked after the download.
  const update_tips = `更快<br><b>更稳</b><img src="x" onerror="document.title=1" usemap="#m"><a href="https://example.com">
    看看</a><map name="m"><area shape="default" href="https://example.com"></map>`
  await answer(page, 'checkVer', { code: '0000', msg: '', urlx: `${server}/new.apk`, update_tips })
  await checkUpdate.tap()
  const offer = page.getByRole('dialog', { name: '有新版本啦！' })
  await expect(offer.locator('b')).toHaveText('更稳')
  await expect(offer.locator('[href]')).toHaveCount(0)

  // Taken from the front, one for each request: a missing file, an empty one that arrives with
  // status 200, and a whole one. The first two must both count as failed.
  const answers = [{ status: 404 }, { body: '' }, { body: 'package' }]
  await page.route('**/new.apk', (route) => route.fulfill(answers.shift()))
  const update = offer.getByRole('button', { name: '马上更新' })
  // Three answers are there at the start; each failed try uses one, and the loop ends with one
  // left, which is the whole package for the download below.
  while (answers.length > 1) {
    await update.tap()
    await expect(update).toBeEnabled()
    await expect(offer.getByRole('status')).toHaveText('下载失败，请重试一下')
  }
  const saved = page.waitForEvent('download')
  await update.tap()
  expect((await saved).suggestedFilename()).toMatch(/^latest\d+\.apk$/)
  await expect(offer.getByRole('status')).toHaveText('下载完成')
  expect(await page.title()).not.toBe('1')
  await page.goBack()
  await expect(offer).toHaveCount(0)

  // What another host lets no page read, the browser can still fetch.
  const elsewhere = 'https://example.com/new.apk'
  // The header names an origin other than the page's own, so the browser refuses the page's script
  // the content, while opening the address in a window still works.
  const headers = { 'access-control-allow-origin': 'https://example.com' }
  await page.unroute('**/new.apk')
  // Set on the context because the package opens in a popup, which is a page of its own that
  // page.route wouldn't cover.
  await page.context().route(elsewhere, (route) => route.fulfill({ headers, body: 'package' }))
  await answer(page, 'checkVer', { code: '0000', msg: '', urlx: elsewhere })
  await checkUpdate.tap()
  const opened = page.waitForEvent('popup')
  await update.tap()
  await expect((await opened).getByText('package')).toBeVisible()
  await page.goBack()
  await settings.getByRole('button', { name: '清空缓存' }).tap()
  // The cache was emptied earlier in this test, so 0 k shows that the downloads since then have
  // added nothing that counts as cache.
  await expect(page.getByText('清空完成，已清除缓存：0 k')).toBeVisible()
})

test('after a log-out nothing of the user is left, on the phone or for the next one', async ({ signIn }) => {
  const page = await signIn('yipin')
  await standInForPictures(page)
  const chat = await openChat(page, '转转小店')
  // Without a connection the message can't be sent, which leaves the phone holding a text of this
  // user that the log-out has to remove.
  await page.context().setOffline(true)
  await chat.getByLabel('消息').fill('连衣裙只剩两件')
  await chat.getByRole('button', { name: '发送', exact: true }).tap()
  await expect(chat.getByRole('button', { name: '发送失败' })).toBeVisible()
  await page.context().setOffline(false)
  await page.goBack()
  await page.goBack()
  // Visits the other tabs so that they have loaded something of this user; tabs never opened would
  // have nothing to forget and prove little.
  for (const tab of ['关注', '通讯录', '订单']) await page.getByRole('button', { name: tab, exact: true }).tap()
  await openProfile(page)
  await page.goBack()
  await page.getByRole('button', { name: '系统设置' }).tap()
  await page.getByRole('button', { name: '退出' }).tap()
  const login = screenOf(page, 'login')
  await expect(login).toBeVisible()
  // Behind it the tabs begin anew.
  await expect(page.getByRole('heading', { name: '禾栈助手' })).toBeVisible()

  // The same pattern is held against the page, against localStorage and against the page of the
  // next user. 连衣裙 is from the message that failed to send.
  const traces = /衣品工厂店|yipin|13800000001|连衣裙|unsent/
  // Going back closes the login but gives no way in: the next tab tapped must bring it up again.
  await page.goBack()
  await expect(login).toHaveCount(0)
  await page.getByRole('button', { name: '通讯录', exact: true }).tap()
  await expect(login).toBeVisible()
  await expect(page.locator('#app')).not.toContainText(traces)
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(traces)

  await logIn(page, 'xinshou')
  await expect(screenOf(page, 'tab-dianpu').getByText('新手小店')).toBeVisible()
  await expect((await openMine(page)).locator('#toMe')).toContainText('新手小店')
  await expect(page.locator('#app')).not.toContainText(traces)
})

/** Signs in at the login that comes up when a session has ended. */
async function signInAgain(page: Page, who: keyof typeof PHONES) {
  // Code 9991 stands for the ended session and is answered once only, so the sign-in that follows
  // gets the real record. It must be in place before tellPage sets the app going.
  await answer(page, 'getMyDetail_1208', { code: '9991', msg: '登录已失效，请重新登录' }, 1)
  await tellPage(page, 'index1', 'check_dingdan', {})
  await logIn(page, who)
}

test('what somebody had open when their session ended stays for them alone', async ({ signIn }) => {
  const page = await signIn('yipin')
  await standInForPictures(page)
  const profile = await openProfile(page)
  // The same user comes back, so the profile must still be open with its contents; the second
  // sign-in is by somebody else, for whom nothing of it may remain.
  await signInAgain(page, 'yipin')
  await expect(profile).toContainText('yipin_kefu')
  await signInAgain(page, 'xinshou')
  await expect(screenOf(page, 'tab-dianpu').getByText('您尚未发布内容')).toBeVisible()
  await expect(page.locator('#app')).not.toContainText(/衣品工厂店|yipin/)
})

/** The server hears of payments only once the returned function is called, and the user sees that a while later. */
async function holdUpGrade(page: Page) {
  // Shared by the route handler and the returned function: while it is true, records are changed
  // on their way to the page.
  let isLate = true
  const before = { user_grade: 0, user_grade_div__html: '<a id="shengji_huiyuan__div" href="/">升级会员</a>' }
  // Fetches the real record and overwrites just the two grade fields, so the user looks unpaid
  // while the rest stays as the server has it.
  await onCommand(page, 'getMyDetail_1208', async (route) => {
    if (!isLate) return route.fallback()
    await route.fulfill({ json: { ...(await (await route.fetch()).json()), ...before } })
  })
  return async () => {
    isLate = false
    // Taps the tab anew in each round until the grade appears. The short inner timeout keeps one
    // round from using up the whole wait.
    await expect(async () => {
      await page.locator('#tabWode').tap()
      await expect(screenOf(page, 'tab-wode').getByText('年度会员')).toBeVisible({ timeout: 1000 })
    }).toPass()
  }
}

test('a membership is bought once for two taps, and only by a payment', async ({ signIn }) => {
  const page = await signIn('xinshou')
  await page.clock.install()
  await standInForPictures(page)
  const part = '<img src="/ruv/file/offer" width="100%">'
  await answer(page, 'getHtmlInfo__jxrd_shengji', { code: '0000', imgs_info: `${part}<br>${part}` }, 1)
  const mine = await openMine(page)
  // The app's own count of open screens, read from the history entry. It is compared later to know
  // that the way back to the mine tab is complete.
  const depth = () => page.evaluate(() => history.state?.depth)
  const atMine = await depth()
  await mine.getByText('升级会员').tap()
  const centre = screenOf(page, 'tab-wode-huiyuan_shengji')
  // The offer is a picture in parts, which meet.
  const parts = centre.locator('img')
  // Repeated because pictures have no proper size before they load. The lower one must begin where
  // the upper one ends, to within half a pixel, although a br stands between them.
  await expect(async () => {
    const [above, below] = [(await parts.first().boundingBox())!, (await parts.last().boundingBox())!]
    expect(above.height).toBeGreaterThan(100)
    expect(below.y).toBeCloseTo(above.y + above.height, 0)
  }).toPass()
  const buy = centre.getByRole('button', { name: '立即开通' })
  // The first round fails at the order, the second at the payment itself. Both must leave the user
  // without a membership and the button ready for another try.
  for (const [dt, reply] of [
    ['reqPayChartWx____chongzhi___v20180725', { code: '9991', msg: '登录已失效' }],
    ['pay', { stat: 'cancel' }],
  ] as const) {
    await answer(page, dt, reply, 1)
    await buy.tap()
    await readNotice(page.getByText('支付未成功'))
  }

  const seeGrade = await holdUpGrade(page)
  // Counts from here, so the two failed attempts aren't included. The double tap and the purchase
  // tried after the reload may together send one order.
  const orders = countSent(page, 'reqPayChartWx____chongzhi___v20180725')
  await buy.dblclick()
  const onItsWay = page.getByRole('alertdialog').filter({ hasText: '支付成功，会员正在开通' })
  await onItsWay.getByRole('button').tap()
  await expect(centre).toHaveCount(0)

  // Whoever doesn't trust that pays no second time, also after a restart. The way back there would end a reload.
  await expect.poll(depth).toBe(atMine)
  await page.reload()
  await openMine(page)
  await mine.getByText('升级会员').tap()
  await buy.tap()
  await onItsWay.getByRole('button').tap()
  expect(orders()).toBe(1)
  await centre.getByRole('button', { name: '返回' }).tap()
  await seeGrade()
  await expect(mine.getByText('升级会员')).toHaveCount(0)
})

test('a payment whose answer is lost is not taken twice', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const mine = await openMine(page)
  await mine.getByText('升级会员').tap()
  const membership = screenOf(page, 'tab-wode-huiyuan_shengji')
  const buy = membership.getByRole('button', { name: '立即开通' })
  const seeGrade = await holdUpGrade(page)
  const paid: (string | null)[] = []
  // The first attempt is aborted and never reaches the service, the second reaches it but its
  // answer is lost, and later ones pass through. The order number of each is kept for comparison.
  await onCommand(page, 'pay', (route, fields) => {
    paid.push(fields.get('order'))
    // The service hears of the second one, and takes no third.
    return paid.length === 2 ? loseAnswer(route) : paid.length > 2 ? route.fallback() : route.abort()
  })
  await buy.tap()
  const unknown = page.getByRole('alertdialog').filter({ hasText: '没有收到支付结果' })
  await unknown.getByRole('button').tap()
  await membership.getByRole('button', { name: '返回' }).tap()
  await mine.getByText('升级会员').tap()
  // Nobody pays while the server doesn't say whether they have paid already.
  await answer(page, 'getMyDetail_1208', { code: '0001', msg: '服务器忙' }, 1)
  await buy.tap()
  await expect(page.getByText('服务器忙')).toBeVisible()
  // One attempt was made before the loop. Had the tap made while the server was busy also paid,
  // the first round here would find three instead of two.
  for (const times of [2, 3]) {
    await tapAgain(buy)
    await tapAgain(unknown.getByRole('button'))
    await expect(unknown).toHaveCount(0)
    expect(paid).toHaveLength(times)
  }
  // All three attempts must carry the same order number, which is what lets the service recognise
  // a repeat.
  expect(new Set(paid).size).toBe(1)
  await membership.getByRole('button', { name: '返回' }).tap()
  await seeGrade()
})

test('somebody else who signs in before a payment is answered pays for themselves; its own user is told', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  // The returned function isn't used, so the grade stays withheld for the whole test and no
  // purchase is stopped by a membership that shows.
  await holdUpGrade(page)
  const payments = countSent(page, 'pay')
  // The number is the running total of payments sent by both users, not that of the one who is
  // buying.
  async function buy(times: number) {
    await (await openMine(page)).getByText('升级会员').tap()
    await page.getByRole('button', { name: '立即开通' }).tap()
    await expect.poll(payments).toBe(times)
  }
  // In the first round xinshou pays and zhuanzhuan is signed in when the answer comes; zhuanzhuan
  // must then be able to send a payment too. In the second round zhuanzhuan signs in again as the
  // payer, and so gets the notice.
  for (const times of [1, 2]) {
    const answerPayment = await holdUp(page, 'pay')
    await buy(times)
    await signInAgain(page, 'zhuanzhuan')
    answerPayment()
  }
  await page.getByRole('alertdialog').filter({ hasText: '支付成功' }).getByRole('button').tap()

  // The phone's clock was ahead, and is put right.
  await page.clock.setFixedTime(Date.now() - 3 * 3_600_000)
  // The second payment now lies three hours in the phone's future. It must not pass for one still
  // on its way, so a third has to be sent.
  await buy(3)
})

test('a brand keeps its pictures in their places; a refused save says so and loses nothing', async ({ signIn }) => {
  const page = await signIn('yipin')
  const brand = await openPage(page, 'me_dp_detail', 'getMyDpDetail', {}, 'brand')
  // Each picture is one flat colour, by which it can be recognised after the server has stored it.
  async function add(background: string) {
    const chooser = page.waitForEvent('filechooser')
    await brand.getByRole('button', { name: '添加图片' }).tap()
    await page.getByRole('button', { name: '从相册中选择' }).tap()
    const buffer = await sharp({ create: { width: 60, height: 40, channels: 3, background } })
      .png()
      .toBuffer()
    await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer })
  }
  const save = brand.getByRole('button', { name: '保存' })

  await brand.getByLabel('店铺名称').fill('衣品')
  await brand.getByRole('button', { name: '店铺类型' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '微店' }).tap()
  await brand.getByRole('button', { name: '店铺服务' }).tap()
  for (const service of ['三件起批', '7天包换']) await page.getByRole('checkbox', { name: service }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  // Ticked in the other order, so the services are listed in an order of their own and not in that
  // of the taps.
  await expect(brand.getByRole('button', { name: '店铺服务' })).toContainText('7天包换,三件起批')
  for (const [index, colour] of ['#f00', '#0f0'].entries()) {
    await add(colour)
    // Waits for each picture before adding the next, so that red is surely first and green second.
    await expect(brand.getByRole('img')).toHaveCount(index + 1)
  }

  const refused = { status: 400, json: { code: '0001', msg: '店铺名称太短了' } }
  // Refuses one save with status 400 and a message in the body, which must still reach the user.
  // The next save goes to the server with the form as it was.
  await page.route('**/at_new.php', (route) => route.fulfill(refused), { times: 1 })
  await save.tap()
  await expect(page.getByText('店铺名称太短了')).toBeVisible()
  await expect(brand.getByLabel('店铺名称')).toHaveValue('衣品')
  await tapAgain(save)
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect(brand).toHaveCount(0)

  await openPage(page, 'me_dp_detail', 'getMyDpDetail', {}, 'brand')
  await expect(brand.getByRole('button', { name: '店铺类型' })).toContainText('微店')
  await brand.getByRole('button', { name: '移除图片 1' }).tap()
  // Red has left the first place and green holds the second, so blue has to fill the gap and not
  // go to the end.
  await add('#00f')
  await expect(brand.getByRole('img')).toHaveCount(2)
  await save.tap()
  await expect(brand).toHaveCount(0)

  const { dp_pic1_720, dp_pic2_720, dp_pic3_720 } = await ask(page, 'at_new', { dt: 'getUserDetail' })
  expect(dp_pic3_720).toBe('')
  const means = [dp_pic1_720, dp_pic2_720].map(async (address) => {
    const { channels } = await sharp(await (await page.request.get(address)).body()).stats()
    // Turns a picture into three yes-or-no values for red, green and blue. The threshold leaves
    // room for small colour shifts in storing, and the slice drops an alpha channel if there is
    // one. Blue gives false, false, true.
    return channels.slice(0, 3).map(({ mean }) => mean > 200)
  })
  expect(await Promise.all(means)).toEqual([
    [false, false, true],
    [false, true, false],
  ])
})
