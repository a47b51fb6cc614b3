/**
 * The client's shared functions under one name, as older screens and scripts know them. New code imports each from the
 * room that it is about; what only they still use stands in `legacy/`.
 */

// The client's own, under the names that scripts know.
export * from '@/account/gotoLogin'
export * from '@/account/session'
export {
  apiAddress as get_G_WEIDIAN_API_URL,
  itemNameOf as replace_str_before_to_weidian,
  permissionPage as get_G_WEIDIAN_GETCODE_URL,
  redirectHost as get_weidian_redirect_host,
  uploadAddress as get_G_WEIDIAN_UPLOAD_SP_PIC,
} from '@/export/addresses'
export { updateUserInfo } from '@/mine/profile'
export { isANDROID, isIOS } from '@/platform/device'
export { showAlert1, showMyAlert1 } from '@/platform/dialogs'
export * from '@/platform/log'
export { signedFields as PUB_COMMON_request_params } from '@/server/signing'
export { cleaned as fn_deal_inputed_str, formatShengriDate, hideMiddleMobile, isEmptyString } from '@/server/values'

// Settings and plain values.
export * from '@/legacy/codes'
export * from '@/legacy/compression'
export * from '@/legacy/endpoints'
export * from '@/legacy/settings'
export * from '@/legacy/values'

// What does something. Publishing, articles and payments are in `callbacks`.
export * from '@/legacy/callbacks'
export * from '@/legacy/openers'
export { close_CLOSE_AFTER_PAY } from '@/legacy/pluginPay'
export * from '@/legacy/elements'
export * from '@/legacy/header'
export * from '@/legacy/pictures'
export * from '@/legacy/scripts/nav'
export * from '@/legacy/scripts/pictureModules'
export * from '@/legacy/sharing'
