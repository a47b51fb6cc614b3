import { answerAhead, askAhead } from './ahead'

/** No good answer in time: an HTTP error and anything but JSON are none. `cancelled`: the caller no longer wants it. */
export class RequestFailed extends Error {
  constructor(
    message: string,
    readonly cancelled = false,
  ) {
    super(message)
    this.name = 'RequestFailed'
  }
}

export type Fields = Record<string, unknown>

/** A form as it goes over the wire: every value as text, a missing one as the text "null". */
export function formText(fields: Fields): URLSearchParams {
  return new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value ?? null)]))
}

export interface Post {
  /** How long the answer may take, in milliseconds. */
  timeout: number
  signal?: AbortSignal
  /** Every start asks this: the next one does so before its script is there. Only for what changes nothing. */
  ahead?: boolean
  /** `false` where nobody reads the answer: it may be empty. */
  hasAnswer?: boolean
}

export async function postForm<Reply>(
  address: string,
  fields: Fields,
  { timeout, signal, ahead, hasAnswer }: Post,
): Promise<Reply> {
  const limit = AbortSignal.timeout(timeout)
  const end = signal ? AbortSignal.any([signal, limit]) : limit
  const form = formText(fields)
  if (ahead) askAhead(address, form)
  try {
    const reply = (ahead && (await answerAhead(address, form, end))) || (await ask(address, form, end, hasAnswer))
    if (typeof reply !== 'object' || reply === null) throw new TypeError('not a record')
    return reply as Reply
  } catch (error) {
    throw new RequestFailed((error as Error).message, signal?.aborted)
  }
}

async function ask(address: string, form: URLSearchParams, signal: AbortSignal, hasAnswer = true): Promise<unknown> {
  const response = await fetch(address, { method: 'POST', body: form, signal })
  if (!response.ok) throw new Error(`status ${response.status}`)
  return hasAnswer ? response.json() : {}
}
