/*
 * Wraps the client's settings in functions. Server values come from the settings module and are
 * read at each call, storage and push values come from the build's environment, and the rest are
 * constants or depend on the device. Only the status bar's height is measured on the page itself.
 */
import { isIOS, systemName } from '@/platform/device'
import * as settings from '@/server/settings'
import { APP_NAME, VERSION_CODE, VERSION_NAME } from '@/server/version'

export const get_G_CURRENT_VERSION_NAME = () => VERSION_NAME
export const get_G_CURRENT_VERSION_CODE = () => String(VERSION_CODE)
export const get_G_CURRENT_APP_NAME = () => APP_NAME
export const getGtimeout = () => settings.TIMEOUT
export const get_Gurl = () => settings.SERVER
export const get_G_txurl = () => `${settings.SERVER}/ruv`
export const get_G_picurl = get_G_txurl
export const get_push_url = () => settings.PUSH_SERVER
export const get_voice_url = () => settings.VOICE_SERVICE
export const get_voice_key = () => settings.VOICE_KEY
export const get_pay_url = () => settings.PAY_SERVER
export const get_support_weixin = () => settings.SUPPORT_WEIXIN
export const get_support_qq = () => settings.SUPPORT_QQ
export const get_support_qrpic = () => settings.SUPPORT_QR_CODE
export const get_G_toUp = () => -2000

/**
 * A variable that the build leaves out gives an empty string here, not undefined.
 */
export const get_G_7_host_url = () => import.meta.env.VITE_STORAGE_UPLOAD_URL ?? ''
export const get_G_7_pic_url = () => import.meta.env.VITE_STORAGE_PICTURE_URL ?? ''
export const getG_rongCloud_appkey = () => import.meta.env.VITE_PUSH_APP_KEY ?? ''
export const getG_rongCloud_appsecret = () => import.meta.env.VITE_PUSH_APP_SECRET ?? ''
export const get_G_show_duration = () => (isIOS() ? '200' : '300')
export const get_G_statusBarBackground = () => '#000002'
export const get_header_height = () => 50
export const get_const_NO_USE_PARAMS_VALUE_____OF_THIS_REQUEST = () => '-999999999-'
export const get_G_get_os_name = systemName

/** Height in pixels of the status bar that screens draw beneath, 0 where there is none. */
export function getImmersedHeight(): number {
  const probe = document.createElement('div')
  // `visibility:hidden` keeps the box in the layout so that it can be measured; `display:none`
  // would always give 0.
  probe.style.cssText = 'position:fixed;visibility:hidden;height:env(safe-area-inset-top,0px)'
  document.body.append(probe)
  // Reading the height makes the browser lay out the page at once, so the probe must be attached
  // before this and removed only after it.
  const height = probe.offsetHeight
  probe.remove()
  return height
}
