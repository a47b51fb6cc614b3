import { isWriting } from '@/platform/front'
import { store } from '@/platform/store'
import type { ServerReply } from './records'

const SESSION_ENDED = '9991'

export const isSessionEnded = ({ code }: ServerReply) => String(code) === SESSION_ENDED

let askToSignIn = () => false

/** `ask` gives whether it does so: some are about to sign in. */
export const onSessionEnd = (ask: typeof askToSignIn) => void (askToSignIn = ask)

/**
 * Whoever writes something while their session ends signs in over it, and finds it there afterwards. To be called when
 * a request goes out. Gives what its refusal is shown to: whether the user is asked to sign in.
 */
export function watchWriting() {
  const wasWriting = isWriting()
  const token = store.get('userToken')
  return (reply: ServerReply) =>
    wasWriting && isSessionEnded(reply) && store.get('userToken') === token && askToSignIn()
}
