import { randomInt, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { avatarOf } from './addresses'
import { type Call, refuse } from './commands'
import type { Store } from './database'
import { randomText } from './random'
import type { Service, User } from './service'

const derive = promisify<string, string, number, Buffer>(scrypt)
let last: Promise<unknown> = Promise.resolve()

/** One password at a time: each takes a thread for a while, and packing the answers to others needs threads, too. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const own = last.then(work)
  last = own.catch(() => {})
  return own
}

export const hashPassword = (password: string) =>
  inTurn(async () => {
    const salt = randomText()
    return `${salt}:${(await derive(password, salt, 32)).toString('hex')}`
  })

const PAUSE = 10 * 60_000
/** More than for SMS codes: people try all passwords that they use. */
const PASSWORD_TRIES = 10

/** Whether it is the user's. After too many wrong ones nobody's is looked at for a while, however many come at once. */
export const isPassword = ({ store }: Service, { id }: User, password: string) =>
  inTurn(async () => {
    const user = store.get<User>('select * from users where id = ?', id)!
    const tries = user.wrong_password_at > Date.now() - PAUSE ? user.wrong_passwords : 0
    if (tries >= PASSWORD_TRIES) refuse('密码错误次数太多，请10分钟后再试', '0429')
    const [salt = '', expected = ''] = user.password.split(':')
    const isRight = timingSafeEqual(await derive(password, salt, 32), Buffer.from(expected, 'hex'))
    if (!isRight) store.update('users', id, { wrong_passwords: tries + 1, wrong_password_at: Date.now() })
    else if (tries) store.update('users', id, { wrong_passwords: 0 })
    return isRight
  })

export interface NewUser {
  mobile: string
  /** Its hash. */
  password: string
  nickname: string
  handle?: string
  type?: string
  region?: string
  introduction?: string
  address?: string
  contact_messaging?: string
  contact_phone?: string
}

export function addUser({ store }: Service, { mobile, password, nickname, handle, type, ...rest }: NewUser): number {
  return store.together(() => {
    const id = store.insert('users', {
      mobile,
      password,
      nickname,
      handle: handle ?? null,
      type: type ?? '1',
      ...rest,
      follow_key: randomText(),
      invitation_code: randomText(4),
      created_at: Date.now(),
    })
    store.insert('settings', { user_id: id })
    return id
  })
}

/** Opens a session and gives the record that the client keeps of it. */
export function openSession(call: Call, userId: number) {
  const session = { token: randomText(), session_id: randomText() }
  call.store.insert('sessions', {
    ...session,
    user_id: userId,
    os: call.text('login_os') || call.text('reg_os'),
    version: call.text('login_ver') || call.text('reg_ver'),
    created_at: Date.now(),
  })
  const user = call.service.findUser('id', userId)!
  return {
    userId: user.id,
    userNickName: user.nickname,
    userMobile: user.mobile,
    userToken: session.token,
    userSsid: session.session_id,
    user_leixing: user.type,
    user_tx: avatarOf(call, user.avatar),
    user_sex: user.sex,
    user_birth_nian: user.birth_year,
    user_birth_yue: user.birth_month,
    user_birth_ri: user.birth_day,
    user_qianming: user.introduction,
    userXinLangWeiBo: '',
    userWeiXinId: '',
    userQqId: '',
    userMd5Pwd: '',
  }
}

const CODE_TRIES = 5
const CODES_SENT = 5

interface Code {
  code: string
  valid_until: number
  /** Wrong tries, and codes sent. Both begin anew once the last code has run out. */
  tries: number
  sent: number
}

const lastCode = (store: Store, mobile: string, purpose: string) =>
  store.get<Code>('select * from sms_codes where mobile = ? and purpose = ?', mobile, purpose)

export function sendCode({ store, settings }: Service, mobile: string, purpose: 'register' | 'reset') {
  if (!/^1\d{10}$/.test(mobile)) refuse('请输入正确的手机号')
  const last = lastCode(store, mobile, purpose)
  // Otherwise each new code would bring new tries.
  const { tries, sent } = last && last.valid_until > Date.now() ? last : { tries: 0, sent: 0 }
  if (tries >= CODE_TRIES) refuse('验证码错误次数太多，请10分钟后再试')
  if (sent >= CODES_SENT) refuse('验证码发送次数太多，请10分钟后再试')
  const code = settings.smsCode ?? String(randomInt(100_000, 1_000_000))
  const valid_until = Date.now() + PAUSE
  store.insert('sms_codes', { mobile, purpose, code, valid_until, tries, sent: sent + 1 }, 'or replace')
  // Nobody here sends messages: whoever runs the server reads the code on its console.
  if (!settings.smsCode) console.log(`短信验证码 ${mobile}: ${code}`)
}

/** A right code counts once. */
export function useCode({ store }: Service, mobile: string, purpose: 'register' | 'reset', code: string) {
  const sent = lastCode(store, mobile, purpose)
  if (!sent || sent.valid_until < Date.now() || sent.tries >= CODE_TRIES) refuse('请先获取验证码')
  if (sent.code !== code) {
    store.run('update sms_codes set tries = tries + 1 where mobile = ? and purpose = ?', mobile, purpose)
    refuse('验证码不对')
  }
  store.run('delete from sms_codes where mobile = ? and purpose = ?', mobile, purpose)
}
