import { store } from '@/platform/store'
import type { Id } from './records'

interface Records<Sent, Row> {
  /**
   * A page of the user's own, the newest first: none after the last one, nothing when the server doesn't say. It may be
   * that page of several lists.
   */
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

/** By user and thing. */
export type Tries<Sent> = Map<string, Try<Sent>[]>

/**
 * Finds out what has become of earlier tries without an answer, where the next one would make a second record. One has
 * arrived where a record is newer than the try, equal in all that was sent, and not that of another try.
 *
 * Gives a function to call before each try. It looks at this user's earlier ones for the same `thing`, such as an item,
 * and gives nothing when the server doesn't say. `arrived`: those that the server has. `attempt` makes the next try, whose
 * answer ends the matter; `forget` does so where the user has heard of them in another way. Whoever hands in `tries` can
 * keep them beyond the screen that they were made on.
 */
export function rememberTries<Sent, Row>(
  { load, numberOf, isSame }: Records<Sent, Row>,
  tries: Tries<Sent> = new Map(),
) {
  const isAfter = (row: Row, number: number) => Number(numberOf(row)) > number

  /** Gives the newest records, as far back as that number, the oldest first. */
  async function loadSince(number: number) {
    const rows: Row[] = []
    for (let page = 0; ; page++) {
      const loaded = await load(page, rows.at(-1))
      if (!loaded) return
      // A page begins with the end of the one before when something has come between the two.
      const found = loaded.filter((row) => !rows.some((known) => numberOf(known) === numberOf(row)))
      rows.push(...found)
      if (!found.some((row) => isAfter(row, number)))
        return rows.sort((a, b) => Number(numberOf(a)) - Number(numberOf(b)))
    }
  }

  return async function look(thing: Id = '') {
    const key = `${store.get('userId')} ${thing}`
    const forget = () => tries.delete(key)
    const earlier = () => tries.get(key) ?? []
    const looked = earlier()
    await Promise.all(looked.map(({ isOver }) => isOver))
    const rows = await loadSince(Math.min(...looked.map(({ after }) => after)))
    if (!rows) return

    const arrived: { sent: Sent; row: Row }[] = []
    // The last try first: one before it that never arrived may read like what has come of it.
    for (const { sent, after } of [...looked].reverse()) {
      for (const row of rows) {
        const isTaken = arrived.some((other) => other.row === row)
        const isIt = isAfter(row, after) && !isTaken && (await isSame(row, sent))
        if (isIt === undefined) return
        if (!isIt) continue
        arrived.unshift({ sent, row })
        break
      }
    }

    async function attempt<Answer>(sent: Sent, send: () => Promise<Answer>): Promise<Answer> {
      const after = Math.max(0, ...rows!.map((row) => Number(numberOf(row))))
      const answer = send()
      tries.set(key, [...earlier(), { sent, after, isOver: answer.catch(() => {}) }])
      if (await answer) forget()
      return answer
    }
    return { arrived, attempt, forget }
  }
}
