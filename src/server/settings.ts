/** The client speaks to the server that it comes from. Outside services are settings of the build. */
export const SERVER = globalThis.location?.origin ?? 'http://localhost:8080'
/** Where chats hear of new messages at once. */
export const PUSH_SERVER = import.meta.env.VITE_PUSH_URL || SERVER
/** A service that makes voices playable on every phone, and its key. This client's own voices don't need one. */
export const VOICE_SERVICE = import.meta.env.VITE_VOICE_URL ?? ''
export const VOICE_KEY = import.meta.env.VITE_VOICE_KEY ?? ''
/** Where payment orders are made. */
export const PAY_SERVER = import.meta.env.VITE_PAY_URL || SERVER
/** The service's own accounts, for users who need help. */
export const SUPPORT_WEIXIN = import.meta.env.VITE_SUPPORT_WEIXIN || 'hezhan_kefu'
export const SUPPORT_QQ = import.meta.env.VITE_SUPPORT_QQ || '10001'
/** The address of a picture: the QR code of the service's public account. */
export const SUPPORT_QR_CODE = import.meta.env.VITE_SUPPORT_QRPIC ?? ''

/** How long the server's answer may take, in milliseconds. */
export const TIMEOUT = 60_000
