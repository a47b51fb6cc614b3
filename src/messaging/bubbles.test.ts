/*
 * Checks the way from server records to a chat's bubbles: which messages carry a time, what each
 * kind of record turns into, and how loads, live messages and the user's own unsent ones merge
 * into one list. Records come from a small factory whose content is the id, so an expected order
 * can be read as numbers.
 */
import { expect, test } from 'vitest'
import type { ImRecord } from '@/server/records'
import { bubblesOf, ownBubble, spacedTimes } from './bubbles'
import { useBubbles } from './useBubbles'

const record = (id: number, fields: Partial<ImRecord> = {}): ImRecord => ({
  id,
  senderUserId: 2,
  toUserId: '1',
  msg_type: 1,
  msg_content: `${id}`,
  msg_send_date: '2026-03-01 10:00:00',
  direction: '',
  ...fields,
})

test('times stand above the first and the last message of a load, and after a pause', () => {
  const after = (seconds: number) =>
    record(seconds, {
      msg_send_date: new Date(Date.UTC(2026, 2, 1, 10, 0, seconds)).toISOString().slice(0, 19).replace('T', ' '),
    })
  // Gives the ids of the records that have a time above them.
  const shown = (...records: ImRecord[]) =>
    spacedTimes(records).flatMap((time, index) => (time ? [Number(records[index]!.id)] : []))
  expect(shown(after(0), after(100), after(200))).toEqual([0, 200])
  // The pause counts from the last time shown, not from the previous message: 350 follows 200 by
  // only 150 seconds, yet it gets a time because 0 was the last one shown.
  expect(shown(after(0), after(200), after(350), after(500))).toEqual([0, 350, 500])
  // A date that can't be read is shown as it is, and the message after it gets a time too.
  expect(shown(after(0), record(1, { msg_send_date: '刚刚' }), after(2), after(3), after(4))).toEqual([0, 1, 2, 4])
  const at = (...dates: string[]) => shown(...dates.map((msg_send_date, id) => record(id, { msg_send_date })))
  expect(at('2026/3/1 9:01', '2026/3/1 9:02', '2026/3/1 9:03')).toEqual([0, 2])
  expect(at('12-31 23:50', '01-01 09:00', '01-01 09:01', '01-01 09:02')).toEqual([0, 1, 3])
  // With an earlier time passed in, the list continues a chat: 200 is too soon after 0, 301 is
  // not, and the last message gets no time of its own.
  const [first, ...live] = [after(0), after(200), after(301), after(302)]
  expect(spacedTimes(live, first!.msg_send_date)).toEqual(['', live[1]!.msg_send_date, ''])
})

test('a message about an item shows the item and then the words; an unknown kind or a missing file shows nothing', () => {
  const about = record(7, {
    msg_type: '4',
    msg_content: '还有吗<br/><b>急</b>\r\n谢谢<br>再见<BR />\n',
    spImg: 'http%3A//x/1.jpg',
    spDesc: '%u6BDB%u8863 100%',
    spPrice: '9.9',
    senderUserId: 1,
  })
  const unseen = [record(8, { msg_type: '9' }), record(9, { msg_type: '2', msg_content: null })]
  // One record about an item makes two bubbles, and only the first carries the time. The sender's
  // id 1 is a number and the user's a text, yet they have to match.
  const bubbles = bubblesOf([about, ...unseen], ['10:00', '10:01', '10:02'], '1')
  expect(bubbles).toMatchObject([
    {
      type: 'sp_tu_wen',
      content: { picture: 'http://x/1.jpg', description: '毛衣 100%', price: '9.9' },
      time: '10:00',
      isOwn: true,
    },
    { type: 'text', content: '还有吗\n<b>急</b>\n谢谢\n再见\n', time: '' },
  ])
})

test('messages are shown once and in order, however they come', () => {
  const { bubbles, add, settle } = useBubbles()
  const come = (...ids: number[]) =>
    add(
      bubblesOf(
        ids.map((id) => record(id)),
        [],
        '1',
      ),
    )
  const shown = () => bubbles.value.map(({ content }) => content).join(' ')

  come(5, 6)
  const own = ownBubble('text', 'own', '1')
  add([own])
  const lost = ownBubble('text', 'lost', '1')
  add([lost])
  // The 6 comes a second time and must not be doubled. The own bubble that is still waiting stays
  // below what arrives.
  come(6, 7)
  settle(lost)
  expect(shown()).toBe('5 6 7 lost own')
  // The server took the own one before 9, and has given it out already.
  come(8, 9)
  // Once the own bubble has the id 8, the next load drops the server's copy and puts the bubble in
  // that place, before 9.
  own.id = 8
  come(3, 4, 5)
  expect(shown()).toBe('3 4 5 6 7 lost own 9')
  expect(bubbles.value).toHaveLength(8)
})
