import type { FieldsOf } from '@/server/commands'

/** What the lists of messages say when they can't be had. */
export const TROUBLE = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下..' }

/**
 * A server may say in words that a chat has no messages, or none before the oldest. Where the user has read some, and asks
 * for the newest, words are a refusal.
 */
export const orNone = (asked: FieldsOf<'getWoDeIMdetail_latest__0129'>) => ({
  isDone: async () => asked.before_im_id !== 'last10' || !Number(asked.last_refresh_detail_id),
})
