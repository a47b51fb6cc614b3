/*
 * Gives users their own record and lets them change profile, line of business, settings and
 * handle. The user to change is the one who is logged in; an id in the form plays no part. Values
 * are checked first, a refusal ends the call, and only then is the row updated. Where a form names
 * the field to change, that name is looked up in a fixed list before it decides on a column.
 */
import { avatarOf, fileAddress, linkTo } from './addresses'
import { businesses, businessName } from './businesses'
import { type Call, changed, type Commands, done, read, refuse } from './commands'
import { gradeArea, gradeOf } from './payments'
import { merchantRecord } from './shop'
import { today } from './time'

/**
 * The record that others see of a merchant comes first, so the fields after it win where names
 * coincide.
 */
function ownRecord(call: Call) {
  const { store } = call
  const user = call.user()
  const grade = gradeOf(call, user)
  // `setHours` returns the changed time in milliseconds, here the start of today in the server's
  // time zone. That fits created_at, while visits are kept by day and need `today()`.
  const midnight = new Date().setHours(0, 0, 0, 0)
  return done({
    ...merchantRecord(call, user),
    userId: user.id,
    userMobile: user.mobile,
    userId_qr_md5: user.follow_key,
    userZhuYing: businessName(user.main_business),
    user_weixin_qrpic: user.promotion_qr ? fileAddress(call, user.promotion_qr) : '',
    is_you_dd: store.count('orders where seller = ? and created_at > ? and cancelled = 0', user.id, user.orders_seen_at)
      ? '1'
      : '0',
    user_grade: grade,
    user_grade_div__html: gradeArea(grade),
    user_type: user.type,
    shareMyDpUrl: linkTo(call, `shop.php?code=${user.invitation_code}`),
    msg_title: encodeURIComponent(`${user.nickname}的店铺`),
    msg_content: encodeURIComponent(user.introduction || '新款每天更新，欢迎来看看'),
    share_pic: user.avatar ? avatarOf(call, user.avatar) : 'logo',
    jr_fk: store.count('visits where user_id = ? and day = ?', user.id, today()),
    jr_zf: store.count(
      'forwards join items on items.id = item_id where items.user_id = ? and forwards.created_at >= ?',
      user.id,
      midnight,
    ),
    jr_dd: store.count('orders where seller = ? and created_at >= ? and cancelled = 0', user.id, midnight),
  })
}

/** What a form may change: its word for a field, and the columns with the fields that they come from. */
const PROFILE: Record<string, Record<string, string>> = {
  userNickName: { nickname: 'userNickName' },
  userQianming: { introduction: 'user_qianming' },
  dp_address: { address: 'dp_address' },
  kefu_weixinDiv: { contact_messaging: 'kefu_weixin' },
  kefu_qqDiv: { contact_qq: 'kefu_qq' },
  kefu_dianhuaDiv: { contact_phone: 'kefu_dianhua' },
  kefu_shengshiDiv: { region: 'kefu_shengshi' },
  userSex: { sex: 'user_sex' },
  userShengri: { birth_year: 'user_birth_nian', birth_month: 'user_birth_yue', birth_day: 'user_birth_ri' },
}

/**
 * These names are used as column names, so what a client sends has to be one of them.
 */
const SETTINGS = ['addShuiYin', 'fenXiaoShenHe']

export const mine: Commands = {
  at_get: { getMyDetail_1208: ownRecord },

  at_update1: {
    updateUserInfo_1214(call) {
      const field = call.text('dw')
      // `hasOwn` keeps words like 'constructor', which every object inherits, from passing as a
      // field. An unknown name gives no columns and thus an update without values, which still
      // counts as a success.
      const columns = Object.hasOwn(PROFILE, field) ? PROFILE[field]! : {}
      const values = Object.fromEntries(
        Object.entries(columns).map(([column, name]) => [column, call.text(name).trim()]),
      )
      // `values` holds just the columns of the named form. From another form the nickname is
      // undefined, not empty, and passes; the sex is checked in the same way, only if it is there.
      if (values.nickname === '') refuse('请输入昵称')
      if ('sex' in values && !['0', '1', '2'].includes(values.sex!)) refuse('请选择性别')
      call.store.update('users', call.user().id, values)
      return changed()
    },

    // Writes all three columns at once, so a form that leaves one empty empties it.
    updateUserInfo_1013(call) {
      call.store.update('users', call.user().id, {
        region: call.text('kefu_shengshi'),
        province: call.text('user_sheng'),
        city: call.text('user_shi'),
      })
      return changed()
    },

    updateUserZhuYing_1013(call) {
      const main_business = call.text('userZhuYing')
      // What is stored is the value from the list, such as '2'; the record turns it into the name
      // when it is read.
      if (!businesses.some(({ value }) => value === main_business)) refuse('请选择主营类目')
      call.store.update('users', call.user().id, { main_business })
      return changed({ msg: '主营类目已更新' })
    },

    global_users_setting: (call) =>
      done(call.store.get('select addShuiYin, fenXiaoShenHe from settings where user_id = ?', call.user().id)),

    update_global_users_setting(call) {
      const [setting, value] = [call.text('dw_key'), call.text('dw_value')]
      if (!SETTINGS.includes(setting) || !['0', '1'].includes(value)) refuse('没有这个设置')
      // The computed key becomes the column, which is why the name had to pass the list above.
      call.store.update('settings', call.user().id, { [setting]: value })
      return done({ msg: '设置已保存' })
    },
  },

  'at_new_1.3.5': {
    updateUser_MorVelName(call) {
      const { id: user, handle: old } = call.user()
      const handle = call.text('morvel_name').trim()
      // Without the `u` and `i` flags, `\w` means ASCII letters, digits and underscore, so Chinese
      // characters fail, and so do spaces inside; those at the ends were trimmed.
      if (!/^\w{4,30}$/.test(handle)) refuse('禾栈号由4 - 30个字母/数字/下划线组成')
      // Compares exactly: from 'xinshou', 'XinShou' goes through and 'xinshou' doesn't.
      if (handle === old) refuse('这已经是您的禾栈号')
      // Both are typed into the same fields, at the login and in the search.
      if (/^1\d{10}$/.test(handle)) refuse('禾栈号不能是手机号')
      // A new user names whom to follow by handle or invitation code, in one field: it has to be clear who is meant.
      const taken = call.store.get(
        'select id from users where (handle = ? or invitation_code = ? collate nocase) and id <> ?',
        handle,
        handle,
        user,
      )
      // The user's own row is left out of the search. Otherwise a change of capitals would clash
      // with their present handle, and their own invitation code couldn't become their handle.
      if (taken) refuse('这个禾栈号已经有人使用')
      call.store.update('users', user, { handle })
      return read({ morvel_name: handle, msg: '禾栈号已设置' })
    },
  },
}
