/** Texts that survive a restart, shared by all screens. A key that was never written reads as null. */
export const store = {
  get(key: string): string | null {
    return memory.get(key) ?? read(key)
  },
  set(key: string, value: unknown) {
    const text = String(value)
    try {
      localStorage.setItem(key, text)
      memory.delete(key)
    } catch {
      // Storage refused or full: the value lives at least as long as the page.
      memory.set(key, text)
    }
  },
  remove(key: string) {
    memory.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // Nothing was stored then.
    }
  },
  /** Every key that begins so. */
  keys(start: string): string[] {
    const all = [...memory.keys(), ...storedKeys()]
    return all.filter((key) => key.startsWith(start))
  },
}

const memory = new Map<string, string>()

function read(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

function storedKeys(): string[] {
  try {
    return Object.keys(localStorage)
  } catch {
    return []
  }
}
