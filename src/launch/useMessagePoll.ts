import { watchSession } from '@/account/session'
import { tellFact } from '@/facts'
import { onceMore } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { badges } from '@/ui/badges'

/** Asks again and again for the number of unread messages. At most one poll runs. `refused`: what a refusal says. */
export function useMessagePoll({ refused = false }: { refused?: string | false } = {}) {
  const screen = useScreen()
  const ask = useAsk()
  let stop = () => {}

  function start(period: number) {
    stop()
    stop = screen.every(period, poll)
  }

  /** For as long as a chat is open. `unread`: how many messages wait beside it. */
  function pause(unread: unknown) {
    stop()
    if (Number(unread) <= 0) badges.div_tip_hasNewMsg = false
  }

  /** One at a time: where answers stay away, they would hold all of the phone's connections. */
  const poll = onceMore(async () => {
    if (!(Number(store.get('userId')) > 0)) return stop()
    const isLate = watchSession()
    const reply = await ask('getWoDeIM_newMsg_0204', {}, { refused, failed: false })
    if (!reply || isLate()) return
    const count = Number(reply.c) || 0
    badges.div_tip_hasNewMsg = count > 0
    tellFact('unreadCounted', { count })
  })

  return { start, stop: () => stop(), pause, poll }
}
