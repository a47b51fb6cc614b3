/** The client speaks to the server that it comes from. What else it speaks to is set when it is built: see `env.d.ts`. */
export const SERVER = globalThis.location?.origin ?? 'http://localhost:8080'
export const PUSH_SERVER = import.meta.env.VITE_PUSH_URL || SERVER
export const VOICE_SERVICE = import.meta.env.VITE_VOICE_URL ?? ''
export const VOICE_KEY = import.meta.env.VITE_VOICE_KEY ?? ''
export const PAY_SERVER = import.meta.env.VITE_PAY_URL || SERVER
export const SUPPORT_WEIXIN = import.meta.env.VITE_SUPPORT_WEIXIN || 'hezhan_kefu'
export const SUPPORT_QQ = import.meta.env.VITE_SUPPORT_QQ || '10001'
export const SUPPORT_QR_CODE = import.meta.env.VITE_SUPPORT_QRPIC ?? ''

/** How long the server's answer may take, in milliseconds. */
export const TIMEOUT = 60_000
