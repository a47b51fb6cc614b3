import { RequestFailed } from './http'

interface Transfer {
  signal?: AbortSignal
  /** In milliseconds. A download gets two minutes, an upload as long as it takes. */
  timeout?: number
}

interface Download extends Transfer {
  onProgress?: (done: number, total: number) => void
}

export interface Upload extends Transfer {
  /**
   * How long it may stand still, in milliseconds, besides the time that its size takes. With it, browsers first ask a
   * server of another origin for permission.
   */
  patience?: number
}

let downloads = new AbortController()

/** Ends every running download. Whoever waits for one learns that it was cancelled. */
export function clearDownloads() {
  downloads.abort()
  downloads = new AbortController()
}

/** Fetches a file whole, or fails. Pictures come through `pictures/cache.ts`, which takes nothing else for one. */
export async function fetchFile(
  address: string,
  { signal, timeout = 120_000, onProgress }: Download = {},
): Promise<Blob> {
  const wanted = AbortSignal.any(signal ? [signal, downloads.signal] : [downloads.signal])
  try {
    const response = await fetchAnywhere(address, AbortSignal.any([wanted, AbortSignal.timeout(timeout)]))
    if (response.status !== 200) throw new Error(`status ${response.status}`)
    return await (onProgress ? counted(response, onProgress) : response).blob()
  } catch (error) {
    throw new RequestFailed((error as Error).message, wanted.aborted)
  }
}

/** The same file, fetched by the client's own server. */
const byOwnServer = (address: string) => `/elsewhere?address=${encodeURIComponent(address)}`

/**
 * Where else to have a picture that didn't come: browsers show a page of https none by plain http, and not every host has
 * more than that.
 */
export const wayAround = (address: string) =>
  location.protocol === 'https:' && /^http:/i.test(address) ? byOwnServer(address) : undefined

/** What the browser may not read, because of its host or on a page of https, the client's own server fetches. */
function fetchAnywhere(address: string, signal: AbortSignal) {
  return fetch(address, { signal }).catch((error) => {
    const isElsewhere = /^https?:/i.test(address) && !address.startsWith(`${location.origin}/`)
    if (!isElsewhere || signal.aborted) throw error
    return fetch(byOwnServer(address), { signal })
  })
}

function counted(response: Response, onProgress: (done: number, total: number) => void) {
  const total = Number(response.headers.get('content-length'))
  let done = 0
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, stream) {
      onProgress((done += chunk.length), total)
      stream.enqueue(chunk)
    },
  })
  return new Response(response.body?.pipeThrough(counter), { headers: response.headers })
}

/** A text, or a file under its own name. */
export type Part = [name: string, value: string | File]

/** Posts a form whose parts keep their order. Any status is an answer; without one the upload fails. */
export function upload(address: string, parts: Part[], { signal, timeout = 0, patience }: Upload = {}) {
  return new Promise<{ status: number; text: string }>((resolve, reject) => {
    const form = new FormData()
    for (const [name, value] of parts) form.append(name, value)

    const request = new XMLHttpRequest()
    const fail = (reason: string) => () => reject(new RequestFailed(reason, signal?.aborted))
    request.onload = () => resolve({ status: request.status, text: request.responseText })
    request.onerror = fail('no answer')
    request.ontimeout = fail('timed out')
    request.onabort = fail('cancelled')
    request.open('POST', address)
    request.timeout = timeout
    if (signal?.aborted) return fail('cancelled')()
    const cancel = () => request.abort()
    signal?.addEventListener('abort', cancel)
    request.onloadend = () => signal?.removeEventListener('abort', cancel)
    if (patience) endAtStandstill(request, patience)
    request.send(form)
  })
}

/** In bytes a second. A line may be slower, but then nobody waits for it. */
const SLOWEST = 4000
/** In milliseconds, however much it is. */
const LONGEST = 1_200_000

/**
 * Each step forward renews the patience. What was handed over may all still lie in the phone's own buffer, so that no
 * step is seen while it goes its way: it gets its time, too.
 */
function endAtStandstill(request: XMLHttpRequest, patience: number) {
  let standstill: ReturnType<typeof setTimeout> | undefined
  const goOn = (handedOver: number) => {
    clearTimeout(standstill)
    standstill = setTimeout(() => request.abort(), Math.min(patience + (handedOver / SLOWEST) * 1000, LONGEST))
  }
  request.upload.addEventListener('progress', ({ loaded }) => goOn(loaded))
  request.addEventListener('loadend', () => clearTimeout(standstill))
  goOn(0)
}
