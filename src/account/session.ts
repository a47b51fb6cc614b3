import { store } from '@/platform/store'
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

function keep(key: string, value: unknown) {
  const isGiven = value != null && value !== 'null' && value !== 'undefined' && !(Number(value) <= 0)
  store.set(key, key in DEFAULTS && !isGiven ? DEFAULTS[key] : (value ?? ''))
}

/** Stores the server's answer as the session. */
export function setUserInfo(record: UserRecord) {
  for (const key of SESSION_KEYS) keep(key, record[key])
}

/** Which stored texts a changed profile field touches, and where its record holds them. */
const PROFILE_FIELDS: Record<string, Record<string, string>> = {
  userNickName: { userNickName: 'userNickName' },
  userSex: { user_sex: 'user_sex' },
  userShengri: { user_birth_nian: 'user_birth_nian', user_birth_yue: 'user_birth_yue', user_birth_ri: 'user_birth_ri' },
  userQianming: { user_qianming: 'user_qianming' },
  kefu_weixinDiv: { kefu_weixinDiv: 'kefu_weixin' },
  kefu_shengshiDiv: { kefu_shengshiDiv: 'kefu_shengshi' },
  kefu_qqDiv: { kefu_qqDiv: 'kefu_qq' },
  kefu_dianhuaDiv: { kefu_dianhuaDiv: 'kefu_dianhua' },
  dp_address: { dp_address_div: 'dp_address' },
}

/** Stores the one profile field that `dw` names, after the server has taken its change. */
export function updateUserInfo(record: Record<string, unknown>, dw: string) {
  for (const [key, field] of Object.entries(PROFILE_FIELDS[dw] ?? {})) keep(key, record[field])
}

/** Logs out on this phone alone. The last session id stays: the help pages are opened with it. */
export function clearUserInfo() {
  for (const key of SESSION_KEYS) {
    if (key === 'userToken') store.set(key, 'toReg')
    else if (key !== 'userSsid') store.set(key, '')
  }
}

export function clearAuthTmpInfo() {
  for (const key of ['tmpAuthClick', 'tmpAuthNickname', 'tmpAuthId']) store.set(key, '')
}

export const check_if_logined = (): 'yes' | 'no' =>
  ['', 'null', 'toReg'].includes(store.get('userToken') ?? '') ? 'no' : 'yes'
