/*
 * Puts the front between a client and small HTTP servers on this machine, and checks what each
 * side gets to hear. serve plays the server behind and stand starts the front before it; the
 * server must come first, as the front needs its address. Both listen on a free port and are
 * closed when their test ends. The tests cover headers, bodies, redirects, cookies, phone
 * addresses and broken answers, and the last one asks findFault directly, without a front.
 */
import { once } from 'node:events'
import { createServer, type IncomingHttpHeaders, type RequestListener } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { createFront } from './app'
import { findFault } from './passOn'

/** Gives the address of a server that answers like this. */
async function serve(answer: RequestListener) {
  // Port 0 lets the system choose a free one, so tests running side by side don't collide.
  const server = createServer(answer).listen(0, '127.0.0.1')
  onTestFinished(() => void server.close())
  // Until the server listens, address() gives null and there is no port to read.
  await once(server, 'listening')
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

async function stand(server: string) {
  const app = await createFront(server, {})
  onTestFinished(() => app.close())
  return app.listen({ port: 0, host: '127.0.0.1' })
}

test('the server behind hears nothing of the page, and its answers come as they are, without leading away', async () => {
  // Each request overwrites this, so it has to be checked before the next one is sent.
  let heard: IncomingHttpHeaders = {}
  let size = 0
  const server = await serve(async (request, response) => {
    heard = request.headers
    response.setHeader('access-control-allow-origin', '*')
    // The body is counted as it streams in, and reading it to the end comes before any answer.
    for await (const part of request) size += part.length
    if (request.url === '/shop/ruv/upload7.php') response.end('ok')
    else if (request.url === '/shop/ruv/icons.woff2')
      response.writeHead(200, { 'content-type': 'font/woff2', 'access-control-allow-origin': server }).end()
    else if (request.url === '/shop/ruv/at_new.php?a|b') response.writeHead(400).end('{"msg":"不行"}')
    else response.writeHead(302, { location: `${server}/shop/ruv/help.php?s=1` }).end()
  })
  // The slash at the end must not matter: /ruv/upload7.php has to arrive as /shop/ruv/upload7.php,
  // without a doubled slash.
  const client = await stand(`${server}/shop/`)

  // Larger than the local server takes.
  const file = new Blob([new Uint8Array(31 * 1024 * 1024)])
  // A browser sets these by itself and lets no script choose them; fetch in Node sends them as
  // given.
  const ofThePage = { origin: client, referer: `${client}/`, cookie: 'of=another', 'sec-fetch-site': 'same-origin' }
  const upload = await fetch(`${client}/ruv/upload7.php`, { method: 'POST', body: file, headers: ofThePage })
  expect([upload.status, upload.headers.get('set-cookie'), await upload.text()]).toEqual([200, null, 'ok'])
  expect(size).toBe(file.size)
  for (const name of Object.keys(ofThePage)) expect(heard).not.toHaveProperty(name)

  // The bar must arrive as it was written. Encoded as %7C it would miss the server's comparison
  // and get the redirect instead of the 400.
  const refusal = await fetch(`${client}/ruv/at_new.php?a|b`, {
    method: 'POST',
    body: new URLSearchParams({ dt: 'x' }),
  })
  expect([refusal.status, await refusal.json()]).toEqual([400, { msg: '不行' }])
  // Left unfollowed, so that the rewritten address can be read: the server's origin and /shop are
  // gone, and /ruv/help.php?s=1 remains on the front.
  const elsewhere = await fetch(`${client}/ruv/shop.php`, { redirect: 'manual' })
  expect(elsewhere.headers.get('location')).toBe('/ruv/help.php?s=1')
  // What any page may read there, only the client reads here.
  for (const { headers } of [upload, refusal, elsewhere]) expect(headers.has('access-control-allow-origin')).toBe(false)
  // A frame that hides its origin sends 'null'. The server allows only its own address here, so
  // the '*' must come from the front.
  const font = await fetch(`${client}/ruv/icons.woff2`, { headers: { origin: 'null' } })
  expect(font.headers.get('access-control-allow-origin')).toBe('*')
})

test('a server that knows its visitors by cookies knows those of the client, and hears of no others', async () => {
  // One entry per request, undefined where no cookie came along.
  const heard: (string | undefined)[] = []
  const server = await serve(({ headers }, response) => {
    heard.push(headers.cookie)
    const place = 'Path=/shop/; Domain=.shop.example'
    // Tied to the server's name and folder in different spellings, as neither would be kept or
    // sent back at the front's address.
    const cookies = [`PHPSESSID=1; ${place}; Secure; HttpOnly; SameSite=None`, `lang=zh; path=/shop; Max-Age=60`]
    response.writeHead(200, { 'set-cookie': cookies }).end('{"code":"000"}')
  })
  const client = await stand(`${server}/shop`)
  const ask = (headers: Record<string, string>) => fetch(`${client}/ruv/at_new.php`, { method: 'POST', headers })

  const kept = (await ask({ referer: `${client}/` })).headers.getSetCookie()
  // Leaves out name and value, as the name begins with a mark that contains the server's changing
  // port.
  const attributes = (cookies: string[]) => cookies.map((cookie) => cookie.split('; ').slice(1).join('; '))
  // Path, Domain and SameSite=None are gone and Path=/ruv is added. Secure is gone too because the
  // page was opened over http; with the https referer below it stays.
  expect(attributes(kept)).toEqual(['HttpOnly; Path=/ruv', 'Max-Age=60; Path=/ruv'])
  const secure = (await ask({ referer: 'https://shop.example/' })).headers.getSetCookie()
  expect(attributes(secure)[0]).toBe('Secure; HttpOnly; Path=/ruv')

  // Those of other servers on this machine come along.
  const cookie = ['PHPSESSID=2', ...kept.map((cookie) => cookie.split(';')[0])].join('; ')
  await ask({ cookie })
  // The first two requests carried no cookie. In the third, PHPSESSID=2 lacks the mark and is
  // dropped, and the other two arrive under their original names.
  expect(heard).toEqual([undefined, undefined, 'PHPSESSID=1; lang=zh'])
})

test('a server that limits tries by address hears that of each phone, also from a proxy in front', async () => {
  // Echoes the address it was told, so the body of an answer is what the server believes.
  const server = await serve(({ headers }, response) => response.end(headers['x-forwarded-for']))
  const app = await createFront(server, {})
  onTestFinished(() => app.close())
  // An IPv4 address in IPv6 form is shortened, a real IPv6 address stays as it is, and one already
  // told by a proxy wins over the proxy's own.
  const cases: [remoteAddress: string, headers: Record<string, string>, heard: string][] = [
    ['::ffff:192.168.1.5', {}, '192.168.1.5'],
    ['2001:db8::5', {}, '2001:db8::5'],
    ['127.0.0.1', { 'x-forwarded-for': '198.51.100.5' }, '198.51.100.5'],
  ]
  // inject goes through no network, so a request can claim any remote address.
  for (const [remoteAddress, headers, heard] of cases)
    expect((await app.inject({ url: '/ruv/at_new.php', remoteAddress, headers })).body).toBe(heard)
})

test('half a picture passes for no whole one with a proxy in front that asks in HTTP/1.0', async () => {
  // Does nothing until the server has a request, whose answer it then cuts off.
  let breakOff = () => {}
  const server = await serve((_, response) => {
    response.write('half')
    breakOff = () => response.destroy()
  })
  // A bare socket, since fetch can't speak HTTP/1.0.
  const proxy = connect(Number(new URL(await stand(server)).port), '127.0.0.1')
  proxy.write('GET /ruv/picture HTTP/1.0\r\nHost: localhost\r\n\r\n')
  let answer = ''
  for await (const part of proxy) {
    answer += part
    // Broken off only once the first half has come through, so the front has already sent its
    // headers and can't turn the failure into another status.
    if (answer.includes('half')) breakOff()
  }
  // A last chunk would be empty.
  expect(answer).toMatch(/^transfer-encoding: chunked\r$[^]*half\r\n$/im)
})

test('an address that leads past the server’s commands is told, with the right one where the server answers', async () => {
  // Commands are answered at the root and under /new. /old redirects to /new, /gone to a port
  // where nobody answers, and /down fails with 502; the rest is HTML, which is no answer to a
  // command even with status 200.
  const server = await serve(({ url }, response) => {
    if (/^(\/new)?\/ruv\/at_0217.php$/.test(url!)) response.end('{"code":"9991","msg":"请先登录"}')
    else if (url === '/old/ruv/at_0217.php') response.writeHead(301, { location: '/new/ruv/at_0217.php' }).end()
    else if (url === '/gone/ruv/at_0217.php')
      response.writeHead(301, { location: 'http://127.0.0.1:1/ruv/at_0217.php' }).end()
    else if (url === '/down/ruv/at_0217.php') response.writeHead(502).end('<html>')
    else response.writeHead(url!.startsWith('/index.php') ? 200 : 404).end('<html>')
  })
  const without = await serve((_, response) => response.end('<html>'))
  // Leads to the server in two steps, first to its own /shop and from there to the other address,
  // so following a single redirect wouldn't find it.
  const former = await serve(({ url }, response) => {
    const next = url === '/ruv/at_0217.php' ? '/shop' : server
    response.writeHead(301, { location: `${next}/ruv/at_0217.php` }).end()
  })
  // A better address is named only if it has answered itself. So /gone gets none, while a failure
  // at the given address, as with /down, is told with its reason.
  const cases: [address: string, fault: string | undefined][] = [
    [server, undefined],
    [`${server}/`, undefined],
    [`${server}/ruv/`, `The client finds no server at ${server}/ruv. Try SERVER=${server}`],
    [`${server}/index.php`, `The client finds no server at ${server}/index.php. Try SERVER=${server}`],
    [`${server}/old`, `The client finds no server at ${server}/old. Try SERVER=${server}/new`],
    [former, `The client finds no server at ${former}. Try SERVER=${server}`],
    [`${server}/gone`, `The client finds no server at ${server}/gone.`],
    [`${server}/down`, `The client finds no server at ${server}/down: status 502`],
    [without, `The client finds no server at ${without}.`],
    [`${without}/shop`, `The client finds no server at ${without}/shop.`],
  ]
  for (const [address, fault] of cases) expect(await findFault(address), address).toBe(fault)
})
