import { setImmediate as pause } from 'node:timers/promises'

const ROWS = 100

let last: Promise<void> = Promise.resolve()

/** Works through a picture's rows, one picture after the other, in pieces so short that the server answers in between. */
export function inBands(height: number, work: (from: number, to: number) => void): Promise<void> {
  const done = last.then(async () => {
    for (let from = 0; from < height; from += ROWS) {
      await pause()
      work(from, Math.min(from + ROWS, height))
    }
  })
  last = done.catch(() => {})
  return done
}
