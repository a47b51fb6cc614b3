/**
 * What the client uses and the phones of 2021 (Chromium 92, iOS 15.4) don't have yet. `main.ts` imports it first, and
 * the linter's list of what counts as there stands in `eslint.config.js`.
 */
function give(owner: object, missing: Record<string, unknown>) {
  for (const [name, value] of Object.entries(missing)) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
  }
}

give(AbortSignal, {
  any(signals: AbortSignal[]) {
    const first = new AbortController()
    for (const signal of signals) {
      if (signal.aborted) first.abort(signal.reason)
      signal.addEventListener('abort', () => first.abort(signal.reason), { signal: first.signal })
    }
    return first.signal
  },

  timeout(ms: number) {
    const limit = new AbortController()
    setTimeout(() => limit.abort(new DOMException('signal timed out', 'TimeoutError')), ms)
    return limit.signal
  },
})

give(Array.prototype, {
  findLast<Entry>(this: Entry[], isWanted: (entry: Entry, index: number, all: Entry[]) => unknown) {
    for (let index = this.length - 1; index >= 0; index--) {
      if (isWanted(this[index]!, index, this)) return this[index]
    }
  },
})

give(Object, {
  hasOwn: (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name),
})

give(URL, {
  canParse(address: string, base?: string) {
    try {
      return Boolean(new URL(address, base))
    } catch {
      return false
    }
  },
})
