/** What a user asks of the server, for scripts that hand in callbacks. */
import { clearUserInfo } from '@/account/session'
import { get_GatGeturl, get_Gaturl } from '@/legacy/endpoints'
import { isDone, userRequests } from '@/legacy/userRequests'
import type { Fields } from '@/platform/http'
import type { Id, ServerReply } from '@/server/records'
import { post } from '@/server/send'
import { signedFields } from '@/server/signing'
import * as JXMO_Const from './JXMO_Const'

export * from './commonPost'

export const {
  fn_save_shou_huo_ren,
  fn_del_my_shou_huo_ren,
  fn_get_my_shou_huo_ren,
  fn_btn_shangjiadaixiao,
  fn_btn_shoucang,
  fn_btn_toUserIm,
  fn_get_shangpin_list,
  fn_get_tag_goods_list,
  fn_get_Shop_SpDetail,
} = userRequests(JXMO_Const.C__MSG_ERROR___LIANJIE_SHEBAI_YIHUIER_CHONGSHI())

/** A refusal is an answer here, told apart by its status. */
export async function fn_getUserDetail_forMyself(
  uid: Id,
  ssid_in: Id,
  fn_callback: (reply: ServerReply, status: string) => void,
) {
  const fields = { dt: 'getMyDetail_1208', ssid: ssid_in, ssid_userid: uid, ...signedFields() }
  const reply = await post(get_GatGeturl(), fields)
  if (reply) fn_callback(reply, isDone(reply) ? JXMO_Const.C__STATUS_SUCCESS() : JXMO_Const.C__STATUS_ERROR())
}

/**
 * Tells whether the server no longer knows the session, which then ends here too. Tells nothing when it can't be known.
 * The caller's `JX_Pub` is handed back.
 */
export async function fn_checkLoginByToken<Module>(
  req_json: Fields,
  fn_callback: (isOver: boolean, JX_pub_: Module) => void,
  JX_pub_: Module,
) {
  const fields = { dt: 'tokenLogin', ...signedFields(), ...req_json }
  const reply = await post(get_Gaturl(), fields, { failed: false })
  const isOver = reply?.code === '9999'
  if (isOver) clearUserInfo()
  if (isOver || reply?.code === '0000') fn_callback(isOver, JX_pub_)
}

/** Leaves for an outside page that comes back with an authorisation. */
export function fn_getWxCode(code_url: string) {
  if (/^https?:/i.test(code_url)) location.assign(code_url)
}

/** Scripts call these two, and expect nothing of them. */
export const fn_btn_opensj = () => {}
export const fn_getUser_sp = () => {}
