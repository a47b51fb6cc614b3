/*
 * Follows, approvals, contacts and searches are tested through requests to a test server, as a
 * client would send them. The tests count on the same starting data: the application that the
 * first one removes is there again for the second. In that data the newcomer already waits for the
 * approval of the merchant who logs in as yipin. Most checks compare what both sides see before
 * and after a decision.
 */
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const { ask, login, change } = testServer()

const newcomer = 4
/**
 * Reads the entries gz0, gz1 and so on, as many as c says. A reply without c gives an empty array,
 * since a length of NaN counts as 0.
 */
const names = (reply: Record<string, { userNickName: string }>) =>
  Array.from({ length: Number(reply.c) }, (_, index) => reply[`gz${index}`]!.userNickName)

test('a follow waits until the merchant has decided', async () => {
  const { userToken, userId } = await login('yipin')
  // Asked from the newcomer's side: is_daita_shenhe is "0" while the application waits, "1" once
  // it is in force, and "no" without a follow.
  const state = () => ask('at_tongxunlu', { dt: 'check_is_guanZhu', isGzUserId: userId, userId: newcomer })
  const waiting = () => ask('at_new', { dt: 'getWode_fenSi', page: 0, userId, userToken })
  const followers = () =>
    ask('at_tongxunlu', { dt: 'getWode_guanZhu___fensi_0127', page: 0, str: '', userId, userToken })
  const decide = (dw: string, token = userToken) =>
    ask('at_new', { dt: 'opYanZheng', fensiUserId: newcomer, userId, userToken: token, dw })

  expect(await state()).toMatchObject({ isGuanzhu: 'no', is_daita_shenhe: '0' })
  expect(names(await waiting())).toEqual(['新手小店'])
  expect(names(await followers())).toEqual(['转转小店'])

  // Another merchant's token doesn't decide for this one. The approval on the next line succeeds
  // only because the application still waits.
  const { userToken: stranger } = await login('nanhu')
  expect(await decide('tong_guo', stranger)).toMatchObject({ code: '0001' })
  expect(await decide('tong_guo')).toMatchObject({ code: '0000' })
  expect(await state()).toMatchObject({ isGuanzhu: 'yes', is_daita_shenhe: '1' })
  // The merchant can write to them, too.
  const merchant = { dt: 'check_is_guanZhu', isGzUserId: newcomer, userId }
  // The merchant doesn't follow the newcomer, hence the "no", yet the follow in the other
  // direction is enough to make them contacts.
  expect(await ask('at_tongxunlu', merchant)).toMatchObject({ isGuanzhu: 'yes', is_daita_shenhe: 'no' })
  expect(await waiting()).not.toHaveProperty('gz0')
  // Too late to be ignored.
  expect(await decide('hu_lue')).toMatchObject({ code: '0001' })
  expect(names(await followers())).toHaveLength(2)

  // Here userId is the follower to be removed, and the token tells whose follower it is.
  expect(await ask('at_update1', { dt: 'delFensi', userId: newcomer, beiGzUserId: userId, userToken })).toMatchObject({
    code: '0000',
  })
  // The row is deleted and not set back to waiting, so the state is "no" and not "0".
  expect(await state()).toMatchObject({ isGuanzhu: 'no', is_daita_shenhe: 'no' })
})

test('a shop that approves its followers shows its items to them and to whom it follows, and to no other contact', async () => {
  const [{ userToken, userId }, visitor] = [await login('yipin'), await login('xinshou')]
  const look = { page: 0, userId: newcomer }
  // Looks for the merchant's items as the newcomer, in three ways that must agree. A reply counts
  // as a find only with code 017 and at least one entry; a missing c is taken as 0.
  const findsGoods = async () => {
    const replies = [
      await ask('at_get_20161129', { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId: userId, ...look }),
      await ask('at_new', { dt: 'getWode_shangPin', ...look, userId, userToken: visitor.userToken }),
      await ask('at_new', { dt: 'getWenAnHTML', dw: 'wenan', viewUserId: userId, ...look }),
    ]
    return replies.map(({ code, c = 0 }) => code === '017' && c > 0)
  }
  const merchant = { userId, userToken }
  const decide = (dw: string) => ask('at_new', { dt: 'opYanZheng', fensiUserId: newcomer, dw, ...merchant })
  const [all, none] = [Array(3).fill(true), Array(3).fill(false)]

  // The application exists but waits, and that opens nothing yet.
  expect(await findsGoods()).toEqual(none)
  await decide('tong_guo')
  expect(await findsGoods()).toEqual(all)
  const message = { dt: 'sendMsg__0129', toUserId: newcomer, msg_type: '1', msg_content: '不好意思' }
  // The message keeps the two in contact after the follow is gone. In the test above, the same
  // removal without a message gives isGuanzhu "no".
  expect(await ask('at_xiaoxi', { ...message, ...merchant })).toMatchObject({ code: '0000' })
  await ask('at_update1', { dt: 'delFensi', userId: newcomer, beiGzUserId: userId, userToken })
  const state = { dt: 'check_is_guanZhu', isGzUserId: userId, userId: newcomer }
  expect(await ask('at_tongxunlu', state)).toMatchObject({ isGuanzhu: 'yes', is_daita_shenhe: 'no' })
  // Still a contact, but no longer a follower: the items are hidden again.
  expect(await findsGoods()).toEqual(none)

  // Whom the shop would like to follow may look at it before they decide.
  const approval = { dt: 'update_global_users_setting', dw_key: 'fenXiaoShenHe', dw_value: '1' }
  // With this setting the newcomer has to approve followers, so the merchant's follow below stays
  // in waiting.
  await ask('at_update1', { ...approval, userToken: visitor.userToken })
  const follow = { dt: 'doGuanZhu', beiGzUserId: newcomer, dw: 'addGuanzhu', ...merchant }
  expect(await ask('at_new', follow)).toMatchObject({ isNeedShenhe: '1' })
  expect(await findsGoods()).toEqual(all)
})

test('whoever has many applicants gets them page by page, and no count after the last one', async () => {
  const { userToken } = await login('yipin')
  change((store) => {
    // Fifty applicants join the newcomer, who waits already. That makes 51: two pages of 20, then
    // 11 on page 2, as pages count from 0.
    for (let id = 100; id < 150; id++) {
      const names = { mobile: String(id), password: '', nickname: `申请人${id}`, follow_key: id, invitation_code: id }
      store.insert('users', { id, ...names, created_at: id })
      store.insert('follows', { follower: id, followed: 1, in_force: 0, created_at: id })
    }
  })
  const waiting = (page: number) => ask('at_new', { dt: 'getWode_fenSi', page, userId: 1, userToken })
  expect(names(await waiting(0))).toHaveLength(20)
  expect(names(await waiting(2))).toHaveLength(11)
  // An exact comparison: an extra field such as c or guan_zhu_sums would fail it.
  expect(await waiting(3)).toEqual({ code: '0001', msg: '' })
})

test('a merchant is found by number or handle, followed by key, and stands in the list of suppliers', async () => {
  const { userToken, userId } = await login('xinshou')
  const search = (findUserId: string) => ask('at_get', { dt: 'searchUser_1208', findUserId, userId, userToken })
  // The percent sign is in the list because it must not work as a wildcard that finds just
  // anybody.
  for (const wrong of ['', 'nan', 'null', '%']) expect(await search(wrong), wrong).toMatchObject({ code: '998' })
  const { userId_qr_md5 } = await search('13800000002')
  expect(await search('NanHu')).toMatchObject({ code: '017', userNickName: '南湖鞋包批发', userId_qr_md5 })

  // The number 0 belongs to the request but isn't looked at, since a key that isn't empty goes
  // first.
  const follow = (beiGzUserIdMd5: string) =>
    ask('at_new', { dt: 'doGuanZhu', beiGzUserIdMd5, beiGzUserId: 0, userId, userToken, dw: 'addGuanzhu' })
  expect(await follow('https://example.com')).toMatchObject({ code: '0001' })
  expect(await follow(userId_qr_md5)).toMatchObject({ code: '0000', isNeedShenhe: '0' })
  const { userId_qr_md5: own } = await search('xinshou')
  // Nobody can follow themselves, though the key is a valid one.
  expect(await follow(own)).toMatchObject({ code: '0001' })

  const suppliers = (str: string) =>
    ask('at_tongxunlu', { dt: 'getWode_guanZhu_0127', page: 0, str, userId, userToken })
  const all = await suppliers('')
  // Sorted on both sides, so this checks only who is listed. The order is checked below: the
  // follow that waits, with 0, stands before the one in force, with 1.
  expect(names(all).sort()).toEqual(['南湖鞋包批发', '衣品工厂店'].sort())
  expect(all).toMatchObject({
    guan_zhu_sums: 2,
    gz0: { userId, gz_beiGzUserTongGuo: 0 },
    gz1: { gz_beiGzUserTongGuo: 1 },
  })
  // Part of the nickname is enough, while handle and mobile number have to match as a whole.
  for (const search of ['鞋包', 'NanHu', '13800000002']) {
    const some = await suppliers(search)
    expect(names(some), search).toEqual(['南湖鞋包批发'])
    // The value is a hash of the records on the page, so another selection gives another one.
    expect(some.astr).not.toBe(all.astr)
  }
})

test('an overlong search is refused, and the lists go on working', async () => {
  const { userId, userToken } = await login('zhuanzhuan')
  const find = (str: string) => ask('at_tongxunlu', { dt: 'getWode_guanZhu_0127', page: 0, str, userId, userToken })
  expect(await find('%'.repeat(20_000))).toMatchObject({ code: '0001', msg: expect.stringContaining('太长') })
  // The search is a bound value and the SQL text stays the same, so a cached statement left broken
  // by one request would fail the next one, too.
  expect(await find('')).toMatchObject({ code: '017', c: 2 })
})
