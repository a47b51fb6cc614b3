import type { FastifyInstance } from 'fastify'
import type { UploadedFile } from './commands'
import { page } from './pages'
import { randomText } from './random'
import type { Service } from './service'

const PLATFORM = '/ruv/weidian'
const TOKEN_LIFE = 24 * 60 * 60_000

const status = (status_code: number, status_reason: string) => ({ status: { status_code, status_reason } })
const DONE = status(0, 'success')
const TOKEN_INVALID = status(10013, 'access_token is invalid')
const REFUSED = status(10001, 'invalid parameter')

interface Item {
  imgs: string[]
  stock: string
  price: string
  item_name: string
}

/**
 * A stand-in for the outside shop platform, to try exports with: one shop, which anybody may allow and which a restart
 * empties. And the service's own page that the platform leads back to.
 */
export function serveWeidian(app: FastifyInstance, service: Service) {
  /** What the user has allowed, and is yet to become a token. */
  const codes = new Set<string>()
  /** And until when each holds. */
  const tokens = new Map<string, number>()
  const media = new Map<string, UploadedFile>()
  const items: Item[] = []

  const isValid = (token: string) => (tokens.get(token) ?? 0) > Date.now()

  app.get(`${PLATFORM}/oauth2/authorize`, (_, reply) => {
    const code = randomText()
    codes.add(code)
    const back = (answer: string) => `/ruv/at_weidian.php?${answer}&state=auth`
    const body = `<h1>微店开放平台（试用）</h1><p>允许禾栈助手把商品发布到您的微店吗？</p>
<p><a class="join" href="${back(`code=${code}`)}">允许</a></p><p><a href="${back('error=access_denied')}">取消</a></p>`
    return reply.type('text/html; charset=utf-8').send(page('微店开放平台', body))
  })

  app.get<{ Querystring: { code?: string; error?: string } }>('/ruv/at_weidian.php', ({ query }, reply) => {
    const answer = { dt: 'callBack', dw: query.error === 'access_denied' ? 'authCancel' : 'authError', res: '' }
    if (codes.delete(query.code ?? '')) {
      Object.assign(answer, { dw: 'authSuccess', res: randomText() })
      tokens.set(answer.res, Date.now() + TOKEN_LIFE)
    }
    // Only this server's client gets the token, not any page that shows this one in a frame.
    const body = `<p>请返回禾栈助手</p><script>parent.postMessage(${JSON.stringify(answer)}, location.origin)</script>`
    return reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(page('微店授权', body))
  })

  app.post<{ Querystring: { access_token?: string } }>(`${PLATFORM}/media/upload`, async (request) => {
    const file = await request.file()
    const bytes = await file?.toBuffer()
    if (!isValid(request.query.access_token ?? '')) return TOKEN_INVALID
    if (!file || !bytes?.length || !/^image\/(jpeg|png|gif|webp)$/.test(file.mimetype)) return REFUSED
    const name = randomText()
    media.set(name, { name, type: file.mimetype, bytes })
    return { ...DONE, result: `${service.originOf(request)}${PLATFORM}/media/${name}?w=480` }
  })

  app.get<{ Params: { name: string } }>(`${PLATFORM}/media/:name`, ({ params }, reply) => {
    const file = media.get(params.name)
    return file ? reply.type(file.type).send(file.bytes) : reply.code(404).send()
  })

  app.post<{ Querystring: { public?: string; param?: string } }>(`${PLATFORM}/api`, ({ query }) => {
    try {
      const { method, access_token } = JSON.parse(query.public ?? '')
      const item: Item = JSON.parse(query.param ?? '')
      if (!isValid(access_token)) return TOKEN_INVALID
      const isWhole = item.item_name && Number(item.stock) > 0 && Number(item.price) > 0 && Array.isArray(item.imgs)
      if (method !== 'vdian.item.add' || !isWhole) return REFUSED
      items.push(item)
      return DONE
    } catch {
      return REFUSED
    }
  })

  /** What the shop has, for whoever tries it. */
  app.get(`${PLATFORM}/items`, () => items)
}
