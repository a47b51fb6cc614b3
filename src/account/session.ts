import { forgetAhead } from '@/platform/ahead'
import { store } from '@/platform/store'
import { takeUser } from '@/server/identity'
import type { UserRecord } from '@/server/records'

const SESSION_KEYS = [
  'userId',
  'userNickName',
  'userMobile',
  'userToken',
  'userSsid',
  'user_leixing',
  'userXinLangWeiBo',
  'userWeiXinId',
  'userQqId',
  'user_birth_nian',
  'user_birth_yue',
  'user_birth_ri',
  'user_sex',
  'user_qianming',
  'user_tx',
] as const

/** Stand for "not given". */
const DEFAULTS: Record<string, string> = {
  user_birth_nian: '1990',
  user_birth_yue: '0',
  user_birth_ri: '0',
  user_sex: '0',
}

/** Keeps one text of the user on the phone. */
export function keepUserText(key: string, value: unknown) {
  const isGiven = value != null && value !== 'null' && value !== 'undefined' && !(Number(value) <= 0)
  store.set(key, key in DEFAULTS && !isGiven ? DEFAULTS[key] : (value ?? ''))
}

/** Stores the server's answer as the session. */
export function setUserInfo(record: UserRecord) {
  for (const key of SESSION_KEYS) keepUserText(key, record[key])
  takeUser()
}

/** Logs out on this phone alone. The last session id stays: the help pages are opened with it. */
export function clearUserInfo() {
  forgetAhead()
  for (const key of SESSION_KEYS) {
    if (key === 'userToken') store.set(key, 'toReg')
    else if (key !== 'userSsid') store.set(key, '')
  }
}

export function clearAuthTmpInfo() {
  for (const key of ['tmpAuthClick', 'tmpAuthNickname', 'tmpAuthId']) store.set(key, '')
}

/** Gives whether the session of this moment has ended since: somebody has logged out, or signed in. */
export function watchSession() {
  const token = store.get('userToken')
  return () => store.get('userToken') !== token
}

export const check_if_logined = (): 'yes' | 'no' =>
  ['', 'null', 'toReg'].includes(store.get('userToken') ?? '') ? 'no' : 'yes'
