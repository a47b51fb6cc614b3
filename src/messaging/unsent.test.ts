/*
 * Checks how texts whose answers were lost are found again among the server's records, whether it
 * keeps them whole, cuts them at an emoji or drops emoji. Each case sends its texts with a failing
 * `send`, marks them as doubtful and lets `recognise` look for them in both orders. A text that
 * has left `messages` counts as arrived.
 */
import { expect, test } from 'vitest'
import type { ImRecord } from '@/server/records'
import { ownBubble } from './bubbles'
import { unsentOf } from './unsent'

const [SHORT, LONG, LONGER] = ['好的', '好的😀明天发货', '好的👍后天发货，一共三件']

test.each([
  ['keeps them whole', [SHORT, LONG], [SHORT], [SHORT]],
  ['keeps them whole', [LONG, LONGER, SHORT], [SHORT], [SHORT]],
  ['keeps them whole', [SHORT, LONG, '好的！'], ['好的！', LONG], [LONG, '好的！']],
  // The first had arrived when the second was written: that one can only be a later one.
  ['keeps them whole', [SHORT, SHORT], [SHORT, SHORT], [SHORT, SHORT], 1],
  ['ends them at an emoji', [SHORT, LONG], [SHORT, SHORT], [SHORT, LONG]],
  ['ends them at an emoji', [LONG, SHORT, LONGER], [SHORT, SHORT, SHORT], [LONG, SHORT, LONGER]],
  ['drops emoji', ['好的明天发货', LONG], ['好的明天发货'], ['好的明天发货']],
])('a server %s: of %j, whose answers were lost, it has %j', async (_, sent, stored, arrived, seen = 0) => {
  const records = stored.map((msg_content, index) => ({ id: index + 1, direction: 'isend', msg_type: 1, msg_content }))
  // The last one is looked for first, unless the user sends another one again.
  for (const order of ['last first', 'first first']) {
    // Each order and case has its own key, since `unsentChats` outlives the loop and would bring
    // back texts left over.
    const unsent = unsentOf('1', `${order} ${sent} ${stored}`)
    for (const [index, text] of sent.entries()) {
      const bubble = ownBubble('text', text, '1')
      unsent.add(bubble, { type: 'text', text })
      // The first text has 0 as its `after`, later ones `seen`: with 1, the second can match
      // record 2 but not 1.
      await unsent.attempt(bubble, index && seen, () => Promise.reject(new Error('no answer'))).catch(() => {})
      unsent.doubt(bubble)
    }
    const doubts = unsent.doubts()
    if (order === 'last first') doubts.reverse()
    for (const doubt of doubts) await unsent.recognise(...doubt, records as ImRecord[])
    const left = [...unsent.messages.keys()].map(({ content }) => content)
    expect(sent.filter((text) => !left.includes(text))).toEqual(arrived)
  }
})
