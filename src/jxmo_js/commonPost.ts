import { get_const_NO_USE_PARAMS_VALUE_____OF_THIS_REQUEST } from '@/legacy/settings'
import { toast } from '@/platform/dialogs'
import { showLogs } from '@/platform/log'
import type { ServerReply } from '@/server/records'
import { post } from '@/server/send'
import { signedFields } from '@/server/signing'
import * as JXMO_Const from './JXMO_Const'

export interface CommonPostParams {
  /** The command's own fields. */
  params_post: Record<string, string>
  ajax_url: string
  /** Called once the command has succeeded, and only then. */
  fn_callback: (result: Record<string, unknown> & { data: ServerReply }) => void
  /**
   * What the result carries beside the reply: a field whose value is its own name comes from `params_post`, any other
   * value is taken as it is, and the drop marker leaves the field out.
   */
  fn_callback_params?: Record<string, string>
  if_show_tip: {
    /** On success, the server's `msg`. */
    tip_0000: boolean
    /** A refusal. */
    tip_9999: boolean
    /** No answer. */
    tip_connect_error: boolean
  }
}

/** Sends any command with the signed fields. */
export async function fn_common_post(params: CommonPostParams) {
  const { params_post, ajax_url, fn_callback, fn_callback_params = {}, if_show_tip } = params
  showLogs(`${params_post.dt} → ${ajax_url}`)
  const data = await post(
    ajax_url,
    { ...params_post, ...signedFields() },
    {
      ok: '0000',
      refused: if_show_tip.tip_9999 && JXMO_Const.C__MSG_QINGQIU_SHIBAI(),
      failed: if_show_tip.tip_connect_error && JXMO_Const.C__MSG_ERROR___LIANJIE_SHEBAI_YIHUIER_CHONGSHI(),
    },
  )
  if (!data) return
  if (if_show_tip.tip_0000) toast(data.msg)
  const dropped = get_const_NO_USE_PARAMS_VALUE_____OF_THIS_REQUEST()
  const echoes = Object.entries(fn_callback_params)
    .filter(([, value]) => value !== dropped)
    .map(([name, value]) => [name, value === name ? params_post[name] : value])
  fn_callback({ ...Object.fromEntries(echoes), data })
}
