/*
 * Changes users' own data through the commands and reads it back to see what was really stored.
 * The tests cover profile forms, handles, settings and the purchase of a membership. Besides the
 * changes that must happen they check those that must not: refused values, fields that a form
 * doesn't name, and a grade without payment.
 */
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const { ask, login, change } = testServer()

test('a profile form changes the field it names, and no other', async () => {
  const { userToken, userId } = await login('yipin')
  // Reads the whole record, so the comparison at the end also catches a change to a field that
  // nobody meant.
  const own = () => ask('at_get', { dt: 'getMyDetail_1208', userId, userToken })
  const before = await own()
  const save = (dw: string, fields = {}) =>
    ask('at_update1', {
      userNickName: '',
      user_sex: '',
      user_qianming: '',
      kefu_qq: '',
      dp_address: '',
      userToken,
      dw,
      dt: 'updateUserInfo_1214',
      ...fields,
    })
  const business = (userZhuYing: string) => ask('at_update1', { userToken, userZhuYing, dt: 'updateUserZhuYing_1013' })

  // A nickname comes along, but the form names the QQ field, so the nickname has to stay.
  expect(await save('kefu_qqDiv', { kefu_qq: '10001', userNickName: '别的' })).toMatchObject({ code: '918' })
  // A form with an unknown name changes nothing and still gets the code of a success.
  expect(await save('hideAll')).toMatchObject({ code: '918' })
  expect(await save('userNickName')).toMatchObject({ code: '0001' })
  expect(await save('userSex', { user_sex: '3' })).toMatchObject({ code: '0001' })
  expect(await business('x')).toMatchObject({ code: '0001' })
  expect(await business('2')).toMatchObject({ code: '918' })
  // Two of the saves above have left a trace. The line of business is sent as '2' and comes back
  // as its name.
  expect(await own()).toEqual({ ...before, kefu_qq: '10001', userZhuYing: '美妆护肤用品' })
})

test('a handle belongs to one user and is never taken for a phone number', async () => {
  const { userToken, userId } = await login('xinshou')
  const set = (morvel_name: string) =>
    ask('at_new_1.3.5', { dt: 'updateUser_MorVelName', morvel_name, userId, userToken })
  // In turn: too short, with spaces, not ASCII, someone's handle in other capitals, a phone
  // number, and one character over the limit of 30.
  for (const wrong of ['abc', 'a b c d', '衣品工厂', 'YiPin', '13800000001', 'x'.repeat(31)]) {
    expect(await set(wrong), wrong).toMatchObject({ code: '0001', msg: expect.stringMatching(/./) })
  }
  // Other capitals in one's own handle are a change and no clash. Sending exactly the same handle
  // again, as with the second 'new_shop', is refused.
  expect(await set('XinShou')).toMatchObject({ code: '017', morvel_name: 'XinShou' })
  expect(await set('new_shop')).toMatchObject({ code: '017' })
  expect(await set('new_shop')).toMatchObject({ code: '0001' })
  expect(await login('NEW_SHOP')).toMatchObject({ code: '000', userId })
})

test("the owner's settings decide on watermarks and on new followers", async () => {
  const { userToken, userId } = await login('nanhu')
  const set = (dw_key: string, dw_value: string) =>
    ask('at_update1', { dt: 'update_global_users_setting', dw_key, dw_value, userId, userToken })
  expect(await set('fenXiaoShenHe', '1')).toMatchObject({ code: '0000' })
  expect(await set('addShuiYin', '0')).toMatchObject({ code: '0000' })
  // The setting's name has to match as a whole; containing a valid one isn't enough.
  expect(await set('user_id = 1, addShuiYin', '1')).toMatchObject({ code: '0001' })
  expect(await ask('at_update1', { dt: 'global_users_setting', userId, userToken })).toMatchObject({
    addShuiYin: '0',
    fenXiaoShenHe: '1',
  })

  // With fenXiaoShenHe at '1', a new follower is told that approval is needed.
  expect(await ask('at_new', { dt: 'doGuanZhu', beiGzUserId: userId, userId: 4, dw: 'addGuanzhu' })).toMatchObject({
    isNeedShenhe: '1',
  })
  const { sp0 } = await ask('at_get_20161129', {
    dt: 'getXinKuanFromAuser_ALL_GUANZHU',
    dw1: 'wode',
    viewUserId: userId,
    userId: 3,
  })
  const { sp_pic_720_arr } = await ask('at_get_sp_shuiyin', {
    dt: 'get_sp_shuiyin_pic',
    spId: sp0.sp_id,
    s: sp0.s,
    ss: sp0.ss,
    userId: 3,
  })
  // With addShuiYin at '0', the pictures are the item's own files, so the same address turns up
  // once its query is cut off.
  expect(sp_pic_720_arr).toContain(sp0.sp_detail_pic1.split('?')[0])
})

test('a membership is bought by payment alone', async () => {
  const { userToken, userId } = await login('xinshou')
  const own = () => ask('at_get', { dt: 'getMyDetail_1208', userId, userToken })
  expect((await own()).user_grade_div__html).toContain('id="shengji_huiyuan__div"')
  // The value to order with is taken from the page's own data; any other gives no `r`, and so
  // nothing to pay.
  const { niandu_sheng_ji_type: dt_w } = await ask('at_get', { dt: 'getHtmlInfo', user_grade: 0 })
  const order = (type: string) =>
    ask('jxrd_x_pay_op___20180725', { dt: 'reqPayChartWx____chongzhi___v20180725', dt_w: type, userToken })
  expect(await order('for nothing')).not.toHaveProperty('r')
  const { r } = await order(dt_w)
  expect(await own()).toMatchObject({ user_grade: 0 })
  const pay = () => ask('test_payment', { dt: 'pay', order: JSON.stringify(r) })
  // The same order is paid twice, one after the other, and the second attempt has to fail.
  expect([(await pay()).stat, (await pay()).stat]).toEqual(['success', 'fail'])
  // It comes a while later.
  expect(await own()).toMatchObject({ user_grade: 0 })
  // Moves the payment far into the past instead of waiting; the grade is worked out anew at the
  // next read.
  change((store) => store.run('update payments set created_at = 0'))
  expect(await own()).toMatchObject({ user_grade: 1 })
})
