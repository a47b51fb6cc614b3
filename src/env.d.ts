/** Settings of the build, all of them: other servers, outside services and their keys. */
interface ImportMetaEnv {
  /** Where chats hear of new messages at once. */
  readonly VITE_PUSH_URL?: string
  /** A service that makes voices playable on every phone, and its key. This client's own voices don't need one. */
  readonly VITE_VOICE_URL?: string
  readonly VITE_VOICE_KEY?: string
  /** Where payment orders are made, and the service that takes the payments. */
  readonly VITE_PAY_URL?: string
  readonly VITE_PAYMENT_URL?: string
  /** The service's own accounts, for users who need help; the third is the address of a QR code's picture. */
  readonly VITE_SUPPORT_WEIXIN?: string
  readonly VITE_SUPPORT_QQ?: string
  readonly VITE_SUPPORT_QRPIC?: string
  /** The outside shop platform, the host that it leads back to, and the key for it. */
  readonly VITE_WEIDIAN_BASE?: string
  readonly VITE_WEIDIAN_REDIRECT_HOST?: string
  readonly VITE_WEIDIAN_APP_KEY?: string
  /** For older scripts. */
  readonly VITE_API_HOST?: string
  readonly VITE_STORAGE_UPLOAD_URL?: string
  readonly VITE_STORAGE_PICTURE_URL?: string
  readonly VITE_PUSH_APP_KEY?: string
  readonly VITE_PUSH_APP_SECRET?: string
}

/** The compiler takes no other. */
interface ViteTypeOptions {
  strictImportMetaEnv: unknown
}
