import type { CardButton } from '@/feed/cardButtons'
import { postPictures } from '@/forwarding/postPictures'
import { isIOS } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import type { ReplyOf } from '@/server/commands'
import { SLOTS, type SpRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'

interface Posting extends Expected<ReplyOf<'getShangPin'>> {
  /** Ends with the screen. */
  signal: AbortSignal
  /** The kind or order of the list that the item stands in. */
  dw?: string
  /** Its name alone goes along, without a price. */
  isText?: boolean
  /** Goes along where the item has no picture. */
  standIn?: string
  /** A tap uncovers the phone while the pictures are fetched. */
  tapCloses?: boolean
}

/** The card's button for it. An iPhone has no way to post. */
export const postButtons = (label: string): CardButton[] =>
  isIOS() ? [] : [{ label, glyph: 'icon-shareto', act: 'forward' }]

const newestPost = newestOnly()

/**
 * Makes a post of an item in the messaging app of an Android phone, with the pictures before its first empty place.
 * Whoever asks for another one meanwhile gets that.
 */
export async function postItem({ sp_id, sp_desc }: SpRecord, { dw, isText, standIn, tapCloses, ...expected }: Posting) {
  if (isIOS()) return
  const signal = newestPost(expected.signal)
  toast('正在准备转图...')
  const reply = await send('getShangPin', { sp_id, ...(dw && { dw }) }, { ...expected, signal: whileAwaited() })
  if (!reply) return
  // It may have been deleted.
  const item: Partial<SpRecord> = reply.sp0 ?? {}
  const { sp_name, sp_price } = item
  const name = sp_name || sp_desc.trim().split('\n')[0]!
  const places = [...SLOTS.map((slot) => item[`sp_detail_pic${slot}_720`] ?? ''), '']
  const pictures = places.slice(0, places.indexOf(''))
  if (!pictures.length && standIn) pictures.push(standIn)
  const text = isText || !sp_price ? name : `${name} 价格：￥${sp_price}`.trim()
  // Not awaited: whoever has tapped its notice away can begin anew.
  void postPictures(text, pictures, signal, { tapCloses })
}
