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

export async function postForm<Reply>(
  address: string,
  fields: Fields,
  { timeout, signal }: { timeout: number; signal?: AbortSignal },
): Promise<Reply> {
  const limit = AbortSignal.timeout(timeout)
  try {
    const response = await fetch(address, {
      method: 'POST',
      body: formText(fields),
      signal: signal ? AbortSignal.any([signal, limit]) : limit,
    })
    if (!response.ok) throw new Error(`status ${response.status}`)
    const reply: unknown = await response.json()
    if (typeof reply !== 'object' || reply === null) throw new TypeError('not a record')
    return reply as Reply
  } catch (error) {
    throw new RequestFailed((error as Error).message, signal?.aborted)
  }
}
