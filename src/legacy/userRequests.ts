import { ADDRESS_TEXTS } from '@/orders/consignee'
import { openChat } from '@/people/openers'
import { toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/http'
import { store } from '@/platform/store'
import type { Id, ServerReply } from '@/server/records'
import { post } from '@/server/send'
import { signedFields } from '@/server/signing'
import { get_Gat_shouHuoRen_url, get_GatGeturl___20161129, get_Gaturl } from './endpoints'

/** Actions and reads have a code of success each. */
export const isDone = ({ code }: ServerReply) => ['0000', '017'].includes(String(code))

/** A script's record: what it sends, and what gets the result. */
type Asked<Name extends string, Result = ServerReply> = Record<Name, Id> & { fn_callback: (result: Result) => void }

/** Nothing else that a script's record holds leaves the phone. */
const pick = <Name extends string>(asked: Record<Name, Id>, names: readonly Name[]): Fields =>
  Object.fromEntries(names.map((name) => [name, asked[name]]))

const LIST = ['dt', 'dw', 'dw1', 'searchStr', 'dw1_tag_id', 'doc_type', 'page', 'viewUserId'] as const
const TAG_LIST = [
  'dt',
  'page',
  'dw1',
  'doc_type',
  'viewUserId',
  'currentShowFenLeiId',
  'searchStr',
  'tid',
  'showTagSp',
  'showTuiJianHuoyuan',
  'showTuijianShouye',
] as const

const ADDRESS = [...ADDRESS_TEXTS, 'is_mo_ren'] as const

/**
 * What older scripts ask of the server for the user. `fn_callback` is called once it has succeeded, and only then.
 * `failed`: what the user reads otherwise, if anything.
 */
export function userRequests(failed: string | false) {
  async function send(url: string, fields: Fields, succeed: (data: ServerReply) => void) {
    const data = await post(url, fields, { failed })
    if (data && isDone(data)) succeed(data)
    else if (data && failed) toast(failed)
  }
  const sendSigned: typeof send = (url, fields, succeed) => send(url, { ...fields, ...signedFields() }, succeed)

  /** Lists items by the command that the caller names. */
  const listBy =
    <Name extends string>(names: readonly Name[]) =>
    (asked: Asked<Name | 'dw1' | 'page', { dw1: Id; page: Id; data: ServerReply }>) => {
      const { dw1, page, fn_callback } = asked
      return sendSigned(get_GatGeturl___20161129(), pick(asked, names), (data) => fn_callback({ dw1, page, data }))
    }

  return {
    /** Changes the address `G_update_id`, or adds a new one. */
    fn_save_shou_huo_ren(asked: Asked<'G_update_id' | 'G_dt' | 'dw' | (typeof ADDRESS)[number]>) {
      const { G_update_id, G_dt, dw, fn_callback } = asked
      const isOld = Number(G_update_id) > 0 || G_dt === 'showEdit_shr'
      const [dt, update_shr_id] = isOld ? ['update_shouhuoren', G_update_id] : ['add_shouhuoren', '']
      // A post code that isn't there would be sent as "null".
      const address = ADDRESS.filter((name) => asked[name] != null)
      const fields = { dt, dw, update_shr_id, ...pick(asked, address), userToken: store.get('userToken') }
      return sendSigned(get_Gat_shouHuoRen_url(), fields, fn_callback)
    },

    /** `li__` comes back as it was given. */
    fn_del_my_shou_huo_ren<Row>(asked: Asked<'shr_id' | 'dw', { data: ServerReply; li__: Row }> & { li__: Row }) {
      const { shr_id, dw, li__, fn_callback } = asked
      const fields = { dt: 'del_shouhuoren', shr_id, dw, userToken: store.get('userToken') }
      return sendSigned(get_Gat_shouHuoRen_url(), fields, (data) => fn_callback({ data, li__ }))
    },

    fn_get_my_shou_huo_ren: ({ dw, fn_callback }: Asked<'dw'>) =>
      sendSigned(get_Gat_shouHuoRen_url(), { dt: 'getAllShouHuoRen', dw }, fn_callback),

    /** Asks to sell the item for its merchant. */
    fn_btn_shangjiadaixiao: ({ spId, dw, s, ss, fn_callback }: Asked<'spId' | 'dw' | 's' | 'ss'>) =>
      sendSigned(get_Gaturl(), { dt: 'ShangJiaDaiXiao', spId, dw, s, ss }, fn_callback),

    /** `dw`: "addLikeIt" or "delLikeIt". */
    fn_btn_shoucang(asked: Asked<'spId' | 'dw' | 's' | 'ss', { data: ServerReply; lastDw: Id; dwId: Id }>) {
      const { spId, dw, s, ss, fn_callback } = asked
      const fields = { dt: 'doLikeIt_20160531', beiLikeSpid: spId, dw, s, ss }
      return sendSigned(get_Gaturl(), fields, (data) => fn_callback({ data, lastDw: dw, dwId: spId }))
    },

    fn_get_shangpin_list: listBy(LIST),
    fn_get_tag_goods_list: listBy(TAG_LIST),

    fn_get_Shop_SpDetail({ spId, dw, fn_callback }: Asked<'spId' | 'dw'>) {
      const fields = { dt: 'getSpDetail', spId, dw, userId: store.get('userId'), quanxian: 'pass' }
      return send(get_Gaturl(), fields, fn_callback)
    },

    /** Opens the chat with another user. */
    fn_btn_toUserIm: ({ userId, userNickName, userTx }: { userId: Id; userNickName: string; userTx: string }) =>
      openChat({ userId, userNickName, user_tx: userTx }, { refused: failed, failed }),
  }
}
