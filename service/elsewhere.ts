import type { FastifyInstance } from 'fastify'
import { Readable } from 'node:stream'

/** Pictures, sounds and the client's own package. Many storages call them all bytes. */
const TYPES = /^(image\/(?!svg)|audio\/|\w+\/octet-stream|application\/vnd\.android\.package-archive)/i
const LARGEST = 100 * 1024 * 1024
/** In milliseconds. */
const LONGEST = 20 * 60_000

async function* upToLargest(content: AsyncIterable<Uint8Array>) {
  let size = 0
  for await (const part of content) {
    if ((size += part.length) > LARGEST) throw new Error('The file is too large.')
    yield part
  }
}

/** Fetches files that a browser lets the client show, but not read: from these hosts, and nowhere else. */
export function fetchElsewhere(app: FastifyInstance, hosts: string[]) {
  const told = new Set<string>()

  /** Says once of every other host that it isn't. */
  function isNamed(host: string) {
    if (hosts.includes(host)) return true
    if (host && !told.has(host))
      console.log(`Pictures on ${host} can be seen, but not forwarded: FILES doesn't name it.`)
    told.add(host)
    return false
  }

  /** Follows redirects from one of the hosts to another. */
  async function ask(address: URL, signal: AbortSignal, redirects = 5): Promise<Response | undefined> {
    const answer = await fetch(address, { redirect: 'manual', signal, headers: { 'accept-encoding': 'identity' } })
    const place = answer.headers.get('location')
    if (place === null) return answer
    const next = new URL(place, address)
    return isNamed(next.host) && redirects > 0 ? ask(next, signal, redirects - 1) : undefined
  }

  app.get<{ Querystring: { address?: string } }>('/elsewhere', async ({ query: { address = '' }, signal }, reply) => {
    if (!isNamed(URL.canParse(address) ? new URL(address).host : '')) return reply.code(403).send()
    const end = AbortSignal.any([signal, AbortSignal.timeout(LONGEST)])
    const answer = await ask(new URL(address), end).catch(() => undefined)
    const type = answer?.headers.get('content-type') ?? ''
    if (!answer?.ok || !answer.body || !TYPES.test(type)) {
      await answer?.body?.cancel()
      return reply.code(502).send()
    }
    // It is somebody else's, and none of it runs as a page of the client's.
    reply.headers({ 'content-disposition': 'attachment', 'content-security-policy': "default-src 'none'; sandbox" })
    const size = answer.headers.get('content-length')
    if (size && !answer.headers.has('content-encoding')) reply.header('content-length', size)
    return reply.type(type).send(Readable.from(upToLargest(answer.body)))
  })
}
