import { store } from './store'

/**
 * What the client asks first at every start is on its way while its script still is: `index.html` sends again what is
 * kept here, and leaves the answers in `ahead`. Only for questions, which change nothing on the server.
 */
const KEY = 'ahead'
/** How long after the start such an answer is as good as a new one, in milliseconds. */
const FRESH = 20_000

declare global {
  /** By address and form. Whatever isn't a good answer is none. */
  var ahead: Map<string, Promise<unknown>> | undefined
}

const asked = new Map<string, string>()

/** The next start asks this ahead, and whatever else this one asks: one question at each address. */
export function askAhead(address: string, form: URLSearchParams) {
  asked.set(address, String(form))
  store.set(KEY, JSON.stringify([...asked]))
}

/** The answer to the same question, to the last letter, if this start has asked it ahead. Given once. */
export async function answerAhead(address: string, form: URLSearchParams, signal: AbortSignal): Promise<unknown> {
  const question = address + form
  const answer = globalThis.ahead?.get(question)
  globalThis.ahead?.delete(question)
  if (!answer || Date.now() - performance.timeOrigin > FRESH) return
  const end = new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason), { once: true }))
  return Promise.race([answer, end])
}

/** The questions tell who asks: none of it outlasts a session. */
export function forgetAhead() {
  asked.clear()
  store.remove(KEY)
  globalThis.ahead?.clear()
}
