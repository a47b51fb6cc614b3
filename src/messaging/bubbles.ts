import type { ImRecord } from '@/server/records'

export interface Product {
  picture: string
  description: string
  price: string
}

type Content = { type: 'text' | 'image' | 'sound'; content: string } | { type: 'sp_tu_wen'; content: Product }

/** One entry of a chat. A message about an item has two: the item, and what is said of it. */
export type Bubble = Content & {
  /** Its number on the screen. */
  currentId: number
  /** The number that the server has given its message; they grow with time. */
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
export const ownBubble = (type: 'text' | 'image' | 'sound', content: string, userId: string) =>
  bubbleOf({ type, content, id: Infinity, isOwn: true, sender_userid: userId, time: '' })

const LINE_BREAK = '<br/>'

/** How a text travels. */
export const wireText = (text: string) => text.replace(/\n/g, LINE_BREAK)

function contentsOf({ msg_type, msg_content, spImg, spDesc, spPrice }: ImRecord): Content[] {
  const text: Content = { type: 'text', content: msg_content.split(LINE_BREAK).join('\n') }
  switch (Number(msg_type)) {
    case 1:
      return [text]
    case 2:
      return [{ type: 'image', content: msg_content }]
    case 3:
      return [{ type: 'sound', content: msg_content }]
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
    contentsOf(record).map((content) =>
      bubbleOf({
        ...content,
        id: Number(record.id),
        isOwn: record.direction === 'isend' || String(record.senderUserId) === userId,
        sender_userid: String(record.senderUserId),
        time: times[index]!,
      }),
    ),
  )

const PAUSE = 300_000

/** The first and the last of them show their times, and the ones between when minutes have passed since the one before. */
export function spacedTimes(records: ImRecord[]): string[] {
  let shown = NaN
  return records.map(({ msg_send_date }, index) => {
    const time = Date.parse(msg_send_date.replace(' ', 'T'))
    if (index < records.length - 1 && time - shown < PAUSE) return ''
    shown = time
    return msg_send_date
  })
}

/** The address of the picture in it, "" without one. */
export function pictureIn({ type, content }: Bubble): string {
  if (type === 'sp_tu_wen') return content.picture
  return type === 'image' ? content : ''
}
