import { screens } from '@/platform/screens'
import { askServer } from '../ask'
import { identity } from '../identity'
import { get_GatGeturl } from './endpoints'
import { showAlert1 } from './log'

/** Whether the user may publish one more item. The editors get it whole and send its keys back with the item. */
export interface CanAddReply {
  /** "yes", or `msg` says why not. */
  canAddNew?: string
  msg: string
  canKeyT?: string
  canKeyS?: string
  canKeyG?: string
}

/** Asks before every new item. Without an answer the user has been told, and there is no reply. */
export const checkIfCanAddNew = (signal?: AbortSignal) =>
  askServer<CanAddReply>(get_GatGeturl(), { dt: 'checkIfCanAdd', ...identity() }, { signal })

/** Opens the editor for a new item, when one more may be published. It reports to the screen `fromWebviewId`. */
export async function publishNew(dw: string, fromWebviewId: string, signal?: AbortSignal) {
  const paramsAddNew = await checkIfCanAddNew(signal)
  if (paramsAddNew?.canAddNew === 'yes') screens.launch?.fire({ dt: 'open_fa_bu_xx', dw, fromWebviewId, paramsAddNew })
  else if (paramsAddNew) showAlert1(paramsAddNew.msg)
}
