import { openQueue } from '@/platform/inTurn'
import { watchSession } from './session'

/** In milliseconds. What has had no answer by then has reached the server long ago, or never will. */
const PATIENCE = 10_000

/**
 * Lets what a user changes go to the server one after another, so that their last change is the one that stays. Nothing is
 * sent in the name of whoever signs in meanwhile, and an answer that comes then is dropped.
 */
export function openUserQueue() {
  const queue = openQueue(PATIENCE)
  return async <Reply>(ask: () => Promise<Reply>): Promise<Reply | undefined> => {
    const isOver = watchSession()
    const reply = await queue(async () => (isOver() ? undefined : ask()))
    return isOver() ? undefined : reply
  }
}
