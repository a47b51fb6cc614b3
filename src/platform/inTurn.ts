import { useDebounceFn } from '@vueuse/core'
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

/** Work of several steps can call `goesOn` after each: its time begins anew. */
export type Queue = <Result>(work: (goesOn: () => void) => Promise<Result>) => Promise<Result>

/**
 * Lets transfers run one at a time, in the order in which they were asked for, whoever asks. The next one waits no longer
 * than `patience`, in milliseconds.
 */
export function openQueue(patience?: number): Queue {
  let last: Promise<unknown> = Promise.resolve()
  return (work) => {
    let goesOn = () => {}
    const isStuck = new Promise<void>((resolve) => {
      if (patience) goesOn = useDebounceFn(resolve, patience)
    })
    const own = last.then(() => {
      goesOn()
      return work(goesOn)
    })
    last = Promise.race([own.catch(() => {}), isStuck])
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
