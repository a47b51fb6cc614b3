/*
 * Plays through registering, resetting a forgotten password, changing one while signed in, and
 * asking for SMS codes. Most tests enter through the login screen with open and type with fill;
 * the rest of the control lies in requests caught by command, which are counted, held up, aborted
 * or robbed of their answer. Such a trap has to be in place before the tap that sends the request.
 * Whether somebody is signed in is read from the token in localStorage, which is 'toReg' as long
 * as nobody is.
 */
import type { Page } from '@playwright/test'
import { countSent, expect, holdUp, logIn, loseAnswer, onCommand, PHONES, SMS_CODE, test } from './fixtures'
import { openPage, screenOf } from './openPage'
import { tapAgain } from './touch'

const token = (page: Page) => page.evaluate(() => localStorage.getItem('userToken'))

/** Opens one of the login screen's ways in for those who can't log in. */
async function open(page: Page, link: string, id: string) {
  await page.goto('/')
  // The reset test later expects this field to be empty, which proves something only because text
  // was put there first.
  await page.locator('#password').fill('tried')
  // A key: after a tap, another one in the same place would count for nothing, and the form's own button may lie there.
  await page.getByRole('button', { name: link }).press('Enter')
  // A locator looks its element up anew at each use, so it may be returned before the screen is
  // there, and can later show that the screen has gone.
  return screenOf(page, id)
}

/**
 * The keys are element ids, filled in the order of the object. Filling replaces what a field held,
 * so a later call may correct one field and leave the others alone.
 */
async function fill(page: Page, id: string, fields: Record<string, string>) {
  for (const [name, text] of Object.entries(fields)) await screenOf(page, id).locator(`#${name}`).fill(text)
}

/**
 * The order of the keys counts: the registration test pairs them by index with the messages for
 * missing fields.
 */
const newUser = { userMobile: '13800000099', yzm: SMS_CODE, userPwd1: 'abc12345', userNickName: '小店' }

test('a new user registers with an SMS code, follows a supplier and is signed in', async ({ page }) => {
  const reg = await open(page, '注册账号', 'reg')
  const submit = reg.getByRole('button', { name: '注册', exact: true })
  const missing = ['请输入手机号码', '请输入验证码', '请输入密码', '请输入昵称']
  // Each round submits while this field and those after it are empty, and expects the message for
  // the first gap. In round 1 the phone number is there, so '请输入验证码' must appear before the code
  // is typed. After the last round all four are filled, but not yet sent.
  for (const [index, [name, text]] of Object.entries(newUser).entries()) {
    await submit.tap()
    await expect(page.getByText(missing[index]!)).toBeVisible()
    await fill(page, 'reg', { [name]: text })
    // Only the first round goes on from here: the code can be asked for once the number is there,
    // and before the next round needs it.
    if (name !== 'userMobile') continue
    await reg.getByRole('button', { name: '获取验证码' }).tap()
    await expect(page.getByText('短信验证码已发送, 请留意查收。')).toBeVisible()
  }
  await fill(page, 'reg', { jxhao: 'yipin' })
  // Blocked before the submit, so that the profile that follows meets the failure as soon as it
  // loads.
  await page.route('**/at_get.php', (route) => route.abort())
  await submit.tap()
  await expect(page.getByRole('alertdialog')).toContainText('衣品工厂店')
  await page.getByRole('button', { name: '确定' }).tap()
  // The token has changed before the profile is completed, so the account is signed in from here
  // on.
  expect(await token(page)).not.toBe('toReg')

  // The profile is the last step: the nickname counts even when the rest doesn't load, and there is no way back.
  const profile = screenOf(page, 'meX')
  await expect(profile.getByRole('heading', { name: '完善店铺信息' })).toBeVisible()
  await page.goBack()
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('小店')
  await page.unroute('**/at_get.php')
  await profile.getByRole('button', { name: '完成' }).tap()
  for (const id of ['meX', 'login', 'reg']) await expect(screenOf(page, id)).toHaveCount(0)

  // The shop is there without the publishing sheet, then a hint where to publish.
  const hint = page.getByText('点这里发布商品')
  await expect(hint).toBeVisible()
  await page.touchscreen.tap(195, 500)
  await expect(hint).toBeHidden()
  await page.getByRole('button', { name: '发布' }).tap()
  await expect(screenOf(page, 'paiNavPai')).toContainText('推文')
})

test('a refused registration keeps what was typed, and two taps ask once', async ({ page }) => {
  const reg = await open(page, '注册账号', 'reg')
  // The later keys win over the spread: number and code are replaced, password and nickname stay
  // those of newUser.
  const typed = { ...newUser, userMobile: PHONES.yipin, yzm: '000000' }
  await fill(page, 'reg', typed)
  const sent = countSent(page, 'userReg133')
  // Holding the answer keeps the form in its sending state, long enough for the second click and
  // the Enter key to fall into it.
  const answer = await holdUp(page, 'userReg133')
  await reg.getByRole('button', { name: '注册', exact: true }).dblclick()
  await expect(reg.getByRole('button', { name: '正在注册…' })).toBeDisabled()
  // Enter in a field is another way to submit a form, besides the button that is disabled by now.
  await reg.locator('#userNickName').press('Enter')
  answer()
  // The button's return shows that the refusal has been dealt with. Counting requests or reading
  // the fields earlier would prove less.
  await expect(reg.getByRole('button', { name: '注册', exact: true })).toBeEnabled()
  expect(sent()).toBe(1)
  for (const [name, text] of Object.entries(typed)) await expect(reg.locator(`#${name}`)).toHaveValue(text)
  expect(await token(page)).toBe('toReg')
})

test('what needs a network says so without one', async ({ page }) => {
  const reset = await open(page, '忘记密码', 'forget_password')
  await reset.locator('#userMobile').fill(PHONES.zhuanzhuan)
  // Only now, since the page and this screen had to load over the network first.
  await page.context().setOffline(true)
  await reset.locator('#resetPwd').tap()
  await expect(page.getByRole('alertdialog')).toContainText('网络连接故障, 重新试一下')
  await page.getByRole('button', { name: 'OK' }).tap()
  await expect(reset.locator('#userMobile')).toHaveValue(PHONES.zhuanzhuan)
})

test('one SMS code a minute, also when the request fails', async ({ page }) => {
  // Installed before the page loads, so that the countdown runs on this clock and a minute needn't
  // be waited for.
  await page.clock.install()
  const reset = await open(page, '忘记密码', 'forget_password')
  const button = reset.locator('#yzmSend')
  await expect(button).toHaveText('发送验证码')
  const sent = countSent(page, 'getYzm_0217')
  await onCommand(page, 'getYzm_0217', (route) => route.abort())
  await button.tap()
  await expect(button).toHaveText('60 s')
  // 60 s less 59 s leaves the last second, in which the button must still be locked.
  await page.clock.runFor(59_000)
  await expect(button).toHaveText('1 s')
  await expect(button).toBeDisabled()
  await page.clock.runFor(1000)
  await expect(button).toHaveText('获取验证码')
  // Counted before the next tap, which is free to send a second request.
  expect(sent()).toBe(1)
  await button.tap()
  await expect(button).toHaveText('60 s')

  // The phone's clock was ahead, and is put right.
  await page.clock.setSystemTime(Date.now() - 7_200_000)
  await page.clock.runFor(2000)
  // A countdown measured against the old clock time would now show more than 7200 s. The pattern
  // takes two digits only, such as 58 s.
  await expect(button).toHaveText(/^\d\d s$/)
})

test('whoever leaves while an SMS code is asked for still hears what became of it', async ({ page }) => {
  const reset = await open(page, '忘记密码', 'forget_password')
  await reset.locator('#userMobile').fill(PHONES.zhuanzhuan)
  const answer = await holdUp(page, 'getYzm_0217')
  await reset.locator('#yzmSend').tap()
  await page.goBack()
  await expect(reset).toHaveCount(0)
  // Released only after the screen is gone, which is why the message is looked for on the page and
  // not within reset.
  answer()
  await expect(page.getByText('短信验证码已发送, 请留意查收。')).toBeVisible()
})

test('a forgotten password is replaced by a new one, which signs in', async ({ page }) => {
  const reset = await open(page, '忘记密码', 'forget_password')
  const submit = reset.locator('#resetPwd')
  const fields = { userMobile: PHONES.zhuanzhuan, userPwd1: 'new12345', userPwd2: 'other123', yzm: SMS_CODE }
  await fill(page, 'forget_password', fields)
  await reset.locator('#yzmSend').tap()
  await expect(reset.locator('#yzm')).toBeFocused()
  await expect(page.getByText('短信验证码已发送, 请留意查收。')).toBeVisible()

  // The two passwords differ, so this submit must change nothing: the fields stay and nobody is
  // signed in.
  await submit.tap()
  await expect(submit).toBeEnabled()
  await expect(reset.locator('#userPwd1')).toHaveValue('new12345')
  expect(await token(page)).toBe('toReg')

  // Only the repeated password is corrected. No second code is asked for, so the refused submit
  // must not have cost the first one.
  await fill(page, 'forget_password', { userPwd2: 'new12345' })
  await submit.tap()
  await expect(reset).toHaveCount(0)
  await expect(page.locator('#password')).toHaveValue('')
  expect(await token(page)).not.toBe('toReg')

  // Back from the login screen is the way in now, too.
  await page.goBack()
  await expect(screenOf(page, 'tab-dianpu').getByText('转转小店').first()).toBeVisible()

  // The reset has signed in by itself. Without its session, only the new password can open the
  // shop, which proves that the server has taken it.
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await fill(page, 'login', { account: PHONES.zhuanzhuan, password: 'new12345' })
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await expect(screenOf(page, 'login')).toHaveCount(0)
})

test('a password that was changed though the answer was lost counts as changed at the next try', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  const form = await openPage(page, 'me_update_pwd', 'me_update_pwd', {})
  const submit = form.getByRole('button', { name: '提交' })
  await fill(page, 'opened', { pwd0: 'demo124', pwd1: 'new12345', pwd2: 'new12345' })
  // A wrong one costs one of the few tries, not two.
  const tries = [countSent(page, 'updatePwd'), countSent(page, 'dtUserLogin_0329')]
  await submit.tap()
  await expect(page.getByText(/原密码不正确/)).toBeVisible()
  await expect(submit).toBeEnabled()
  // One request to change the password, and no login sent to find out whether the new one is
  // already valid.
  expect(tries.map((sent) => sent())).toEqual([1, 0])

  await fill(page, 'opened', { pwd0: 'demo123' })
  await onCommand(page, 'updatePwd', loseAnswer, 1)
  await submit.tap()
  await expect(page.getByText('网络连接故障, 重新试一下')).toBeVisible()
  // The server has carried out the first request, so demo123 is no longer right there. The form
  // has to find that new12345 is in force instead of complaining about the old password.
  await tapAgain(submit)
  await expect(page.getByText('密码修改成功')).toBeVisible()
  await expect(form).toHaveCount(0)
})

test('whoever leaves while their password is being set reads that it was, and may be somebody else by then', async ({
  page,
}) => {
  const reset = await open(page, '忘记密码', 'forget_password')
  const fields = { userMobile: PHONES.zhuanzhuan, userPwd1: 'new12345', userPwd2: 'new12345', yzm: SMS_CODE }
  await fill(page, 'forget_password', fields)
  await reset.locator('#yzmSend').tap()
  await expect(page.getByText('短信验证码已发送, 请留意查收。')).toBeVisible()
  const answer = await holdUp(page, 'userResetPwd')
  await reset.locator('#resetPwd').tap()
  await page.goBack()
  await logIn(page, 'xinshou')
  // Read before the held answer is let go, so that the comparison at the end shows whether the
  // late reset has replaced this session.
  const own = await token(page)
  answer()
  await expect(page.getByText('密码已重置')).toBeVisible()
  expect(await token(page)).toBe(own)
})

// Both forms go through the same steps: id names the screen, dt the command whose answer gets
// lost, and submit the exact label of the button.
for (const { what, link, id, dt, submit, fields } of [
  {
    what: 'a new password',
    link: '忘记密码',
    id: 'forget_password',
    dt: 'userResetPwd',
    submit: '重置密码',
    fields: { userMobile: PHONES.zhuanzhuan, userPwd1: 'new12345', userPwd2: 'new12345', yzm: SMS_CODE },
  },
  {
    what: 'a registration',
    link: '注册账号',
    id: 'reg',
    dt: 'userReg133',
    submit: '注册',
    // The server trims a name.
    fields: { ...newUser, userNickName: '小店 ' },
  },
])
  test(`${what} whose answer was lost signs in at the next try`, async ({ page }) => {
    const form = await open(page, link, id)
    await fill(page, id, fields)
    await form.locator('#yzmSend').tap()
    await expect(page.getByText('短信验证码已发送, 请留意查收。')).toBeVisible()
    const send = () => tapAgain(form.getByRole('button', { name: submit, exact: true }))
    await onCommand(page, dt, loseAnswer)
    await send()
    await expect(page.getByRole('alertdialog')).toContainText('网络连接故障')
    // Going back closes the dialog and not the form, which the next try uses as it stands.
    await page.goBack()
    // From here answers arrive again. The server has already done what was asked, so the second
    // try meets a finished reset or an existing account.
    await page.unrouteAll()
    await send()
    // Polled, because the token changes at some point after the key press and a single reading
    // could come too early.
    await expect.poll(() => token(page)).not.toBe('toReg')
    await expect(page.getByText('请先获取验证码')).toHaveCount(0)
  })
