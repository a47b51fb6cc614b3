import { gotoLogin } from '@/account/gotoLogin'
import { watchSession } from '@/account/session'
import { tellPage } from '@/openPage'
import { showAlert1, toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import type { CanAddReply } from '@/server/records'
import { send } from '@/server/send'
import { isSessionEnded } from '@/server/sessionEnd'

/** Asks before every new item for the keys to publish it. Without them the user has been told why. */
export async function checkIfCanAddNew(signal?: AbortSignal): Promise<CanAddReply | undefined> {
  const isLate = watchSession()
  const reply = await send('checkIfCanAdd', {}, { signal })
  if (!reply || reply.canAddNew === 'yes') return reply
  if (!isSessionEnded(reply)) await showAlert1(reply.msg || '网络连接故障, 重新试一下')
  // Whoever has signed in meanwhile needn't do so again.
  else if (!isLate()) {
    toast(reply.msg)
    gotoLogin()
  }
}

/** Opens the editor for a new item, when one more may be published. Gives whether it opens. */
export async function publishNew(dw: string, signal = whileAwaited()) {
  const paramsAddNew = await checkIfCanAddNew(signal)
  if (paramsAddNew) tellPage('index1', 'open_fa_bu_xx', { dw, paramsAddNew })
  return paramsAddNew !== undefined
}
