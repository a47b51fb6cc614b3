import type { FastifyInstance } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import { isIP } from 'node:net'
import type { Settings } from './service'

type Guests = Pick<Settings, 'publicUrl'>

const parsed = (address: string) => (URL.canParse(address) ? new URL(address) : undefined)

/** Names that nobody can register to make them lead to this machine. */
const isLocal = (name: string) => isIP(name) > 0 || /^[^.]*$|\.local(host)?$/.test(name)

/**
 * Whether a request comes from a page of this server, or from no page at all. Any other site that the user visits reaches a
 * server on this machine, too.
 */
export const isWelcome = ({ publicUrl = '' }: Guests, { host = '', origin }: IncomingHttpHeaders) => {
  const own = parsed(publicUrl)
  const name = parsed(`http://${host}`)?.hostname ?? ''
  if (!isLocal(name) && name !== own?.hostname) return false
  if (origin === undefined) return true
  const page = parsed(origin)
  return page !== undefined && [host, own?.host].includes(page.host)
}

/** Lets only those in who are welcome, and nobody else show the client inside a page of theirs. */
export function receiveGuests(app: FastifyInstance, settings: Guests) {
  let isTold = false
  app.addHook('onRequest', async ({ method, headers }, reply) => {
    // Also on what doesn't go through Fastify, such as the client under development.
    reply.raw.setHeader('content-security-policy', "frame-ancestors 'self'")
    reply.raw.setHeader('x-content-type-options', 'nosniff')
    // Many hosts refuse their pictures to other sites' pages. This server has to know the page: for cookies.
    reply.raw.setHeader('referrer-policy', 'same-origin')
    // The client shows some pages in a frame that hides their name. Any page may show what it can't read, such as a picture.
    const isHidden = headers.origin === 'null' && method === 'GET'
    if (isWelcome(settings, isHidden ? { host: headers.host } : headers)) return
    const name = parsed(headers.origin ?? `http://${headers.host}`)?.host
    if (name && !isTold) {
      console.log(`The client doesn't work at ${name}: PUBLIC_URL doesn't name it.`)
      isTold = true
    }
    const msg = 'Not for this page. PUBLIC_URL names the address of the server.'
    return reply.code(403).send({ code: '0001', msg })
  })
}
