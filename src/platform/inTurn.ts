import { RequestFailed } from './http'

interface Chain<Entry> {
  failed?: (entry: Entry, index: number) => void
  /** Whether a failed step ends the chain. Otherwise it goes on with the next entry. */
  stops?: boolean
}

/**
 * Takes the entries one after another; each step begins when the one before has ended. A transfer that was cancelled
 * ends the chain. Gives whether every step has succeeded.
 */
export async function inTurn<Entry>(
  entries: readonly Entry[],
  step: (entry: Entry, index: number) => Promise<unknown>,
  { failed, stops }: Chain<Entry> = {},
): Promise<boolean> {
  let isWhole = true
  for (const [index, entry] of entries.entries()) {
    try {
      await step(entry, index)
    } catch (error) {
      isWhole = false
      if (error instanceof RequestFailed && error.cancelled) break
      failed?.(entry, index)
      if (stops) break
    }
  }
  return isWhole
}

/** The next work begins when this has ended, or when it calls `letNext`. */
export type Queue = <Result>(work: (letNext: () => void) => Promise<Result>) => Promise<Result>

/**
 * Lets transfers run one at a time, in the order in which they were asked for, whoever asks. The next one waits no longer
 * than `patience`, in milliseconds.
 */
export function openQueue(patience?: number): Queue {
  let last: Promise<unknown> = Promise.resolve()
  return (work) => {
    let letNext = () => {}
    const isLetIn = new Promise<void>((resolve) => (letNext = resolve))
    const own = last.then(() => {
      if (patience) setTimeout(letNext, patience)
      return work(letNext)
    })
    last = Promise.race([own.catch(() => {}), isLetIn])
    return own
  }
}

/**
 * Lets work run once at a time. Whoever calls while it runs gets one more run after it, since what they have heard of may
 * have come too late for the first.
 */
export function onceMore(work: () => Promise<unknown>): () => Promise<void> {
  let running: Promise<void> | undefined
  let isWanted = false
  async function run() {
    while (isWanted) {
      isWanted = false
      await work()
    }
  }
  return () => {
    isWanted = true
    return (running ??= run().finally(() => (running = undefined)))
  }
}

/**
 * For work of which only the newest run counts. Each run begins with a call, which gives its signal: that ends when the
 * next run begins, and with `life` where it has one.
 */
export function newestOnly(): (life?: AbortSignal) => AbortSignal {
  let run = new AbortController()
  return (life) => {
    run.abort()
    run = new AbortController()
    return life ? AbortSignal.any([run.signal, life]) : run.signal
  }
}
