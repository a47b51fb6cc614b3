/*
 * Drives the limits on form size, SMS codes and passwords from outside, by repeating requests
 * until the answer changes. Where a limit wears off with time, the test moves the clock on by
 * eleven minutes and puts it back at its end.
 */
import { expect, test, vi } from 'vitest'
import { testServer } from './testServer'

const { ask, login, upload } = testServer()

test('a form is limited as a whole, however small its parts', async () => {
  // Three parts make 24 million characters and four make 32 million, so the limit has to lie
  // between them though no part differs.
  const parts = (count: number) => Object.fromEntries([...Array(count).keys()].map((n) => [n, 'x'.repeat(8_000_000)]))
  expect((await upload(parts(3))).body.msg).not.toContain('文件太大')
  expect(await upload(parts(4))).toMatchObject({ status: 400, body: { msg: expect.stringContaining('文件太大') } })
})

test('a new code brings no new tries, until the last one is no longer valid', async () => {
  const userMobile = '13800000002'
  const send = () => ask('at_0217', { dt: 'getYzm_0217', userMobile })
  const reset = (yzm: string) =>
    ask('at_0217', { dt: 'userResetPwd', userMobile, userPwd1: 'newpass1', userPwd2: 'newpass1', yzm })
  // Each wrong try follows a fresh code. If a new code cleared the count, the refusal after the
  // fifth round would never come.
  for (let tries = 0; tries < 5; tries++) {
    expect(await send()).toMatchObject({ code: '000' })
    expect(await reset('000000')).toMatchObject({ msg: '验证码不对' })
  }
  expect((await send()).msg).toContain('错误次数太多')
  // This is the code that works below, so it is the count that refuses it here.
  expect(await reset('123456')).toMatchObject({ code: '0001' })
  vi.setSystemTime(Date.now() + 11 * 60_000)
  await send()
  expect(await reset('123456')).toMatchObject({ code: '0000' })
  vi.useRealTimers()
})

test('a number gets a few codes at a time', async () => {
  const send = () => ask('at_new', { dt: 'getYzm', userMobile: '13900000001' })
  // No code is tried here, so this is the limit on sending alone.
  for (let sent = 0; sent < 5; sent++) expect(await send()).toMatchObject({ code: '000' })
  expect((await send()).msg).toContain('发送次数太多')
  vi.setSystemTime(Date.now() + 11 * 60_000)
  expect(await send()).toMatchObject({ code: '000' })
  vi.useRealTimers()
})

test('passwords are guessed a few times only, and hold up nobody else; an SMS code opens the account again', async () => {
  // Nine wrong tries stay below the limit, and the login after them clears the count: ten more get
  // through below.
  for (let tries = 0; tries < 9; tries++) expect((await login('yipin', 'wrong123')).msg).toBe('账号或密码不对')
  const session = await login('yipin')
  expect(session).toMatchObject({ code: '000' })

  // All guesses are under way at once, so each has to be counted before its password check ends,
  // or more than ten would pass.
  const guesses = await Promise.all(Array.from({ length: 100 }, (_, guess) => login('yipin', `guess${guess}`)))
  expect(guesses.filter(({ msg }) => msg === '账号或密码不对')).toHaveLength(10)
  expect((await login('yipin')).msg).toContain('错误次数太多')
  // The old password is right and the session still valid, yet changing it falls under the same
  // count.
  const change = { dt: 'updatePwd', pwd0: 'demo123', pwd1: 'taken123', pwd2: 'taken123', userToken: session.userToken }
  expect((await ask('at_new', change)).msg).toContain('错误次数太多')
  expect(await login('nanhu')).toMatchObject({ code: '000' })

  const userMobile = '13800000001'
  await ask('at_0217', { dt: 'getYzm_0217', userMobile })
  const reset = { dt: 'userResetPwd', userMobile, userPwd1: 'newpass1', userPwd2: 'newpass1', yzm: '123456' }
  expect(await ask('at_0217', reset)).toMatchObject({ code: '0000' })
  expect(await login('yipin', 'newpass1')).toMatchObject({ code: '000' })
})

test('whoever reads the feed doesn’t wait for those who sign in', async () => {
  let signedIn = 0
  const logins = Array.from({ length: 30 }, async () => {
    expect(await login('yipin')).toMatchObject({ code: '000' })
    signedIn++
  })
  // Sent after thirty logins have begun. Had it queued behind them, all thirty would be done by
  // now.
  await ask('at_get_20161129', { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId: 2, page: 0 })
  expect(signedIn).toBeLessThan(10)
  await Promise.all(logins)
})
