import { store } from '@/platform/store'
import type { Id } from './records'

interface Records<Sent, Row> {
  /** A page of the user's own, the newest first: none after the last one, nothing when the server doesn't say. */
  load: (page: number, last?: Row) => Promise<Row[] | undefined>
  /** Grows from record to record. */
  numberOf: (row: Row) => Id
  /** Whether the record is all that was sent; nothing when the server doesn't say. */
  isSame: (row: Row, sent: Sent) => boolean | undefined | Promise<boolean | undefined>
}

interface Try<Sent> {
  sent: Sent
  /** The newest number that the server had before it. */
  after: number
  isOver: Promise<unknown>
}

/**
 * Remembers what was sent without an answer, where it would be there twice if it were sent again. It has arrived where a
 * record is newer than the try, and equal in all that was sent.
 *
 * Gives the look to be taken before each try: whether the last one for the same `thing` has `arrived`, with what it has
 * sent and its record, and `attempt` for the next one, which takes its place and is forgotten once it gives an answer.
 * Nothing when the server doesn't say.
 */
export function rememberTries<Sent, Row>({ load, numberOf, isSame }: Records<Sent, Row>) {
  const tries = new Map<string, Try<Sent>>()

  return async function look(thing: Id = '') {
    const key = `${store.get('userId')} ${thing}`
    const last = tries.get(key)
    await last?.isOver
    const isNewer = (row: Row) => Number(numberOf(row)) > (last?.after ?? Infinity)

    const rows: Row[] = []
    // They reach back to the last try.
    for (let page = 0, reachesBack = false; !reachesBack; page++) {
      const found = await load(page, rows.at(-1))
      if (!found) return
      rows.push(...found)
      reachesBack = !found.some(isNewer)
    }

    let arrived: { sent: Sent; row: Row } | undefined
    for (const row of rows.filter(isNewer)) {
      const isIt = await isSame(row, last!.sent)
      if (isIt === undefined) return
      if (isIt) arrived = { sent: last!.sent, row }
    }

    async function attempt<Answer>(sent: Sent, send: () => Promise<Answer>): Promise<Answer> {
      const answer = send()
      const after = Math.max(0, ...rows.map((row) => Number(numberOf(row))))
      tries.set(key, { sent, after, isOver: answer.catch(() => {}) })
      if (await answer) tries.delete(key)
      return answer
    }
    return { arrived, attempt }
  }
}
