import { reactive } from 'vue'
import type { ImRecord } from '@/server/records'

interface Product {
  picture: string
  description: string
  price: string
}

type Content = { type: 'text' | 'image' | 'sound'; content: string } | { type: 'sp_tu_wen'; content: Product }

/** One entry of a chat. A message about an item has two: the item, and what is said of it. */
export type Bubble = Content & {
  /** Its number on the screen. */
  currentId: number
  /**
   * Its place: the number that the server has given its message; they grow with time. Without one it is `Infinity`, below
   * all others, and after a failure half a number more than the message that it stays under.
   */
  id: number
  isOwn: boolean
  sender_userid: string
  /** What stands above it. */
  time: string
  /** How its sending goes. */
  tip: '' | '发送中' | '发送失败'
}

let made = 0

/** Every bubble comes from here, whoever wrote it and however it came. */
const bubbleOf = (fields: Content & Pick<Bubble, 'id' | 'isOwn' | 'sender_userid' | 'time'>): Bubble => ({
  ...fields,
  tip: '',
  currentId: ++made,
})

/** What the user is sending. Without a number so far, it stands below all others. */
export const ownBubble = (type: 'text' | 'image' | 'sound', content: string, userId: string): Bubble =>
  reactive(bubbleOf({ type, content, id: Infinity, isOwn: true, sender_userid: userId, time: '' }))

/** How a text travels. */
export const wireText = (text: string) => text.replace(/\n/g, '<br/>')
/** A text as it was written, whichever way its line breaks have come. */
export const readText = (text?: string | null) => (text ?? '').replace(/<br\s*\/?>(\r?\n)?|\r\n/gi, '\n')

function contentsOf({ msg_type, msg_content, spImg, spDesc, spPrice }: ImRecord): Content[] {
  if (msg_content == null) return []
  const text: Content = { type: 'text', content: readText(msg_content) }
  switch (Number(msg_type)) {
    case 1:
      return [text]
    // Without an address, its file has yet to come.
    case 2:
      return msg_content ? [{ type: 'image', content: msg_content }] : []
    case 3:
      return msg_content ? [{ type: 'sound', content: msg_content }] : []
    case 4: {
      const [picture, description, price] = [spImg, spDesc, spPrice].map((field) => unescape(field ?? ''))
      return [{ type: 'sp_tu_wen', content: { picture: picture!, description: description!, price: price! } }, text]
    }
    default:
      return []
  }
}

/** The bubbles of messages that came together, the oldest first, and above each message its time. */
export const bubblesOf = (records: ImRecord[], times: string[], userId: string) =>
  records.flatMap((record, index) =>
    contentsOf(record).map((content, part) =>
      bubbleOf({
        ...content,
        id: Number(record.id),
        isOwn: String(record.senderUserId) === userId,
        sender_userid: String(record.senderUserId),
        time: part ? '' : times[index]!,
      }),
    ),
  )

const PAUSE = 300_000
/** Written with slashes, every phone reads it, also with an hour of one digit. */
const parse = (date: string) => Date.parse(date.replaceAll('-', '/'))

/**
 * The times above messages that came together: none when the last one that was shown is only minutes older. Without any
 * `shown` above them, the newest has its time as well.
 */
export function spacedTimes(records: ImRecord[], shown?: string): string[] {
  let last = shown ?? ''
  return records.map(({ msg_send_date }, index) => {
    const isNewest = shown === undefined && index === records.length - 1
    if (!isNewest && Math.abs(parse(msg_send_date) - parse(last)) < PAUSE) return ''
    last = msg_send_date
    return last
  })
}

/** The address of the picture in it, "" without one. */
export function pictureIn({ type, content }: Bubble): string {
  if (type === 'sp_tu_wen') return content.picture
  return type === 'image' ? content : ''
}
