import { toast } from '@/platform/dialogs'
import { screens } from '@/platform/screens'
import { store } from '@/platform/store'
import type { ServerReply } from '@/server/records'
import { send } from '@/server/send'
import { gotoLogin } from './gotoLogin'

interface Asking {
  /** Nobody waits for the answer: without one the user isn't told. */
  quietly?: boolean
  signal?: AbortSignal
}

/**
 * The signed-in user's own record. Whoever has no session with the server any more is asked to sign in. An answer that
 * comes after another user has signed in is dropped.
 */
export async function loadOwnDetail({ quietly = false, signal }: Asking = {}) {
  const asked = store.get('userToken')
  const isLate = () => store.get('userToken') !== asked

  function refused({ code, msg }: ServerReply) {
    if (isLate()) return
    const isOver = code === '9991'
    if (isOver || !quietly) toast(msg)
    // A registration may lie over the login.
    if (isOver && !screens.find('login')?.look.visible) gotoLogin()
  }

  const reply = await send('getMyDetail_1208', {}, { refused, failed: quietly ? false : undefined, signal })
  return isLate() ? undefined : reply
}
