import { tellPage } from '@/openPage'
import { showAlert1 } from '@/platform/log'
import { send } from '@/server/send'

/** Asks before every new item whether the user may publish one more. Without an answer the user has been told. */
export const checkIfCanAddNew = (signal?: AbortSignal) => send('checkIfCanAdd', {}, { signal })

/** Opens the editor for a new item, when one more may be published. It reports to the screen `fromWebviewId`. */
export async function publishNew(dw: string, fromWebviewId: string, signal?: AbortSignal) {
  const paramsAddNew = await checkIfCanAddNew(signal)
  if (paramsAddNew?.canAddNew === 'yes') tellPage('index1', 'open_fa_bu_xx', { dw, fromWebviewId, paramsAddNew })
  else if (paramsAddNew) showAlert1(paramsAddNew.msg)
}
