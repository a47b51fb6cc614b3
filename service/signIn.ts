/*
 * Holds the commands for signing in, registering, and changing or resetting a password, and the
 * version check. The commands that set a password follow one path: check the input, prove the
 * right to it by a code or the current password, hash, then write everything in one
 * store.together. The hash is awaited before that step because the work inside it is synchronous.
 * Sessions come from openSession, and a new password ends the earlier ones.
 */
import { VERSION_CODE } from '../src/server/version'
import { addUser, hashPassword, isPassword, openSession, sendCode, useCode } from './accounts'
import { type Call, changed, type Commands, done, refuse } from './commands'
import { follow } from './follows'

const PASSWORD = /^[A-Za-z0-9]{6,20}$/

/** A number or handle without the blanks that keyboards and contact cards put into it. */
const accountOf = (call: Call) => call.text('userMobile').replace(/\s/g, '')

/**
 * Takes the names of the two fields, not their values. refuse doesn't return, so whatever comes
 * back has passed both checks.
 */
function newPassword(call: Call, first: string, second: string) {
  const password = call.text(first)
  if (!PASSWORD.test(password)) refuse('密码要用6到20位字母或数字')
  if (password !== call.text(second)) refuse('两次输入的密码不一样')
  return password
}

/** The settings may offer a version that is newer than this one. Clients with a higher number have it already. */
function update(call: Call) {
  // Without these settings urlx is empty for everybody, just as for a client with a higher number.
  const { updateUrl = '', updateTips = '' } = call.service.settings
  return done(call.number('cCode') > VERSION_CODE ? { urlx: '' } : { urlx: updateUrl, update_tips: updateTips })
}

/** Sign-in, registration and passwords; what the launch screen asks for. */
export const signIn: Commands = {
  at_0217: {
    dt_checkUserLogin_0928(call) {
      const user = call.user()
      // A valid token isn't enough: a client that holds the token of user 3 but sends userId 1
      // gets 9991.
      return user.id === call.number('userId') ? done() : refuse('登录已失效，请重新登录', '9991')
    },

    async dtUserLogin_0329(call) {
      const user = call.service.userCalled(accountOf(call))
      // An unknown account and a wrong password get the same words, so this reply doesn't tell
      // which of the two it was.
      if (!user || !(await isPassword(call.service, user, call.text('userPwd')))) refuse('账号或密码不对')
      return { code: '000', msg: '', ...openSession(call, user.id) }
    },

    getYzm_0217(call) {
      const mobile = accountOf(call)
      if (!call.service.findUser('mobile', mobile)) refuse('这个手机号还没有注册')
      sendCode(call.service, mobile, 'reset')
      return { code: '000', msg: '' }
    },

    async userResetPwd(call) {
      const mobile = accountOf(call)
      const chosen = newPassword(call, 'userPwd1', 'userPwd2')
      // The code is used after the passwords have been checked: a typing error there doesn't cost
      // the user the code.
      useCode(call.service, mobile, 'reset', call.text('yzm'))
      const password = await hashPassword(chosen)
      return call.store.together(() => {
        // The user must exist: getYzm_0217 sends codes for "reset" to registered numbers alone,
        // and useCode has just accepted one.
        const { id } = call.service.findUser('mobile', mobile)!
        call.store.update('users', id, { password, wrong_passwords: 0 })
        // This has to come before openSession, or the new session would be deleted with the old
        // ones.
        call.store.run('delete from sessions where user_id = ?', id)
        return done({ ...openSession(call, id), msg: '密码已重置' })
      })
    },
  },

  at_new: {
    getYzm(call) {
      const mobile = accountOf(call)
      if (call.service.findUser('mobile', mobile)) refuse('这个手机号已经注册过了，请直接登录')
      sendCode(call.service, mobile, 'register')
      return { code: '000', msg: '' }
    },

    async updatePwd(call) {
      const user = call.user()
      if (!(await isPassword(call.service, user, call.text('pwd0')))) refuse('当前密码不对')
      const chosen = newPassword(call, 'pwd1', 'pwd2')
      // pwd0 has been proven to be the current password above, so comparing the two texts is
      // enough and no second hash check is needed.
      if (chosen === call.text('pwd0')) refuse('新密码不能和原密码一样')
      const password = await hashPassword(chosen)
      return call.store.together(() => {
        call.store.update('users', user.id, { password })
        // The session that asks is spared, so the user stays signed in here while other devices
        // have to log in again.
        call.store.run('delete from sessions where user_id = ? and token <> ?', user.id, call.token())
        return changed({ msg: '密码已修改' })
      })
    },

    // Asks signedIn instead of user so that the failure carries the code 9999 and not 9991.
    tokenLogin: (call) => (call.signedIn() ? done() : refuse('登录已失效，请重新登录', '9999')),

    // Registration has completed the follow already.
    addGuangzhuFromReg2: () => ({ code: '0002', msg: '' }),
  },

  'at_new_1.3.5': {
    async userReg133(call) {
      const mobile = accountOf(call)
      const chosen = newPassword(call, 'userPwd1', 'userPwd2')
      const nickname = call.text('userNickName').trim()
      if (!nickname) refuse('请输入昵称')
      if (call.service.findUser('mobile', mobile)) refuse('这个手机号已经注册过了，请直接登录')
      const wanted = call.text('jxhao').trim()
      // An invitation code wins over a handle of the same text.
      const supplier = call.service.findUser('invitation_code', wanted) ?? call.service.findUser('handle', wanted)
      // A supplier is optional, but a name that leads nowhere stops the registration, and does so
      // before the code is used.
      if (wanted && !supplier) refuse('没有找到这个供应商')
      useCode(call.service, mobile, 'register', call.text('yzm'))
      const password = await hashPassword(chosen)
      return call.store.together(() => {
        const id = addUser(call.service, { mobile, password, nickname })
        // A truthy result means that the supplier has yet to approve the follow, and the message
        // says so. Without a supplier, followed stays undefined and the message is just "注册成功".
        const waits = supplier && follow(call.service, id, supplier.id)
        const followed = supplier && (waits ? `，等待${supplier.nickname}通过您的关注` : `，已关注${supplier.nickname}`)
        const msg = `注册成功${followed ?? ''}`
        // msg stands after the session's fields so that none of them can replace it.
        return { code: '001', ...openSession(call, id), msg }
      })
    },
  },

  at_ver: {
    checkVer_0807: update,
    checkVer: update,
  },
}
