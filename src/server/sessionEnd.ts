import { isWriting } from '@/platform/front'
import { store } from '@/platform/store'
import type { ServerReply } from './records'

const SESSION_ENDED = '9991'

export const isSessionEnded = ({ code }: ServerReply) => String(code) === SESSION_ENDED

/** Opens the login, unless it is open. Gives whether it did. */
export let askToSignIn = () => false

export const onSessionEnd = (ask: typeof askToSignIn) => void (askToSignIn = ask)

/**
 * Whoever writes something while their session ends signs in over it, and finds it there afterwards. To be called when
 * a request goes out. Gives a function that takes a refusal, and says whether the user was asked to sign in for it.
 */
export function watchWriting() {
  const wasWriting = isWriting()
  const token = store.get('userToken')
  return (reply: ServerReply) =>
    wasWriting && isSessionEnded(reply) && store.get('userToken') === token && askToSignIn()
}
