import proxy from '@fastify/http-proxy'
import type { FastifyInstance } from 'fastify'

/** What browsers add about the page that asks: it isn't the server's own. */
const OF_THE_PAGE = /^(origin|referer|cookie|sec-.*)$/

/** What binds a cookie to the server's own name and folders. */
const OF_THE_PLACE = /; *(domain|path|partitioned|samesite=none)[^;]*/gi

const FONT = /^(font\/|application\/(x-)?font-)/i

/** As long as the client waits for a save. */
const LONGEST = 20 * 60_000

/** Where the server's scripts begin. */
function placeOf(server: string) {
  const { origin, pathname } = new URL(server)
  return { origin, folder: pathname.replace(/\/+$/, '') }
}

/** Hands what the client says to the server at that address, and its answers back as they are. */
export async function passOn(app: FastifyInstance, server: string) {
  const { origin, folder } = placeOf(server)
  /** Browsers keep the cookies of all servers on one machine together: this tells which are of that server. */
  const mark = `${encodeURIComponent(new URL(server).host)}-`
  await app.register(proxy, {
    prefix: '/ruv',
    upstream: origin,
    rewritePrefix: `${folder}/ruv`,
    // By itself it takes any certificate.
    undici: { headersTimeout: LONGEST, bodyTimeout: LONGEST, connect: { rejectUnauthorized: true } },
    replyOptions: {
      rewriteRequestHeaders({ ip }, headers) {
        const own = Object.entries(headers).filter(([name]) => !OF_THE_PAGE.test(name))
        const cookies = headers.cookie?.split('; ').filter((cookie) => cookie.startsWith(mark)) ?? []
        if (cookies.length) own.push(['cookie', cookies.map((cookie) => cookie.slice(mark.length)).join('; ')])
        // A server that limits tries by address would count all phones as one. A proxy in front may have told already.
        if (!headers['x-forwarded-for']) own.push(['x-forwarded-for', ip.replace(/^::ffff:/, '')])
        return Object.fromEntries(own)
      },
      rewriteHeaders({ 'set-cookie': cookies = [], ...headers }, request) {
        // With it, any page could read that server's answers through this address. The frames that show its pages hide their
        // name, and get fonts only with it.
        if (FONT.test(headers['content-type'] ?? '')) headers['access-control-allow-origin'] = '*'
        else delete headers['access-control-allow-origin']
        // A browser would leave for the server itself, and may not read what that says.
        if (headers.location) headers.location = String(headers.location).replace(`${origin}${folder}/`, '/')
        const isPageSecure = request?.headers.referer?.startsWith('https:')
        const adapt = (cookie: string) => {
          const adapted = `${mark}${cookie.replace(OF_THE_PLACE, '')}; Path=/ruv`
          return isPageSecure ? adapted : adapted.replace(/; *secure/i, '')
        }
        return { ...headers, 'set-cookie': [cookies].flat().map(adapt) }
      },
    },
  })
}

/** Changes nothing, and every server answers it. */
const QUESTION = new URLSearchParams({ dt: 'dt_checkUserLogin_0928', userId: '0', userToken: 'toReg' })

/** Asks at that place once. Gives whether the server answers there, and where else it may be. */
async function knockAt(place: string) {
  const address = `${place}/ruv/at_0217.php`
  const signal = AbortSignal.timeout(60_000)
  const answer = await fetch(address, { method: 'POST', body: QUESTION, redirect: 'manual', signal })
  if (answer.status >= 500) throw new Error(`status ${answer.status}`)
  const reply = await answer.json().catch(() => undefined)
  const { href, origin } = new URL(answer.headers.get('location') ?? '', address)
  return { isThere: reply?.code !== undefined, guesses: [/(.*?)\/ruv\//.exec(href)?.[1] ?? origin, origin] }
}

/** Gives what is wrong with the server's address, if anything is, and a better one where the server answers. */
export async function findFault(server: string): Promise<string | undefined> {
  const { origin, folder } = placeOf(server)
  const place = origin + folder
  const fault = `The client finds no server at ${place}`
  try {
    // The first redirect may lead to https, and only the next one to the full name.
    const places = new Set([place])
    for (const guess of places) {
      const answer = await knockAt(guess).catch((error: unknown) => {
        if (guess === place) throw error
      })
      if (answer?.isThere) return guess === place ? undefined : `${fault}. Try SERVER=${guess}`
      if (places.size < 6) answer?.guesses.forEach((next) => places.add(next))
    }
    return `${fault}.`
  } catch (error) {
    const { message, cause } = error as Error
    return `${fault}: ${(cause as Error | undefined)?.message ?? message}`
  }
}
