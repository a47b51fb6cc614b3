import { openUserQueue } from '@/account/openUserQueue'
import { keepUserText } from '@/account/session'
import { tellFact } from '@/facts'
import type { ProfileField } from '@/pages'
import { store } from '@/platform/store'
import type { MyDetailRecord } from '@/server/records'

interface Field {
  label: string
  /** Where the phone keeps it: each of its fields in the user's record, and the key there. */
  kept: Record<string, string>
  input: 'line' | 'text' | 'sex' | 'birthday'
  placeholder?: string
  inputmode?: 'numeric' | 'tel'
}

/** What a user can change of their profile one at a time, by the server's word for it. */
export const profileFields: Record<ProfileField, Field> = {
  userNickName: {
    label: '店铺名称',
    kept: { userNickName: 'userNickName' },
    input: 'line',
    placeholder: '3-20个汉字',
  },
  userQianming: { label: '店铺介绍', kept: { user_qianming: 'user_qianming' }, input: 'text' },
  dp_address: { label: '店铺地址', kept: { dp_address: 'dp_address_div' }, input: 'text' },
  kefu_weixinDiv: { label: '客服微信', kept: { kefu_weixin: 'kefu_weixinDiv' }, input: 'line' },
  kefu_qqDiv: { label: '客服QQ', kept: { kefu_qq: 'kefu_qqDiv' }, input: 'line', inputmode: 'numeric' },
  kefu_dianhuaDiv: { label: '客服电话', kept: { kefu_dianhua: 'kefu_dianhuaDiv' }, input: 'line', inputmode: 'tel' },
  kefu_shengshiDiv: { label: '所在省市', kept: { kefu_shengshi: 'kefu_shengshiDiv' }, input: 'line' },
  userSex: { label: '性别', kept: { user_sex: 'user_sex' }, input: 'sex' },
  userShengri: {
    label: '生日',
    kept: { user_birth_nian: 'user_birth_nian', user_birth_yue: 'user_birth_yue', user_birth_ri: 'user_birth_ri' },
    input: 'birthday',
  },
}

/** For every change of the profile, whichever screen sends it. */
export const inOrder = openUserQueue()

const fields = Object.values(profileFields)
const keyOf: Record<string, string> = Object.assign({}, ...fields.map(({ kept }) => kept))

/** Every field, without a value: the server wants all of them, whichever is meant. */
export const noFields = (): Record<string, string> => ({
  ...Object.fromEntries(Object.keys(keyOf).map((name) => [name, ''])),
  user_sex: '0',
})

/** The profile as the phone knows it. */
export const keptProfile = () =>
  Object.fromEntries(Object.entries(keyOf).map(([name, key]) => [name, store.get(key) ?? '']))

/** Keeps what the server says of the profile. */
export function keepProfile(record: object) {
  for (const [name, value] of Object.entries(record)) {
    if (Object.hasOwn(keyOf, name)) keepUserText(keyOf[name]!, value)
  }
}

/**
 * Keeps and tells what the server has of the profile by now. Without an answer, too, it may have the change: whoever shows
 * it asks.
 */
export function tellProfile(now?: Partial<MyDetailRecord>) {
  if (now) keepProfile(now)
  tellFact('profileChanged', { now })
}

/** The same for the one field that `dw` names, after the server has taken its change. */
export function updateUserInfo(record: Record<string, unknown>, dw: string) {
  if (!Object.hasOwn(profileFields, dw)) return
  const names = Object.keys(profileFields[dw as ProfileField].kept)
  tellProfile(Object.fromEntries(names.map((name) => [name, record[name] ?? ''])))
}
