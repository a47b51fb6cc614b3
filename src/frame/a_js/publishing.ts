import { askServer } from '../ask'
import { identity } from '../identity'
import { get_GatGeturl } from './endpoints'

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
