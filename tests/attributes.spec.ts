/*
 * Drives the pages where a merchant keeps labels, specifications, tags and an item's category, and
 * reads from the screen what a user would see. Each test signs in and puts handlers on single
 * commands, which make up an answer, hold it back, lose it or pass the request on to the server.
 * Some handlers read variables that the test changes between two taps, so the order of those lines
 * decides what a request meets. Much of this is about two answers that can arrive in either order,
 * or about a change that the server has made without the page learning of it.
 */
import type { Page, Route } from '@playwright/test'
import { ask, countSent, expect, fieldsOf, holdUp, loseAnswer, onCommand, test } from './fixtures'
import { bringKeyboard, openKeyboard } from './keyboard'
import { openPage, screenOf } from './openPage'
import { tapAgain } from './touch'

test('a label on its way shows that, and can’t be added twice; a number is a name, too', async ({ page, signIn }) => {
  await bringKeyboard(page)
  await signIn('xinshou')
  // The first name is a number in the JSON, not a string, and the second row has an id but no name
  // at all.
  const json = { code: '918', msg: '', c: 2, wdlb0: { fenlei_id: 1, fenlei_name: 2026 }, wdlb1: { fenlei_id: 2 } }
  // The list is the same each time it is asked for and lacks 春款, so the label that appears later
  // can't come from loading the list again.
  await onCommand(page, 'getUserLeiBie', (route) => route.fulfill({ json }))
  // The answer to newLeiBie stays away until answer() is called below. What is checked in between
  // is the state while saving.
  const answer = await holdUp(page, 'newLeiBie')
  const labels = await openPage(page, 'sp_leibie_user', 'sp_user_fenlei_show', { chosen: [] })
  await expect(labels.getByRole('checkbox', { name: '2026' })).toBeVisible()
  const add = labels.getByRole('button').last()
  await add.tap()
  const question = page.getByRole('alertdialog')
  // The input method waits for a word to be confirmed, which an iPhone's tap on a button doesn't do.
  await question.getByRole('textbox').focus()
  const inputMethod = await page.context().newCDPSession(page)
  // Leaves the two characters as an open composition with the caret behind them. A plain fill()
  // would enter finished text.
  await inputMethod.send('Input.imeSetComposition', { text: '春款', selectionStart: 2, selectionEnd: 2 })
  const save = question.getByRole('button', { name: '确定' })
  await openKeyboard(page, { height: 480 })
  // The button's position is read again until it has moved up, since the dialog may need a moment
  // after the keyboard opens.
  await expect.poll(async () => (await save.boundingBox())!.y).toBeLessThan(430)
  // A bare click event brings no touch and no change of focus with it, so the composition is still
  // open when the dialog is confirmed.
  await save.dispatchEvent('click')
  await expect(add).toBeDisabled()
  await expect(labels.getByRole('status', { name: '正在保存' })).toBeVisible()
  answer()
  await expect(labels.getByRole('checkbox', { name: '春款' })).toBeVisible()
  await expect(add).toBeEnabled()
})

/** The two lists of names that a merchant keeps: how each opens, and its commands. */
const LISTS = [
  {
    open: (page: Page) => openPage(page, 'sp_leibie_user', 'sp_user_fenlei_show', { chosen: [] }),
    load: 'getUserLeiBie',
    add: 'newLeiBie',
    remove: 'delLeiBie',
  },
  {
    open: (page: Page) => openPage(page, 'tab-wode-guige', 'sp_user_guige_show', {}),
    load: 'getUserGuiGe__and_zhi',
    add: 'newGuiGe',
    remove: 'delGuiGe',
  },
] as const

/**
 * Expects the question to be open already, and returns after the tap without waiting for the
 * dialog to close or for an answer.
 */
async function enterName(page: Page, name: string) {
  await page.getByRole('alertdialog').getByRole('textbox').fill(name)
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap()
}

test('names whose answers were lost are there once, or gone, also when the list got no answer either', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  for (const { open, load, add, remove } of LISTS) {
    // Each round has flags of its own. The handlers read them when a request comes, so a new value
    // counts from the next request on.
    let isDead = false
    await onCommand(page, load, (route) => (isDead ? route.abort() : route.fallback()))
    const screen = await open(page)
    const addName = async (name: string) => {
      await screen.getByRole('button', { name: /^新增/ }).tap()
      await enterName(page, name)
    }
    const removeName = async (name: string) => {
      await screen.getByRole('button', { name: `编辑${name}` }).tap()
      await page.getByRole('button', { name: '删除' }).tap()
    }
    let loses = true
    for (const dt of [add, remove]) await onCommand(page, dt, (route) => (loses ? loseAnswer(route) : route.fallback()))

    // The server stores the name but its answer is lost. The list can still be loaded, and that is
    // how the name gets onto the screen.
    await addName('春款')
    await expect(screen.getByText('春款')).toBeVisible()

    // Has to be called before the tap that leads to the request, because waitForEvent sees only
    // what happens after it was called.
    const listFails = () =>
      page.waitForEvent('requestfailed', { predicate: (request) => fieldsOf(request).get('dt') === load })
    // Now neither the answer nor the list gets through: 夏款 is stored, and the page can't know it.
    isDead = true
    let failure = listFails()
    await addName('夏款')
    await failure
    await expect(screen.getByRole('button').last()).toBeEnabled()
    // The second attempt does get its answer, but the page asks for the list after it as well, and
    // that still fails.
    loses = false
    failure = listFails()
    await addName('夏款')
    await failure
    await expect(screen.getByRole('button').last()).toBeEnabled()
    isDead = false
    // The third attempt is the first after which the list can be loaded. Three attempts for 夏款
    // must leave one entry.
    await addName('夏款')
    await expect(screen.getByRole('button').last()).toBeEnabled()
    await expect(screen.getByText('夏款')).toHaveCount(1)

    loses = isDead = true
    // Switches the list to editing. Only then does each row have the button that removeName looks
    // for, such as 编辑春款.
    await screen.getByRole('button', { name: /^编辑/ }).tap()
    failure = listFails()
    await removeName('春款')
    await failure
    // With the list out of reach as well, the row stays and can be used again, so that the removal
    // can be repeated.
    await expect(screen.getByRole('button', { name: '编辑春款' })).toBeEnabled()
    loses = isDead = false
    // The name went from the server at the first attempt. Removing it once more has to clear the
    // row, without a message that it wasn't found.
    await removeName('春款')
    await expect(screen.getByText('春款')).toHaveCount(0)
    await expect(page.getByText('没有找到')).toHaveCount(0)
    await page.goBack()
    await expect(screen).toHaveCount(0)
  }
})

test('an item’s tags are saved with it and ticked the next time, as is a label from another phone', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const card = screenOf(page, 'tab-dianpu').locator('article').first()
  const editor = screenOf(page, 'fabu_shangpinD')
  const tags = screenOf(page, 'SP_WA_TAG')
  // The first round finds the tag without a tick, sets it and saves. The second opens the same
  // item again and has to find it ticked.
  for (const isSaved of [false, true]) {
    await card.getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '编辑图文' }).tap()
    await editor.getByText('系统标签').tap()
    const tag = tags.getByRole('checkbox').nth(1)
    await expect(tag).toBeChecked({ checked: isSaved })
    // check() leaves a ticked box as it is, so the same steps serve both rounds.
    await tag.check()
    await tags.getByRole('button', { name: '确定' }).tap()
    await tapAgain(editor.getByRole('button', { name: '保存' }))
    await expect(editor).toHaveCount(0)
  }

  // Older items have the titles alone: the server knows which those are. This one has also got a label on another phone.
  const { fenlei_id } = await ask(page, 'at_new', { dt: 'newLeiBie', fenlei_name: '直播款' })
  // The item comes from the server as usual, and only two fields of sp0 are replaced before the
  // page gets it.
  await onCommand(page, 'getSpDetail_0111_061122', async (route) => {
    const reply = await (await route.fetch()).json()
    Object.assign(reply.sp0, { sp_sys_fengge_tags_id: '', sp_fenlei_DB: fenlei_id })
    await route.fulfill({ json: reply })
  })
  // Held back from before the editor opens, so that the list of labels is still on its way when
  // the user goes to look for it.
  const answer = await holdUp(page, 'getUserLeiBie')
  const loaded = countSent(page, 'getUserLeiBie')
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '编辑图文' }).tap()
  await editor.getByText('系统标签').tap()
  await expect(tags.getByRole('checkbox').nth(1)).toBeChecked()
  await page.goBack()

  // Whoever looks for the label before it is there waits for one answer.
  const ownLabels = editor.getByRole('button', { name: '我的标签' })
  await ownLabels.tap()
  await expect.poll(loaded).toBe(2)
  answer()
  await expect(page.getByRole('checkbox', { name: '直播款' })).toBeChecked()
  // Counted once more after the answer: looking at the labels must not have led to a third
  // request.
  expect(loaded()).toBe(2)
  await page.goBack()
  // The item carries only the label's id. Its name can be shown here once the list has come.
  await expect(ownLabels).toContainText('直播款')
})

test('a value that is added while the list loads stands there once, whichever answer comes first', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  const screen = await openPage(page, 'tab-wode-guige', 'sp_user_guige_show', {})
  const addSpec = screen.getByRole('button').last()
  const addValue = async (name: string) => {
    await screen.getByRole('button', { name: '增加规格属性' }).first().tap()
    await enterName(page, name)
  }
  // When set, it takes the next request for the list and is then cleared, so that one request is
  // held and later ones pass.
  let hold: ((route: Route) => void) | undefined
  // A new specification never reaches the server. It serves only to make the page ask for the
  // list.
  await onCommand(page, 'newGuiGe', (route) => route.abort())
  await onCommand(page, 'getUserGuiGe__and_zhi', (route) => {
    if (!hold) return route.fallback()
    hold(route)
    hold = undefined
  })
  /** After a change without an answer the list is asked for. Gives that question. */
  async function startLoading() {
    await expect(addSpec).toBeEnabled()
    // The promise's function runs at once, so `hold` is in place before the tap that makes the
    // page ask.
    const asked = new Promise<Route>((resolve) => (hold = resolve))
    await addSpec.tap()
    await enterName(page, '季节')
    return asked
  }

  // First order: the list's answer overtakes the answer to the added value.
  const first = await startLoading()
  await onCommand(page, 'newGuiGeZhi', async (route, fields) => {
    // The server stores the value before the held list request goes on, so that list already
    // contains 浅灰. The answer to the addition comes after it and must not add a second one.
    const response = await route.fetch()
    // Only for the first value: `first` has been dealt with after that, and a route can't be
    // continued twice.
    if (fields.get('gui_ge_zhi_name') === '浅灰') {
      await first.continue()
      await expect(screen.getByText('浅灰')).toBeVisible()
    }
    await route.fulfill({ response })
  })
  await addValue('浅灰')
  await expect(page.getByText('属性已添加')).toBeVisible()
  await expect(screen.getByText('浅灰')).toHaveCount(1)

  const second = await startLoading()
  // Second order: this list is read before 深灰 is added and therefore lacks it, but it is delivered
  // when the value already stands on the screen. It must neither remove the value nor lead to a
  // second one.
  const response = await second.fetch()
  await addValue('深灰')
  await expect(screen.getByText('深灰')).toBeVisible()
  await second.fulfill({ response })
  // The button is enabled again when loading is over. Counting earlier would say nothing about the
  // late list.
  await expect(addSpec).toBeEnabled()
  await expect(screen.getByText('深灰')).toHaveCount(1)
})

test('the labels of an item stay chosen while the shop’s new name is on its way', async ({ signIn }) => {
  const page = await signIn('yipin')
  let save = () => {}
  // Keeps the request and stores how to let it go. Until save() is called, the new name hasn't
  // reached the server.
  await onCommand(page, 'updateUserInfo_1214', (route) => void (save = () => route.continue()))
  const form = await openPage(page, 'meUpdate', 'update', { dw: 'userNickName' })
  await form.getByRole('textbox').fill('衣品坊')
  await form.getByRole('button', { name: '保存' }).tap()
  await page.goBack()
  const labels = await openPage(page, 'sp_leibie_user', 'sp_user_fenlei_show', { chosen: ['1'] })
  await expect(labels.getByRole('checkbox', { checked: true })).toHaveCount(1)
  // From here on the list gets no answer, so the tick at the end can't be owed to a list that was
  // loaded again.
  await onCommand(page, 'getUserLeiBie', () => {})
  save()
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect(labels.getByRole('checkbox', { checked: true })).toHaveCount(1)
})

test('of many specifications those show their values that are opened or hold a tick', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const list = Array.from({ length: 11 }, (_, index) => ({
    ugg_id: index + 1,
    ugg_gui_ge_name: `款式${index + 1}`,
    guige_zhi_count: 1,
    // Values before it have been deleted.
    guige_zhi: { 2: { uggz_id: index + 1, uggz_zhi_name: `值${index + 1}` } },
  }))
  const json = { code: '918', msg: '', c: list.length, list }
  await onCommand(page, 'getUserGuiGe__and_zhi', (route) => route.fulfill({ json }))
  const picker = await openPage(page, 'webview_float_select_guige_piliang', 'showFloatInit', { tipTitle: '设置规格' })
  const last = picker.getByRole('button', { name: '款式11' })
  const value = picker.getByRole('button', { name: /^值/ })
  await last.tap()
  // Eleven specifications have a value each, but only the opened one shows it.
  await expect(value).toHaveText(['值11'])
  await value.tap()
  // A tap on the title can't hide a value that is ticked. Once the tick is off, the next tap on
  // the title hides it.
  await tapAgain(last)
  await expect(value).toHaveAttribute('aria-pressed', 'true')
  await tapAgain(value)
  await tapAgain(last)
  await expect(value).toHaveCount(0)

  // The handler sends this same object, so the change reaches the next request. `list` still has
  // eleven entries, but `c` says 10, and ten are shown.
  json.c = 10
  await page.goBack()
  await expect(picker).toHaveCount(0)
  const manager = await openPage(page, 'tab-wode-guige', 'sp_user_guige_show', {})
  await expect(manager.getByText('属性：')).toHaveCount(10)
})

test('whoever taps the item’s category learns why the server doesn’t give the list, and gets it once it does', async ({
  signIn,
}) => {
  const page = await signIn('yipin')
  // Read at each request. The refusal carries no categories, so those seen at the end come from a
  // request made after the flag has changed.
  let isBusy = true
  const json = { code: '0001', msg: '类目正在更新' }
  await onCommand(page, 'getUserZhuYing_sub_0718', (route) => (isBusy ? route.fulfill({ json }) : route.fallback()))
  const editor = await openPage(page, 'fabu_shangpin', 'newSp', { dw: 'sp' })
  const category = editor.getByRole('button', { name: '商品分类' })
  await category.tap()
  await expect(page.getByText(json.msg)).toBeVisible()
  isBusy = false
  await tapAgain(category)
  await expect(page.getByText('服饰鞋包')).toBeVisible()
})

test('a category with none below it can be chosen, too', async ({ signIn }) => {
  const page = await signIn('yipin')
  const clothes = { value: '8', text: '服饰', children: [{ value: '81', text: '女装' }] }
  // The categories come as an object with the keys 1 and 2, not as an array, and the first has no
  // list below it.
  const json = {
    code: '0000',
    msg: '',
    userZhuYing_sub: { 1: { value: '7', text: '虚拟商品', children: '' }, 2: clothes },
  }
  await onCommand(page, 'getUserZhuYing_sub_0718', (route) => route.fulfill({ json }))
  const editor = await openPage(page, 'fabu_shangpin', 'newSp', { dw: 'sp' })
  const category = editor.getByRole('button', { name: '商品分类' })
  // What is tapped on the first wheel, and what the button shows afterwards. With 服饰 its only
  // child 女装 is taken along without a tap of its own.
  for (const [first, shown] of [
    ['虚拟商品', '虚拟商品'],
    ['服饰', '服饰 女装'],
  ] as const) {
    await tapAgain(category)
    const wheels = page.getByRole('dialog')
    await wheels.getByText(first).tap()
    // The wheel has to come to rest on the tapped entry before the choice is confirmed, or the
    // entry before it could be taken.
    await expect(wheels.locator('.van-picker-column__item--selected').first()).toHaveText(first)
    await wheels.getByRole('button', { name: '确定' }).tap()
    await expect(category).toContainText(shown)
  }
})
