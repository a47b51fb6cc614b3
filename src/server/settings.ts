/** The client speaks to the server that it comes from. Outside services are settings of the build. */
const SERVER_BASE = globalThis.location?.origin ?? 'http://localhost:8080'

export const get_Gurl = () => SERVER_BASE
export const get_G_txurl = () => `${SERVER_BASE}/ruv`
export const get_G_picurl = get_G_txurl
/** Where chats hear of new messages at once. */
export const get_push_url = () => import.meta.env.VITE_PUSH_URL || SERVER_BASE
/** A service that makes voices playable on iPhones, and its key. This client's own voices don't need one. */
export const get_voice_url = () => import.meta.env.VITE_VOICE_URL ?? ''
export const get_voice_key = () => import.meta.env.VITE_VOICE_KEY ?? ''
/** Where payment orders are made. */
export const get_pay_url = () => import.meta.env.VITE_PAY_URL || SERVER_BASE
/** The service's own accounts, for users who need help. */
export const get_support_weixin = () => import.meta.env.VITE_SUPPORT_WEIXIN || 'hezhan_kefu'
export const get_support_qq = () => import.meta.env.VITE_SUPPORT_QQ || '10001'
/** The address of a picture: the QR code of the service's public account. */
export const get_support_qrpic = () => import.meta.env.VITE_SUPPORT_QRPIC ?? ''
/** How long the server's answer may take, in milliseconds. */
export const TIMEOUT = 60_000
