/*
 * Writes products (商品), posts (动态) and articles (推文) in the editor, saves them, and counts in the
 * shop what has come of it. A save first sends the item to at_update_sp061122.php and then its
 * pictures, one request each, to upload7.php. Many tests lose, refuse or hold back one of these
 * and save again, so the number of cards and pictures shows whether anything was lost or sent
 * twice. Counters beside the routes decide which request fails, and one request too many would
 * shift all that follow. A session is ended by spoiling userToken in localStorage, after which the
 * next save leads to the login.
 */
import type { Locator, Page, Route } from '@playwright/test'
import { ask, countSent, expect, gate, holdUp, logIn, loseAnswer, onCommand, readNotice, test } from './fixtures'
import { bringKeyboard, openKeyboard } from './keyboard'
import { screenOf, tellPage } from './openPage'
import { choosePictures, somePictures } from './photos'
import { tapAgain, tapTwice } from './touch'

/**
 * The tab brings up a sheet on which the kind is chosen. The heading is awaited so that the caller
 * finds the form in place; it reads 添加 for a new item, where an existing one has 编辑.
 */
async function openEditor(page: Page, kind: '商品' | '动态' | '推文') {
  await page.locator('#tabDianpu').tap()
  await screenOf(page, 'paiNavPai').getByText(kind).tap()
  await expect(page.getByRole('heading', { name: `添加${kind}` })).toBeVisible()
}

const shop = (page: Page) => screenOf(page, 'tab-dianpu')

test('a product with nine pictures and six rows is published, and one of its prices changed', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openEditor(page, '商品')
  await choosePictures(page, 9, '添加图片')
  // The tags have to come back on the card as the characters that were typed.
  await page.getByLabel('描述').fill('羊毛大衣 <b>双面</b>')
  // The comma is dropped on the way: the field holds 1299 when the item is opened again.
  await page.getByLabel('价格(元)').first().fill('1,299')
  await page.getByLabel('库存').first().fill('20')
  await page.getByRole('button', { name: '设置商品规格' }).tap()
  const specs = page.getByRole('dialog')
  // Three sizes here and two colours below make the six rows.
  for (const value of ['S', 'M', 'L']) await specs.getByRole('button', { name: value, exact: true }).tap()
  const colours = specs.getByRole('group', { name: '颜色' }).getByRole('button')
  await colours.nth(0).tap()
  await colours.nth(1).tap()
  await specs.getByRole('button', { name: '确定' }).tap()
  await page.getByRole('button', { name: /^已选规格/ }).tap()
  const prices = page.getByLabel(/价格$/)
  await expect(prices).toHaveCount(6)
  // One tap, and what is typed takes the old price's place.
  await prices.nth(2).tap()
  await page.keyboard.type('319')
  await expect(page.getByRole('img', { name: '图片 9' })).toBeVisible()
  // Set after the rows exist, the common stock must still reach them: the last row has 30 when the
  // item is edited later.
  await page.getByLabel('库存').first().fill('30')
  // As on an iPhone, where a tap on a button doesn't leave the field.
  await page.getByRole('button', { name: '完成' }).dispatchEvent('click')
  // Nine pictures have to be uploaded before this appears, so the usual time limit may not do.
  await expect(page.getByText('发布成功')).toBeVisible({ timeout: 20_000 })

  const card = shop(page).getByRole('article').first()
  await expect(card).toContainText('羊毛大衣 <b>双面</b>')
  await expect(card.getByRole('button', { name: /^图片/ })).toHaveCount(9)

  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  await expect(page.getByRole('heading', { name: '编辑商品' })).toBeVisible()
  // The first row has kept the common price, and only the third has the one typed into it.
  await expect(prices.nth(0)).toHaveValue('1299')
  await expect(prices.nth(2)).toHaveValue('319')
  await expect(page.getByLabel(/库存$/).last()).toHaveValue('30')

  // A model that has gone by mistake, in either way, comes back as it was, but for what has changed for all.
  async function chooseSizes(...sizes: string[]) {
    // Every call starts from an empty choice and takes one colour, so there are as many rows as
    // sizes: L alone gives one, S, M and L give three.
    await page.getByRole('button', { name: '设置商品规格', exact: true }).tap()
    for (const value of sizes) await specs.getByRole('button', { name: value, exact: true }).tap()
    await colours.nth(0).tap()
    await specs.getByRole('button', { name: '确定' }).tap()
    await expect(prices).toHaveCount(sizes.length)
  }
  // With two colours to a size, row 3 is M and row 5 is L, both in the first colour. With one
  // colour left, they come back as rows 2 and 3, which is where 329 and 339 are looked for.
  await prices.nth(2).fill('329')
  await prices.nth(4).fill('339')
  // The two ways to lose a row: by its own button, as M here, and by a new choice that leaves it
  // out, as L alone does to the others.
  await page.getByRole('button', { name: '移除第 3 款' }).tap()
  await chooseSizes('L')
  // Changed while only one row is there. The rows that return must take 40 and not the 30 they had
  // when they went.
  await page.getByLabel('库存').first().fill('40')
  await chooseSizes('S', 'M', 'L')
  await expect(prices.nth(1)).toHaveValue('329')
  await expect(prices.nth(2)).toHaveValue('339')
  await expect(page.getByLabel(/库存$/).last()).toHaveValue('40')

  await prices.nth(0).fill('288')
  // Whoever forwards it at once sends the new price.
  const answer = await holdUp(page, 'getSpSingleLine_0321')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(card).toContainText('￥288')
  // The answer was held back until now, so the card had 288 from the form. When the answer does
  // come, it must not cost the card its pictures.
  answer()
  await expect(card.getByRole('button', { name: /^图片/ })).toHaveCount(9)
})

test('a picture goes only with its cross, and two taps on a cross take one picture or paragraph', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  // On a small screen the pictures are small too, and a finger meant for the picture lands closer
  // to the cross.
  await page.setViewportSize({ width: 320, height: 568 })
  await openEditor(page, '动态')
  await choosePictures(page, 4, '添加图片')
  const pictures = page.getByRole('img', { name: /^图片/ })
  await expect(pictures).toHaveCount(4)
  // Pictures still being prepared could change the layout between measuring and tapping.
  await expect(page.locator('.wait')).toHaveCount(0)
  const { x, y, width, height } = (await pictures.nth(1).boundingBox())!
  // Just off the centre of the second picture, 4 pixels to the right and 4 up. This must not count
  // as a tap on its cross.
  await page.touchscreen.tap(x + width / 2 + 4, y + height / 2 - 4)
  await page.waitForTimeout(400)
  await expect(pictures).toHaveCount(4)
  // After the first tap the next picture moves up under the finger. Four must become three, not
  // two.
  await tapTwice(page.getByRole('button', { name: '移除图片 2' }))
  await page.waitForTimeout(400)
  await expect(pictures).toHaveCount(3)
  await page.goBack()

  await openEditor(page, '推文')
  // The form begins with one paragraph and each round adds another, so there are four, the last
  // one empty. The double tap below must leave three.
  for (const text of ['一', '二', '三']) {
    await page
      .getByLabel(/段内容$/)
      .last()
      .fill(text)
    await page.getByRole('button', { name: '填加段落' }).tap()
  }
  await tapTwice(page.getByRole('button', { name: '删除第 1 段' }))
  await page.waitForTimeout(400)
  await expect(page.getByLabel(/段内容$/)).toHaveCount(3)
})

test('without a network, too, the editor waits for every chosen picture, and names the one that can’t be read', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await openEditor(page, '动态')
  await page.context().setOffline(true)
  // Messages to workers are kept until the page gets a "ready" event, which holds the preparation
  // of the pictures for as long as the test needs.
  await page.evaluate(() => {
    const { postMessage } = Worker.prototype
    const ready = new Promise((resolve) => addEventListener('ready', resolve))
    // A function and not an arrow, because this has to be the worker that the message was meant
    // for.
    Worker.prototype.postMessage = function (question: unknown) {
      void ready.then(() => postMessage.call(this, question))
    }
  })
  const files = await somePictures(3)
  // The bytes are no picture, so reading the second of the three files must fail.
  files[1]!.buffer = Buffer.from('half a picture')
  await choosePictures(page, files, '添加图片')
  const notice = page.getByText('图片准备中')
  await expect(notice).toBeVisible()
  // Neither a tap on the screen nor a step back may put the notice away while pictures are
  // outstanding.
  await page.touchscreen.tap(195, 422)
  await page.goBack()
  await page.waitForTimeout(300)
  await expect(notice).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('ready')))
  await expect(page.getByText('第 2 张图片读取失败')).toBeVisible()
  // The two readable pictures stay; the broken one leaves no gap and takes neither with it.
  await expect(page.getByRole('img', { name: /^图片/ })).toHaveCount(2)
})

test('who has no specifications makes them from the editor, and is led to the row without a price', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  await openEditor(page, '商品')
  await choosePictures(page, 1, '添加图片')
  await page.getByLabel('描述').fill('刚打的字')
  await page.getByLabel('价格(元)').first().fill('99')
  await button('设置商品规格').tap()
  await button('去设置商品规格').tap()
  // The order matters: the specification has to exist before it can get its two values.
  const names = [
    ['新增规格', '尺码'],
    ['增加规格属性', '大'],
    ['增加规格属性', '小'],
  ] as const
  for (const [what, name] of names) {
    await button(what).tap()
    await page.getByRole('alertdialog').getByRole('textbox').fill(name)
    await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap()
    // Each name must be on the screen before the next round opens another dialog.
    await expect(page.getByText(`：${name}`)).toBeVisible()
  }
  // One step back leads from the specifications to the editor, where the new values can be chosen
  // at once.
  await page.goBack()
  for (const name of ['大', '小', '确定']) await button(name).tap()
  await button(/^已选规格/).tap()
  await page.getByLabel('大 价格').fill('')
  // Folds the rows up again. The empty field is out of sight when the save is tried, and the
  // editor has to unfold them to put the focus there.
  await button(/^已选规格/).tap()
  await button('完成').tap()
  await expect(page.getByText('第 2 款型号的价格没有填写')).toBeVisible()
  await expect(page.getByLabel('大 价格')).toBeFocused()
  // The text has survived the way to the other screen and back.
  await expect(page.getByLabel('描述')).toHaveValue('刚打的字')
})

test('the keyboard leaves the tapped line of a long text in view', async ({ page, signIn }) => {
  await bringKeyboard(page)
  await signIn('yipin')
  await openEditor(page, '动态')
  const text = page.getByLabel('描述')
  // Sixty lines make the field longer than the screen, so there is a line at the height that is
  // tapped.
  await text.fill('一行字\n'.repeat(60))
  // Until the screen has slid in, a finger on the left hits what lies behind.
  await text.tap({ trial: true })
  const top = async () => (await text.boundingBox())!.y
  const before = await top()
  await page.touchscreen.tap(100, 760)
  await openKeyboard(page, { height: 480 })
  // The tapped line moves as the field does. If its top goes from 200 to -120, the line goes from
  // 760 to 440, above the keyboard that starts at 480. The second check makes sure that it hasn't
  // been pushed out at the top.
  await expect.poll(async () => 760 + (await top()) - before).toBeLessThan(480)
  expect(760 + (await top()) - before).toBeGreaterThan(100)
})

test('whatever request of a save is lost, nothing typed is, and the item is there once', async ({ signIn }) => {
  const page = await signIn('yipin')
  await page.clock.install()
  // Counts item and picture requests together. The first try is request 1 and the second is 2; the
  // third sends the item as 3 and the pictures as 4 and 5, of which 5 is refused.
  let lost = 0
  // In turn: no answer at all, another network's login page, then the second picture, then a "no".
  await page.route('**/ruv/{at_update_sp061122,upload7}.php', async (route) => {
    const isPicture = route.request().url().includes('upload7')
    lost += 1
    if (lost === 1) return loseAnswer(route)
    // A status of 200 with a page instead of JSON: a success by its status alone, yet it must
    // count as a failure.
    if (lost === 2) return route.fulfill({ contentType: 'text/html', body: '<html>登录 Wi-Fi</html>' })
    if (isPicture && lost === 5) return route.fulfill({ json: { code: '0001', msg: '存不下了' } })
    return route.continue()
  })
  // What stands in the shop isn't known before the first try, and never to its end. There the text may be another one.
  let looks = 0
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', async (route, fields) => {
    // Requests with this field are left alone; only the others are made to fail.
    if (fields.has('dwm')) return route.fallback()
    // The first look at page 0 fails, and so does each request for a later page. The counter goes
    // up for page 0 alone, as the first condition ends the test for other pages.
    if (fields.get('page') !== '0' || !looks++) return route.abort()
    const response = await route.fetch()
    // The list gives the item with other words than were typed, so comparing the text is not
    // enough to find out that the first try has arrived.
    await route.fulfill({ response, body: (await response.text()).replaceAll('今天到货', '今日上新') })
  })
  await openEditor(page, '动态')
  await choosePictures(page, 2, '添加图片')
  await page.getByLabel('描述').fill('今天到货')
  await expect(page.getByRole('img', { name: '图片 2' })).toBeVisible()
  const done = page.getByRole('button', { name: '完成' })
  for (const message of ['添加失败1', '添加失败1', '商品发布成功，但有图片上传失败，请编辑一下']) {
    // A double click must send one save. A second one would move the count and bring the messages
    // out of order.
    await done.dblclick()
    await readNotice(page.getByText(message))
    // The form keeps its text after each of the three failures.
    await expect(page.getByLabel('描述')).toHaveValue('今天到货')
  }
  // Whoever leaves it at that finds it there.
  await page.goBack()
  const cards = shop(page).getByRole('article').filter({ hasText: '今天到货' })
  await expect(cards).toHaveCount(1)
  // The server took the first picture and refused the second.
  await expect(cards.getByRole('button', { name: /^图片/ })).toHaveCount(1)
})

test('a save that hangs gives the form back, and a second try takes no picture away that has arrived', async ({
  page,
  signIn,
}) => {
  await page.clock.install()
  await signIn('yipin')
  let sent = 0
  // Counts uploads over all tries. 1 and 2 arrive, though the reply says odd things; 3 hangs; 4 is
  // aborted; 5 gets through. The last three are the same picture.
  await page.route('**/ruv/upload7.php', async (route) => {
    sent += 1
    // What a server says beside the status is its own matter.
    const words = ['<br />\n<b>Notice</b>: Undefined index', '{"code":200,"msg":"success"}'][sent - 1]
    // The upload does reach the server and its status is kept. Only the body is replaced.
    if (words) return route.fulfill({ response: await route.fetch(), body: words })
    // The last picture of three hangs, and then fails once more.
    if (sent === 3) return
    return sent === 4 ? route.abort() : route.continue()
  })
  let asked = 0
  // The first item request gets no answer at all; later ones go through.
  await page.route('**/ruv/at_update_sp061122.php', (route) => (++asked === 1 ? undefined : route.continue()))
  await openEditor(page, '动态')
  await choosePictures(page, 3, '添加图片')
  await page.getByLabel('描述').fill('三张图')
  await expect(page.getByRole('img', { name: '图片 3' })).toBeVisible()
  const done = page.getByRole('button', { name: '完成' })
  const failure = page.getByText('有图片上传失败')
  const pictures = shop(page).getByRole('article').filter({ hasText: '三张图' }).getByRole('button', { name: /^图片/ })
  // The app keeps in the history state how deep it is, which shows whether a dialog still lies
  // above the editor.
  const depth = () => page.evaluate(() => history.state.depth)
  const editing = await depth()
  // Not much longer than it may stand still: the way back out of the waiting dialog takes real time.
  const wait = () => page.clock.runFor(20_300)
  // Waits for a message, then until the history is back at the editor, and only then lets three
  // seconds pass on the clock. Tapping 完成 any earlier could meet the dialog that is still leaving.
  async function read(words: Locator) {
    await expect(words).toBeVisible()
    await expect.poll(depth).toBe(editing)
    await page.clock.runFor(3000)
  }
  await done.tap()
  // The request must be on its way before the clock is moved, or there would be nothing yet to
  // time out.
  await expect.poll(() => asked).toBe(1)
  await wait()
  await read(page.getByText('添加失败1'))
  await done.tap()
  await expect.poll(() => sent).toBe(3)
  await wait()
  await read(failure)
  await done.tap()
  await read(failure)
  await done.tap()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(pictures).toHaveCount(3)
  // Three uploads in the first round and one in each of the next two. Sending everything again
  // would have made nine.
  expect(sent).toBe(5)
})

test('back stops the pictures of an article, and the next save sends those that are missing', async ({ signIn }) => {
  const page = await signIn('yipin')
  let sent = 0
  let hanging = ''
  // The second of three hangs. The server names its address all the same.
  await page.route('**/ruv/upload7.php', (route) => {
    // Returning nothing for the second upload leaves it open; the others go on.
    if (++sent !== 2) return route.continue()
    // The body holds a picture as well as text. Read as latin1, each byte becomes one character,
    // so the field with the key can be found without harm from the binary part.
    hanging = /name="key"\s+(\w+)/.exec(route.request().postDataBuffer()!.toString('latin1'))![1]!
  })
  await onCommand(
    page,
    'getSpDetail_0111_061122',
    async (route) => {
      const reply = await (await route.fetch()).json()
      // Fills in the address of the second picture only if the server gave none, so the item looks
      // complete although that file never arrived.
      reply.sp0.sp_detail_pic2_720 ||= new URL(`/ruv/file/${hanging}`, page.url()).href
      await route.fulfill({ json: reply })
    },
    1,
  )
  await openEditor(page, '推文')
  await page.getByLabel('标题').fill('秋天怎么穿')
  for (const number of [1, 2, 3]) {
    // The first paragraph is there from the start, so only the second and third have to be added.
    if (number > 1) await page.getByRole('button', { name: '填加段落' }).tap()
    await choosePictures(page, 1, `第 ${number} 段图片`)
    await expect(page.getByRole('img', { name: `图片 ${number}` })).toBeVisible()
  }
  const done = page.getByRole('button', { name: '完成' })
  await done.tap()
  await expect(page.getByText('正在上传第 2 张图片')).toBeVisible()
  // Whoever presses twice doesn't leave the editor.
  for (let press = 0; press < 2; press++) await page.goBack()
  await expect(page.getByText('推文发布成功，但图片上传已停止，请编辑一下')).toBeVisible()
  await expect(page.getByRole('img', { name: /^图片/ })).toHaveCount(3)
  // The third picture was not sent once the second had been stopped.
  expect(sent).toBe(2)
  await expect(page.getByText('正在保存')).toHaveCount(0)
  await done.tap()
  await expect(page.getByText('发布成功', { exact: true })).toBeVisible()
  // Two more, the second and the third. The first had arrived and is not sent again, and the
  // address in the answer doesn't make the second count as sent.
  expect(sent).toBe(4)

  const card = shop(page).getByRole('article').filter({ hasText: '秋天怎么穿' })
  await expect(card).toHaveCount(1)
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  await expect(page.getByRole('img', { name: /^图片/ })).toHaveCount(3)
})

test('what was published without an answer stands in the shop, and so does a photo while another phone adds one', async ({
  browser,
  signIn,
}) => {
  // The same account on two pages. The second page comes from the browser itself and so has a
  // storage and session of its own.
  const phones = [await signIn('yipin'), await signIn('yipin', await browser.newPage())] as const
  const [page] = phones
  const card = (phone: Page) => shop(phone).getByRole('article').filter({ hasText: '没有回音' })
  await openEditor(page, '动态')
  await page.getByLabel('描述').fill('没有回音')
  await page.route('**/ruv/at_update_sp061122.php', loseAnswer, { times: 1 })
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('添加失败1')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  // No second save was made: the card is there because the server got the item, whose answer alone
  // was lost.
  await expect(card(page)).toHaveCount(1)

  // The second phone loaded its list before the item existed.
  await phones[1].reload()
  // Both editors are opened while the item has no picture, so each phone takes its own to be the
  // first.
  for (const phone of phones) {
    await card(phone).getByRole('button', { name: '更多' }).click()
    await phone.getByRole('button', { name: '编辑图文' }).click()
    await expect(phone.getByLabel('描述')).toHaveValue('没有回音')
    await choosePictures(phone, 1, '添加图片')
    await expect(phone.getByRole('img', { name: '图片 1' })).toBeVisible()
  }
  await page.route('**/ruv/upload7.php', (route) => route.abort(), { times: 1 })
  const save = (phone: Page) => phone.getByRole('button', { name: '保存' }).click()
  await save(page)
  const failure = page.getByText('有图片上传失败')
  await expect(failure).toBeVisible()
  // The other phone saves in between, while the first one has yet to repeat its failed upload.
  await save(phones[1])
  await expect(phones[1].getByText('更新成功')).toBeVisible()
  await expect(failure).toBeHidden()
  // Awaited from before the save, to see that the picture is really sent and not taken as done
  // because the item now has one.
  const sent = page.waitForResponse('**/ruv/upload7.php')
  await save(page)
  expect((await sent).ok()).toBe(true)
  await expect(card(page).getByRole('button', { name: /^图片/ })).toHaveCount(1)
})

test('whose phone has ended the client while an item or its picture was being sent is told at the next start, once', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  // The first items get no answer, the last one's picture none.
  await page.route('**/ruv/at_update_sp061122.php', async (route) => void (await route.fetch()), { times: 2 })
  await page.route('**/ruv/upload7.php', () => {})
  // Each row gives the number of pictures, the notice during which the client ends, and what is
  // told at the next start. The words depend on how far the save had come and on whether pictures
  // were part of it.
  for (const [pictures, wait, told] of [
    [0, '正在保存', '上次保存商品时中断了，可能没有保存，请检查一下'],
    [1, '正在保存', '可能没有保存，也可能缺少图片'],
    [1, '正在上传第 1 张图片', '商品发布成功，但有图片上传失败，请编辑一下'],
  ] as const) {
    await openEditor(page, '动态')
    if (pictures) await choosePictures(page, pictures, '添加图片')
    // The text differs in each round, so the shop can't satisfy the check below with the item of
    // an earlier one.
    const text = `${pictures} 张图片还在路上：${wait}`
    await page.getByLabel('描述').fill(text)
    await page.getByRole('button', { name: '完成' }).tap()
    await expect(page.getByText(wait, { exact: true })).toBeVisible()
    // Reloading in the middle of the save stands for a phone that ends the client.
    await page.reload()
    const lost = page.getByText(told)
    await expect(lost).toBeVisible()
    await page.reload()
    // The shop has to be there first. On a page still loading, the message would be hidden in any
    // case.
    await expect(shop(page).getByText(text)).toBeVisible()
    await expect(lost).toBeHidden()
  }
})

test('whoever has read that a save failed is told again if the client ends in the editor, and not before', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const lost = page.getByText('上次保存商品时中断了')
  // Makes a save fail for want of a valid session and signs in again. The editor then stays open
  // with the unsaved item, and the caller decides how it ends.
  const failToPublish = async () => {
    await openEditor(page, '动态')
    await page.getByLabel('描述').fill('新到一批')
    await page.evaluate(() => localStorage.setItem('userToken', 'ended'))
    await page.getByRole('button', { name: '完成' }).tap()
    await logIn(page, 'yipin')
  }
  await failToPublish()
  // They can still try again.
  const tab = await page.context().newPage()
  await tab.goto('/')
  await expect(shop(tab).getByRole('article').first()).toBeVisible()
  await expect(tab.getByRole('alertdialog')).toHaveCount(0)
  await expect(lost).toHaveCount(0)
  // Now the editor itself has ended with the item unsaved, so this start has to tell.
  await page.reload()
  await expect(lost).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').tap()
  await failToPublish()
  // Whoever leaves the editor on purpose has given the item up, and the next start keeps quiet.
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByLabel('描述')).toHaveCount(0)
  await page.reload()
  // Counting before the shop has loaded would find no message either way.
  await expect(shop(page).getByRole('article').first()).toBeVisible()
  await expect(lost).toHaveCount(0)
})

test('a save that the server refuses, as its keys are used up, goes with new ones the next time', async ({
  page,
  signIn,
}) => {
  // A browser that may store nothing lends no locks either.
  await page.addInitScript(() => {
    // Set before signing in, as an init script runs only on pages that are loaded after it was
    // added.
    navigator.locks.request = () => Promise.reject(new DOMException('', 'SecurityError'))
  })
  await signIn('yipin')
  await openEditor(page, '动态')
  await page.getByLabel('描述').fill('新到一批')
  const refusal = { code: '0001', msg: '发布许可已经用过' }
  const used = new Set<string>()
  // Refuses the first save whatever its key, and later ones only if they bring a key seen before.
  // The second try therefore succeeds only with a new canKeyT.
  await page.route('**/ruv/at_update_sp061122.php', (route) => {
    const key = /name="canKeyT"\s+(\w+)/.exec(route.request().postData()!)![1]!
    // Read before the key is added below, or the set would never be empty here.
    const isFirst = used.size === 0
    if (isFirst || used.has(key)) route.fulfill({ json: refusal })
    else route.continue()
    used.add(key)
  })
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText(refusal.msg)).toBeVisible()
  await tapAgain(page.getByRole('button', { name: '完成' }))
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('whoever signs in above the editor, because the session has ended, publishes what stands there', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  await openEditor(page, '动态')
  await page.getByLabel('描述').fill('换个号再发')
  // The server no longer accepts the session, which the app learns only when it saves.
  await page.evaluate(() => localStorage.setItem('userToken', 'ended'))
  await page.getByRole('button', { name: '完成' }).tap()
  // Another account than the one that opened the editor. The text must still be there, and the
  // item goes to the shop of whoever is signed in now.
  await logIn(page, 'zhuanzhuan')
  await expect(page.getByLabel('描述')).toHaveValue('换个号再发')
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(shop(page).getByRole('article').first()).toContainText('换个号再发')
  await expect(page.getByLabel('描述')).toHaveCount(0)

  // Whoever leaves the login once, and then signs in after all, is still the author.
  await openEditor(page, '动态')
  await choosePictures(page, 2, '添加图片')
  await page.getByLabel('描述').fill('登录后再发')
  await expect(page.getByRole('img', { name: '图片 2' })).toBeVisible()
  const editing = await page.evaluate(() => history.state.depth)
  // The item arrives but one of its pictures doesn't, so there is something on the server that the
  // next save has to go on with.
  await page.route('**/ruv/upload7.php', (route) => route.abort(), { times: 1 })
  await tapAgain(page.getByRole('button', { name: '完成' }))
  await expect(page.getByText('有图片上传失败')).toBeVisible()
  await page.evaluate(() => localStorage.setItem('userToken', 'ended'))
  await tapAgain(page.getByRole('button', { name: '完成' }))
  await expect(page.locator('#login')).toBeVisible()
  // Until the waiting dialog has left the history, too, a press of back would be lost.
  await page.waitForFunction((depth) => history.state.depth === depth, editing + 1)
  await page.goBack()
  await expect(page.locator('#login')).toHaveCount(0)
  await tapAgain(page.getByRole('button', { name: '完成' }))
  // The same account as before the session ended. The save must complete the post that is there
  // and not begin another: one card, two pictures.
  await logIn(page, 'zhuanzhuan')
  await tapAgain(page.getByRole('button', { name: '完成' }))
  await expect(page.getByLabel('描述')).toHaveCount(0)
  const post = shop(page).getByRole('article').filter({ hasText: '登录后再发' })
  await expect(post).toHaveCount(1)
  await expect(post.getByRole('button', { name: /^图片/ })).toHaveCount(2)

  // Whoever comes back after somebody else has tried in vain finds what had arrived of their own.
  await openEditor(page, '动态')
  await page.getByLabel('描述').fill('换回来再发')
  const done = page.getByRole('button', { name: '完成' })
  // The first try reaches the server as zhuanzhuan's, but its answer is lost. Then yipin signs in,
  // whose try is aborted and never arrives. Back as zhuanzhuan, the last save has to recognise the
  // item of the first.
  for (const [lose, who] of [
    [loseAnswer, 'yipin'],
    [(route: Route) => route.abort(), 'zhuanzhuan'],
  ] as const) {
    await page.route('**/ruv/at_update_sp061122.php', lose, { times: 1 })
    await tapAgain(done)
    await expect(page.getByText('添加失败1')).toBeVisible()
    await page.evaluate(() => localStorage.setItem('userToken', 'ended'))
    await tapAgain(done)
    await logIn(page, who)
  }
  await tapAgain(done)
  await expect(done).toHaveCount(0)
  // Two cards would mean that the change of accounts had made the editor forget its first try.
  await expect(shop(page).getByRole('article').filter({ hasText: '换回来再发' })).toHaveCount(1)
})

test('an item that is on its way into the editor comes once, however often it is asked for', async ({ signIn }) => {
  const page = await signIn('yipin')
  // The item for the editor is held back, which gives time to ask for it again.
  const answer = await holdUp(page, 'getSpDetail_0111_061122')
  const asked = countSent(page, 'getSpDetail_0111_061122')
  const card = shop(page).getByRole('article').first()
  const more = card.getByRole('button', { name: '更多' })
  await more.tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  await expect.poll(asked).toBe(1)
  // While the first request is out, another tap must not even open the sheet.
  await more.tap()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  answer()
  await page.getByLabel('描述').fill('刚打的字')

  // The server need not name the item that was edited.
  await page.route('**/ruv/at_update_sp061122.php', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, spId: '0' } })
  })
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect(card).toContainText('刚打的字')
  await expect(page.getByLabel('描述')).toHaveCount(0)

  // A script opens the editor anew while an item is being sent: all of that arrives.
  await page.unroute('**/ruv/at_update_sp061122.php')
  const { open, opened } = gate()
  // Uploads wait for the gate, so the editor can be opened anew in the middle of a save.
  await page.route('**/ruv/upload7.php', (route) => opened.then(() => route.continue()))
  await openEditor(page, '动态')
  await choosePictures(page, 1, '添加图片')
  await expect(page.getByRole('img', { name: '图片 1' })).toBeVisible()
  await page.getByLabel('描述').fill('带图的动态')
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('正在上传第 1 张图片')).toBeVisible()
  // Empties the form while the picture is still waiting. The save has to go on with what it was
  // given and not with what the form holds now.
  await tellPage(page, 'fabu_shangpin', 'newSp', { dw: 'wa' })
  await expect(page.getByLabel('描述')).toHaveValue('')
  open()
  await expect(card).toContainText('带图的动态')
  // The picture belongs to the old post and arrives there, although the form had been cleared
  // before it was sent.
  await expect(card.getByRole('button', { name: /^图片/ })).toHaveCount(1)
})

test('an article keeps its pictures with their paragraphs, also after one has gone', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openEditor(page, '推文')
  await page.getByLabel('标题').fill('秋天怎么穿')
  await page.getByLabel('第 1 段内容').fill('一')
  await page.getByRole('button', { name: '填加段落' }).tap()
  await page.getByLabel('第 2 段内容').fill('二')
  await page.getByRole('button', { name: '填加段落' }).tap()
  await page.getByLabel('第 3 段内容').fill('三')
  // Only the third paragraph gets a picture; the first two stay without.
  await choosePictures(page, 1, '第 3 段图片')
  await expect(page.getByRole('img', { name: '图片 3' })).toBeVisible()
  // With the second paragraph gone, the third becomes the second and its picture has to move along
  // with it.
  await page.getByRole('button', { name: '删除第 2 段' }).tap()
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('发布成功')).toBeVisible()

  const card = shop(page).getByRole('article').filter({ hasText: '秋天怎么穿' })
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  // Read back from the server: text 三 and its picture are both number 2, and the first paragraph
  // has not been given a picture.
  await expect(page.getByLabel('第 2 段内容')).toHaveValue('三')
  await expect(page.getByRole('img', { name: '图片 2' })).toBeVisible()
  await expect(page.getByRole('img', { name: '图片 1' })).toHaveCount(0)
  await page.getByLabel('标题').fill('冬天怎么穿')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect(shop(page).getByText('冬天怎么穿')).toBeVisible()
})

/** The cards of a merchant's products in the feed. */
const productsOf = (page: Page, merchant: string) =>
  screenOf(page, 'tab-kanxinkuan').getByRole('article').filter({ hasText: merchant }).filter({ hasText: '商品编号' })

/**
 * Copies a card by its button and the question that follows. An editor or a message may come next,
 * depending on what is copied, so the caller does the waiting.
 */
async function copy(page: Page, card: Locator) {
  await tapAgain(card.getByRole('button', { name: '上架' }))
  await tapAgain(page.getByRole('button', { name: '是的' }))
}

test('another merchant’s product becomes an own one each time that it is copied, and theirs stays', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.clock.install()
  await page.locator('#defaultTab').tap()
  const card = productsOf(page, '南湖鞋包批发').first()
  const save = () => tapAgain(page.getByRole('button', { name: '保存' }))
  // The first copy is saved without trouble. The second has the same text and goes through two
  // failures before it is saved.
  for (const copies of [1, 2]) {
    await copy(page, card)
    await expect(page.getByRole('heading', { name: '编辑商品' })).toBeVisible()
    await page.getByLabel('描述').fill('我也有这双\n两个颜色')
    if (copies === 2) {
      // The one that is there already is not what this form has sent.
      for (const lose of [(route: Route) => route.abort(), loseAnswer]) {
        await page.route('**/ruv/at_update_sp061122.php', lose, { times: 1 })
        await save()
        await readNotice(page.getByText('添加失败1'))
      }
    }
    await save()
    await readNotice(page.getByText('保存成功'))
  }
  await expect(screenOf(page, 'tab-kanxinkuan').getByText('我也有这双')).toHaveCount(0)
  await page.locator('#tabDianpu').tap()
  // One for each round. Three would be a doubled save, one would be a second copy mistaken for the
  // first.
  await expect(shop(page).getByText('我也有这双')).toHaveCount(2)
})

test('a copied post is there once though no list came before it, and a product that says the same stays', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.locator('#defaultTab').tap()
  const feed = screenOf(page, 'tab-kanxinkuan')
  const save = page.getByRole('button', { name: '保存' })
  await copy(page, productsOf(page, '南湖鞋包批发').first())
  // The same words as in the post below, so that text alone can't tell the two apart.
  await page.getByLabel('描述').fill('两个颜色都到货了')
  await save.tap()
  await expect(save).toHaveCount(0)

  await feed.getByRole('button', { name: '动态' }).tap()
  // Without this list the app can't know what stood in the shop before the post was sent.
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', (route) => route.abort(), 1)
  await copy(page, feed.getByRole('article').first())
  await page.getByLabel('描述').fill('两个颜色都到货了')
  // The post arrives and only its answer is lost, so the second save must not add another.
  await page.route('**/ruv/at_update_sp061122.php', loseAnswer, { times: 1 })
  await save.tap()
  await expect(page.getByText('添加失败1')).toBeVisible()
  await tapAgain(save)
  await expect(save).toHaveCount(0)
  await page.locator('#tabDianpu').tap()
  const cards = shop(page).getByRole('article').filter({ hasText: '两个颜色都到货了' })
  await expect(cards).toHaveCount(2)
  // Only the product carries an article number. The other card is the post, so neither has
  // replaced the other.
  await expect(cards.filter({ hasText: '商品编号：NH' })).toHaveCount(1)
})

test('an article that the server has copied, though its answer was lost, is not copied by the next tap', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.clock.install()
  await page.locator('#defaultTab').tap()
  const feed = screenOf(page, 'tab-kanxinkuan')
  await feed.getByRole('button', { name: '推文' }).tap()
  const card = feed.getByRole('article').first()
  const title = await card.locator('.card-title').innerText()
  // A server may do it without a word.
  await onCommand(page, 'getSpDetail_0111', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, msg: null } })
  })
  await onCommand(page, 'getSpDetail_0111', loseAnswer, 1)
  // Nobody says before the first try what is in the shop.
  await onCommand(page, 'getXinKuanFromAuser_ALL_GUANZHU', (route) => route.abort(), 1)
  // Whoever wants a second one all the same gets it.
  for (const told of ['网络连接故障', '这篇推文已经在您的店铺里', '已添加到您的店铺']) {
    await copy(page, card)
    await readNotice(page.getByText(told))
    if (told !== '网络连接故障') continue
    // The phone ends the client.
    await page.reload()
    await page.locator('#defaultTab').tap()
    await feed.getByRole('button', { name: '推文' }).tap()
    await expect(card.locator('.card-title')).toHaveText(title)
  }
  await page.locator('#tabDianpu').tap()
  // One from the first tap and one from the third.
  await expect(shop(page).getByText(title)).toHaveCount(2)
})

test('a copy whose answer doesn’t come keeps no other item from it, and of one that is gone the server’s words are told', async ({
  browser,
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.locator('#defaultTab').tap()
  const cards = productsOf(page, '衣品工厂店')
  // The question whether the first item may be added stays open for good.
  await onCommand(page, 'checkIfCanAdd', () => {}, 1)
  await copy(page, cards.nth(0))
  await copy(page, cards.nth(1))
  // The second item opens although the first is still waiting for its answer.
  await expect(page.getByRole('heading', { name: '编辑商品' })).toBeVisible()
  await page.goBack()

  const spId = (await cards.nth(1).getAttribute('id'))!.replace('spLineX_', '')
  // The owner deletes the item from a session of their own, so the card in the other merchant's
  // feed remains and can still be tapped.
  const owner = await signIn('yipin', await browser.newPage())
  await ask(owner, 'at_new', { dt: 'doDelIt', spId })
  await copy(page, cards.nth(1))
  await expect(page.getByText('没有找到这个内容，可能已经被删除')).toBeVisible()

  // A server may answer with nothing at all.
  await onCommand(page, 'getSpDetail_0111_061122', (route) => route.fulfill({ json: { code: '017', c: 0 } }))
  const feed = screenOf(page, 'tab-kanxinkuan')
  await feed.getByRole('button', { name: '推文' }).tap()
  await feed.locator('.card-title').first().tap()
  await expect(page.getByText('网络不畅，再试一下？')).toBeVisible()
})
