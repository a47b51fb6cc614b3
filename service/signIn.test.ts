/*
 * Runs sign-in, registration and password changes through the server's own routes, against demo
 * data that is new for each test. The helper check asks whether a session still holds, so most
 * tests do something to an account and then check its old and new sessions. Within a test the
 * order matters: codes are requested before they are used, and a changed password applies to the
 * logins after it.
 */
import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const server = testServer()
const { ask, login } = server
const check = ({ userId, userToken }: Record<string, string>) =>
  ask('at_0217', { dt: 'dt_checkUserLogin_0928', userId: String(userId), userToken: userToken! })

test('a session holds over a restart, for its own user alone', async () => {
  const session = await login('zhuanzhuan')
  expect(session).toMatchObject({ code: '000', userNickName: '转转小店', userMobile: '13800000003' })
  // The server comes back on the same data folder, so the session must have been read from the
  // database, not from memory.
  await server.restart()
  expect(await check(session)).toMatchObject({ code: '0000' })
  // The token is valid here, but dt_checkUserLogin_0928 also compares the id that is sent with the
  // token's owner.
  expect(await check({ ...session, userId: '1' })).toMatchObject({ code: '9991' })
  expect(await check({ userId: 'null', userToken: 'null' })).toMatchObject({ code: '9991' })
})

test('a signature stands for the token, a forged one for nobody', async () => {
  const { userId, userToken } = await login('zhuanzhuan')
  // The hash covers user id, token and the "1" of s4. Changing s1 or s4 alone, as below, leaves s3
  // without a match.
  const s3 = createHash('md5').update(`${userId}${userToken}1`).digest('hex')
  const signed = { s99: '', s1: String(userId), s2: String(userToken), s3, s4: '1' }
  expect(await ask('at_new', { dt: 'tokenLogin', ...signed })).toMatchObject({ code: '0000' })
  expect(await ask('at_new', { dt: 'tokenLogin', ...signed, s1: '1' })).toMatchObject({ code: '9999' })
  const like = { dt: 'doLikeIt_20160531', beiLikeSpid: '1', dw: 'addLikeIt' }
  expect(await ask('at_new', { ...like, ...signed })).toMatchObject({ code: '0000' })
  expect(await ask('at_new', { ...like, ...signed, s4: '2' })).toMatchObject({ code: '9991' })
})

test('what it cannot answer is refused with a word', async () => {
  // The demo password is "demo123": a capital letter makes it a wrong one.
  expect(await login('13800000003', 'Demo123')).toMatchObject({ code: '0001', msg: '账号或密码不对' })
  // "constructor" is there because plain objects inherit a property of that name, which must not
  // pass for a command.
  for (const dt of ['', 'noSuchCommand', 'constructor']) {
    const reply = await ask('at_0217', { dt })
    expect(reply.code).toBe('0001')
    expect(reply.msg).not.toBe('')
  }
})

const form = {
  dt: 'userReg133',
  userMobile: '13900000001',
  userPwd1: 'abc123',
  userPwd2: 'abc123',
  userNickName: '小美',
  jxhao: 'nanhu',
  yzm: '123456',
}

test('registration: a code that counts once, a supplier followed, signed in at the end', async () => {
  // The rest of the form is valid, so the request gets as far as the code, and none has been sent
  // yet.
  expect(await ask('at_new_1.3.5', form)).toMatchObject({ code: '0001', msg: '请先获取验证码' })
  expect(await ask('at_new', { dt: 'getYzm', userMobile: form.userMobile })).toMatchObject({ code: '000' })
  expect(await ask('at_new_1.3.5', { ...form, yzm: '000000' })).toMatchObject({ code: '0001', msg: '验证码不对' })
  // The wrong try before has not used up the code. The blanks in the number are dropped, so it
  // still matches the one that the code was sent to.
  const session = await ask('at_new_1.3.5', { ...form, userMobile: '139 0000 0001 ' })
  expect(session).toMatchObject({ code: '001', msg: '注册成功，已关注南湖鞋包批发', userMobile: form.userMobile })
  expect(await check(session)).toMatchObject({ code: '0000' })
  // The number is registered now, and userReg133 checks that before it looks at the code.
  expect(await ask('at_new_1.3.5', form)).toMatchObject({ code: '0001' })
})

test('whom a merchant invites follows the merchant, though another user wants the code as a handle', async () => {
  const [merchant, other] = [await login('nanhu'), await login('xinshou')]
  const invitation = await ask('at_new', { dt: 'getMyYaoqingUrl', ...merchant })
  const code = new URL(invitation.url).searchParams.get('code')!
  // Upper case is tried too: a handle that differs from an invitation code by case alone is
  // refused as well.
  for (const morvel_name of [code, code.toUpperCase()]) {
    const taken = await ask('at_new_1.3.5', { ...other, dt: 'updateUser_MorVelName', morvel_name })
    expect(taken).toMatchObject({ code: '0001' })
  }
  await ask('at_new', { dt: 'getYzm', userMobile: form.userMobile })
  // userReg133 looks for an invitation code before it looks for a handle, so the code leads to the
  // merchant who gave it out.
  expect(await ask('at_new_1.3.5', { ...form, jxhao: code })).toMatchObject({ msg: '注册成功，已关注南湖鞋包批发' })
})

test('whoever changes the password stays signed in, on that phone alone', async () => {
  // Two logins to one account open two sessions, which stand for two phones.
  const [own, other] = [await login('nanhu'), await login('nanhu')]
  const form = { dt: 'updatePwd', userToken: own.userToken, pwd1: 'newpass1', pwd2: 'newpass1' }
  expect(await ask('at_new', { ...form, pwd0: 'demo124' })).toMatchObject({ code: '0001' })
  // A refused change must leave the other session alone.
  expect(await check(other)).toMatchObject({ code: '0000' })
  expect(await ask('at_new', { ...form, pwd0: 'demo123' })).toMatchObject({ code: '918' })
  // updatePwd deletes the account's sessions except the one whose token made the request.
  expect([await check(own), await check(other)]).toMatchObject([{ code: '0000' }, { code: '9991' }])
  expect(await login('nanhu', 'newpass1')).toMatchObject({ code: '000' })
})

test('a password reset ends the old sessions', async () => {
  const old = await login('nanhu')
  const userMobile = '13800000002'
  await ask('at_0217', { dt: 'getYzm_0217', userMobile })
  const session = await ask('at_0217', {
    dt: 'userResetPwd',
    userMobile,
    userPwd1: 'newpass1',
    userPwd2: 'newpass1',
    yzm: '123456',
  })
  // The reset signs in by itself: this session comes from its reply, without a login.
  expect(await check(session)).toMatchObject({ code: '0000' })
  expect(await check(old)).toMatchObject({ code: '9991' })
  expect(await login('nanhu')).toMatchObject({ code: '0001' })
  expect(await login('nanhu', 'newpass1')).toMatchObject({ code: '000' })
})
