/** What a user asks of the server. Where a request gives nothing, it did not succeed and the user has been told. */
import { clearUserInfo } from '@/account/session'
import { get_Gat_shouHuoRen_url, get_GatGeturl, get_GatGeturl___20161129, get_Gaturl } from '@/legacy/endpoints'
import { openChat } from '@/people/openers'
import { toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/http'
import { store } from '@/platform/store'
import type { Id, ServerReply, ShrRecord } from '@/server/records'
import { post } from '@/server/send'
import { signedFields } from '@/server/signing'
import * as JXMO_Const from './JXMO_Const'

export * from './commonPost'

const FAILED = JXMO_Const.C__MSG_ERROR___LIANJIE_SHEBAI_YIHUIER_CHONGSHI
/** Actions and reads have a code of success each. */
const isDone = ({ code }: ServerReply) => ['0000', '017'].includes(String(code))

async function send<Reply extends object>(address: string, fields: Fields, signal?: AbortSignal) {
  const reply = await post<Reply & ServerReply>(address, fields, { failed: FAILED(), signal })
  if (!reply || isDone(reply)) return reply
  toast(FAILED())
}

const sendSigned = <Reply extends object>(address: string, fields: Fields, signal?: AbortSignal) =>
  send<Reply>(address, { ...fields, ...signedFields() }, signal)

type Consignee = Omit<ShrRecord, 'shr_id' | 'shr_stringify'>

/** Changes the address `G_update_id`, or adds a new one. */
export function fn_save_shou_huo_ren(
  { G_update_id, G_dt, dw, ...shr }: Consignee & { G_update_id: string; G_dt: string; dw: string },
  signal?: AbortSignal,
) {
  const isOld = Number(G_update_id) > 0 || G_dt === 'showEdit_shr'
  return sendSigned(
    get_Gat_shouHuoRen_url(),
    {
      dt: isOld ? 'update_shouhuoren' : 'add_shouhuoren',
      dw,
      update_shr_id: isOld ? G_update_id : '',
      ...shr,
      userToken: store.get('userToken'),
    },
    signal,
  )
}

export const fn_del_my_shou_huo_ren = ({ shr_id, dw }: { shr_id: string | number; dw: string }, signal?: AbortSignal) =>
  sendSigned(get_Gat_shouHuoRen_url(), { dt: 'del_shouhuoren', shr_id, dw, userToken: store.get('userToken') }, signal)

export const fn_get_my_shou_huo_ren = ({ dw }: { dw: string }, signal?: AbortSignal) =>
  sendSigned<{ c: number; shr: ShrRecord[] }>(get_Gat_shouHuoRen_url(), { dt: 'getAllShouHuoRen', dw }, signal)

/** An item as its lists hold it: its id and its two tokens. */
interface Item {
  spId: string | number
  s: string
  ss: string
}

/** Asks to sell the item for its merchant. */
export const fn_btn_shangjiadaixiao = ({ spId, dw, s, ss }: Item & { dw: string }, signal?: AbortSignal) =>
  sendSigned(get_Gaturl(), { dt: 'ShangJiaDaiXiao', spId, dw, s, ss }, signal)

export const fn_btn_shoucang = ({ spId, dw, s, ss }: Item & { dw: 'addLikeIt' | 'delLikeIt' }, signal?: AbortSignal) =>
  sendSigned(get_Gaturl(), { dt: 'doLikeIt_20160531', beiLikeSpid: spId, dw, s, ss }, signal)

type Texts<Name extends string> = Record<Name, string>

/** Lists of items, by the command that the caller names. */
export const fn_get_shangpin_list = (
  fields: Texts<'dt' | 'dw' | 'dw1' | 'searchStr' | 'dw1_tag_id' | 'doc_type' | 'page' | 'viewUserId'>,
  signal?: AbortSignal,
) => sendSigned(get_GatGeturl___20161129(), fields, signal)

export const fn_get_tag_goods_list = (
  fields: Texts<
    | 'dt'
    | 'page'
    | 'dw1'
    | 'doc_type'
    | 'viewUserId'
    | 'currentShowFenLeiId'
    | 'searchStr'
    | 'tid'
    | 'showTagSp'
    | 'showTuiJianHuoyuan'
    | 'showTuijianShouye'
  >,
  signal?: AbortSignal,
) => sendSigned(get_GatGeturl___20161129(), fields, signal)

export const fn_get_Shop_SpDetail = ({ spId, dw }: { spId: string | number; dw: string }, signal?: AbortSignal) =>
  send(get_Gaturl(), { dt: 'getSpDetail', spId, dw, userId: store.get('userId'), quanxian: 'pass' }, signal)

/** Opens the chat with another user. */
export const fn_btn_toUserIm = (
  { userId, userNickName, userTx }: { userId: Id; userNickName: string; userTx: string },
  signal?: AbortSignal,
) => openChat({ userId, userNickName, user_tx: userTx }, { refused: FAILED(), failed: FAILED(), signal })

/** A refusal is an answer here, told apart by its `status`. */
export async function fn_getUserDetail_forMyself(uid: string | number, ssid_in: string | number, signal?: AbortSignal) {
  const reply = await post(
    get_GatGeturl(),
    { dt: 'getMyDetail_1208', ssid: ssid_in, ssid_userid: uid, ...signedFields() },
    { signal },
  )
  if (!reply) return
  return { data: reply, status: isDone(reply) ? JXMO_Const.C__STATUS_SUCCESS() : JXMO_Const.C__STATUS_ERROR() }
}

/** Whether the server no longer knows the session, which then ends here too. Gives nothing when it can't be told. */
export async function fn_checkLoginByToken(req_json: Fields, signal?: AbortSignal): Promise<boolean | undefined> {
  const reply = await post(
    get_Gaturl(),
    { dt: 'tokenLogin', ...signedFields(), ...req_json },
    { failed: false, signal },
  )
  if (reply?.code === '0000') return false
  if (reply?.code !== '9999') return undefined
  clearUserInfo()
  return true
}

/** Leaves for an outside page that comes back with an authorisation. */
export function fn_getWxCode(code_url: string) {
  if (/^https?:/i.test(code_url)) location.assign(code_url)
}
