import { tellPage } from '@/openPage'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import { useSend } from '@/server/send'
import { badges } from '@/ui/badges'

/** Asks again and again for the number of unread messages. At most one poll runs. */
export function useMessagePoll() {
  const screen = useScreen()
  const send = useSend()
  let stop = () => {}

  function start(period: number) {
    stop()
    stop = screen.every(period, poll)
  }

  async function poll() {
    if (!(Number(store.get('userId')) > 0)) return stop()
    const reply = await send('getWoDeIM_newMsg_0204', {}, { refused: false, failed: false })
    if (reply) mark(reply.c)
  }

  function mark(unread: Id = 0) {
    badges.div_tip_hasNewMsg = Number(unread) > 0
    tellPage('tab-wode', 'has_you_dd_mark1_msg', { c: unread })
  }

  return { start, stop: () => stop(), mark }
}
