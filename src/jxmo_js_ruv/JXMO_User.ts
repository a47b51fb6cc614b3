/** A second copy of the user's requests, for the membership: it says nothing when one has failed. */
import { type CommonPostParams, fn_common_post as post } from '@/jxmo_js/JXMO_User'
import { userRequests } from '@/legacy/userRequests'

// What stands below takes the place of what bears the same name there.
export * from '@/jxmo_js/JXMO_User'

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
} = userRequests(false)

/** A refusal is still told, where the caller wants that. */
export const fn_common_post = (params: CommonPostParams) =>
  post({ ...params, if_show_tip: { ...params.if_show_tip, tip_connect_error: false } })
