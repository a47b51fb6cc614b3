import { store } from '@/platform/store'
import type { Id } from './records'

interface Records<Sent, Row> {
  /** With one, tries count in every form, and for an hour also after the client has ended. */
  name?: string
  /** Whether the first try goes out also where the server doesn't say what it has. */
  startsBlind?: boolean
  /**
   * A page of the user's own, the newest first: none after the last one, nothing when the server doesn't say. It may be
   * that page of several lists.
   */
  load: (page: number, last?: Row) => Promise<Row[] | undefined>
  /** Grows from record to record. */
  numberOf: (row: Row) => Id
  /**
   * Whether the record is all that was sent; nothing when the server doesn't say. `isBlind`: it may have been there before.
   */
  isSame: (row: Row, sent: Sent, isBlind: boolean) => boolean | undefined | Promise<boolean | undefined>
}

interface Try<Sent> {
  sent: Sent
  /** The newest number that the server had before it, where it said so. */
  after?: number
  /** When it went out. */
  at: number
  /** Ends with its request. One from before the start has none any more. */
  isOver?: Promise<unknown>
}

const KEYS = 'tries_'
/** How the keys of all tries of an account begin. */
const keysOf = (userId: string | null) => `${KEYS}${userId}_`
const HOUR = 3_600_000

/** Those with a name that this client has made, by the key under which the phone has them, too. */
const named = new Map<string, Try<unknown>[]>()

/** What the phone has from before the start. What is sent anew the next day is meant so. */
function readTries<Sent>(key: string): Try<Sent>[] {
  try {
    const tries: Try<Sent>[] = JSON.parse(store.get(key) ?? '[]')
    // A clock that was set back makes them of the future.
    return tries.filter(({ at }) => Math.abs(Date.now() - at) < HOUR)
  } catch {
    // Not written by this version.
    return []
  }
}

/** Forgets what nobody is asked about any more: an order names its customer. */
export function forgetOldTries() {
  for (const key of store.keys(KEYS)) if (!readTries(key).length) store.remove(key)
}

/** Forgets what others than that user have tried. */
export function forgetOthersTries(userId: string | null) {
  for (const key of store.keys(KEYS)) if (!key.startsWith(keysOf(userId))) store.remove(key)
}

/**
 * Keeps what is sent again after a lost answer, such as an order, from being there twice.
 *
 * Gives a function to call before each try. It says which of the user's earlier ones have arrived all the same, or nothing
 * when the server doesn't say; `thing` tells them from tries for others, such as another item. `attempt` then makes the
 * next one. A good answer ends the matter; where the user has heard of those that arrived, `forget` does.
 */
export function rememberTries<Sent, Row>({ name = '', startsBlind, load, numberOf, isSame }: Records<Sent, Row>) {
  const tries = (name ? named : new Map()) as Map<string, Try<Sent>[]>
  const isAfter = (row: Row, number = 0) => Number(numberOf(row)) > number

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
    const key = `${keysOf(store.get('userId'))}${name}_${thing}`
    const earlier = () => tries.get(key) ?? readTries<Sent>(key)
    function forget() {
      tries.delete(key)
      store.remove(key)
    }
    const looked = earlier()
    await Promise.all(looked.map(({ isOver }) => isOver))
    // What was sent blindly a moment ago stands on the first page: to the end of a long list it may take minutes.
    const rows = await loadSince(Math.min(...looked.map(({ after = Infinity }) => after)))
    if (!rows && (looked.length || !startsBlind)) return

    const arrived: { sent: Sent; row: Row }[] = []
    // The last try first: one before it that never arrived may read like what has come of it.
    for (const { sent, after } of [...looked].reverse()) {
      for (const row of rows ?? []) {
        const isTaken = arrived.some((other) => other.row === row)
        const isIt = isAfter(row, after) && !isTaken && (await isSame(row, sent, after === undefined))
        if (isIt === undefined) return
        if (!isIt) continue
        arrived.unshift({ sent, row })
        break
      }
    }

    async function attempt<Answer>(sent: Sent, send: () => Promise<Answer>): Promise<Answer> {
      const after = rows && Math.max(0, ...rows.map((row) => Number(numberOf(row))))
      const last: Try<Sent> = { sent, after, at: Date.now() }
      tries.set(key, [...earlier(), last])
      if (name) store.set(key, JSON.stringify(tries.get(key)))
      const answer = send()
      last.isOver = answer.catch(() => {})
      if (await answer) {
        // Whoever is elsewhere has yet to read of it, and the phone may end the client before they are back.
        if (document.hidden) document.addEventListener('visibilitychange', forget, { once: true })
        else forget()
      }
      return answer
    }
    return { arrived, attempt, forget }
  }
}
