/*
 * Polls for unread messages on the current screen's timer and passes the count to a badge and to
 * `tab-wode`.
 */
import { screens, useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import * as a_js from './a_js'
import { useServer } from './ask'
import { badges } from './badges'

/** Asks again and again for the number of unread messages. At most one poll runs. */
export function useMessagePoll() {
  const screen = useScreen()
  const { ask } = useServer()
  let stop = () => {}

  function start(period: number) {
    stop()
    stop = screen.every(period, poll)
  }

  async function poll() {
    const userId = store.get('userId')
    // A missing, zero or non-numeric id ends the timer, so a later login needs `start` again.
    if (!(Number(userId) > 0)) return stop()
    const reply = await ask<{ c: number | string }>(
      a_js.get_Gat_xiaoxi_url(),
      { dt: 'getWoDeIM_newMsg_0204', userId },
      { ok: '0000', refused: false, failed: false },
    )
    if (!reply) return
    // `c` may be text: '0' is truthy, yet `Number('0') > 0` is false.
    badges.div_tip_hasNewMsg = Number(reply.c) > 0
    screens.fire('tab-wode', { dt: 'has_you_dd_mark1_msg', c: reply.c })
  }

  return { start, stop: () => stop() }
}
