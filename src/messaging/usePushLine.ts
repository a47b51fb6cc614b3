import { openPush } from '@/platform/push'
import type { Id } from '@/server/records'
import { send } from '@/server/send'
import { PUSH_SERVER } from '@/server/settings'

interface Options {
  /** The other user. */
  imUserId: Id
  onNews: () => void
  /** Ends when the user leaves. */
  signal: AbortSignal
}

/** Lets two users hear at once of each other's messages. Stays open until the last message is sent. */
export function usePushLine({ imUserId, onNews, signal }: Options) {
  const life = new AbortController()
  let push: ReturnType<typeof openPush> | undefined
  let toUser = ''
  let sendings: Promise<unknown> = Promise.resolve()

  /** `failed`: what the user is told when nobody answers. */
  async function connect(failed: string | false) {
    if (push) return
    const reply = await send('getImChat', { imUserId }, { refused: false, failed, signal })
    // Somebody else may have asked as well.
    if (!reply || push) return
    toUser = reply.g_toUser
    push = openPush(PUSH_SERVER, { fromUser: reply.g_fromUser, onNews, signal: life.signal })
  }

  /** Announces a message as soon as it is sent. */
  function announce(sending: Promise<Id>) {
    const announced = sending.then((id) => push?.notify(toUser, String(id)))
    sendings = Promise.allSettled([sendings, announced])
  }

  signal.addEventListener('abort', async () => {
    await sendings
    life.abort()
  })

  return { connect, announce }
}
