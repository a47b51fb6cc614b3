/**
 * The client's shared functions under one name, as older screens and scripts know them. New code imports each from the
 * room that it is about; what only they still use stands in `legacy/`.
 */
export * from '@/account/gotoLogin'
export * from '@/account/session'
export { previewArticle as preview_tuiwen } from '@/articles/preview'
export * from '@/editor/publishing'
export {
  apiAddress as get_G_WEIDIAN_API_URL,
  itemNameOf as replace_str_before_to_weidian,
  permissionPage as get_G_WEIDIAN_GETCODE_URL,
  redirectHost as get_weidian_redirect_host,
  uploadAddress as get_G_WEIDIAN_UPLOAD_SP_PIC,
} from '@/export/addresses'
export * from '@/legacy/codes'
export * from '@/legacy/compression'
export * from '@/legacy/elements'
export * from '@/legacy/endpoints'
export * from '@/legacy/pictures'
export { close_CLOSE_AFTER_PAY } from '@/legacy/pluginPay'
export * from '@/legacy/settings'
export * from '@/legacy/sharing'
export * from '@/legacy/values'
export * from '@/legacy/openers'
export { findPaymentChannel as checkAppPay, payOrder as doPayStart } from '@/mine/paying'
export { updateUserInfo } from '@/mine/profile'
export { loadPicture as lazyloadX } from '@/pictures/remote'
export { isANDROID, isIOS } from '@/platform/device'
export { showAlert1, showMyAlert1 } from '@/platform/dialogs'
export * from '@/platform/log'
export { cleaned as fn_deal_inputed_str, formatShengriDate, hideMiddleMobile, isEmptyString } from '@/server/values'
export { signedFields as PUB_COMMON_request_params } from '@/server/signing'
