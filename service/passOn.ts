import proxy from '@fastify/http-proxy'
import type { FastifyInstance } from 'fastify'

/** What browsers add about the page that asks: it isn't the server's own. */
const OF_THE_PAGE = /^(origin|referer|cookie|sec-.*)$/

/** As long as the client waits for a save. */
const LONGEST = 20 * 60_000

/** Hands what the client says to the server at that address, and its answers back as they are. */
export async function passOn(app: FastifyInstance, server: string) {
  const { origin, pathname } = new URL(server)
  const place = pathname.replace(/\/+$/, '')
  await app.register(proxy, {
    prefix: '/ruv',
    upstream: origin,
    rewritePrefix: `${place}/ruv`,
    // By itself it takes any certificate.
    undici: { headersTimeout: LONGEST, bodyTimeout: LONGEST, connect: { rejectUnauthorized: true } },
    replyOptions: {
      rewriteRequestHeaders: (_, headers) =>
        Object.fromEntries(Object.entries(headers).filter(([name]) => !OF_THE_PAGE.test(name))),
      rewriteHeaders({ 'set-cookie': _, ...headers }) {
        // A browser would leave for the server itself, and may not read what that says.
        if (headers.location) headers.location = String(headers.location).replace(`${origin}${place}/`, '/')
        return headers
      },
    },
  })
}
