/**
 * The client's shared functions under one name, as older screens and scripts know them. New code imports each from the
 * room that it is about.
 */
export * from '@/account/gotoLogin'
export * from '@/account/session'
export * from '@/articles/preview'
export * from '@/editor/publishing'
export * from '@/export/addresses'
export * from '@/forwarding/sharing'
export * from '@/legacy/openers'
export * from '@/mine/paying'
export { updateUserInfo } from '@/mine/profile'
export * from '@/pictures/remote'
export * from '@/pictures/sizes'
export * from '@/platform/elements'
export * from '@/platform/log'
export * from '@/platform/values'
export * from '@/server/codes'
export * from '@/server/endpoints'
export * from '@/server/settings'
export * from '@/server/signing'
