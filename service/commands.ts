import type { FastifyInstance, FastifyRequest } from 'fastify'
import { createHash } from 'node:crypto'
import type { Service, User } from './service'

export type Reply = Record<string, unknown>
type Answer = Reply | string
type Handler = (call: Call) => Answer | Promise<Answer>
/** What a room answers: by script, then by command. */
export type Commands = Record<string, Record<string, Handler>>

/** The server's "no": a code, and a text for the user. */
class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message)
  }
}

export function refuse(msg: string, code = '0001'): never {
  throw new Refusal(code, msg)
}

// Commands differ in their code of success.
export const done = (fields: Reply = {}): Reply => ({ code: '0000', msg: '', ...fields })
export const read = (fields: Reply): Reply => ({ code: '017', msg: '', ...fields })
export const changed = (fields: Reply = {}): Reply => ({ code: '918', msg: '', ...fields })

/** The answer to a question for records where there are none: no count, no code of success, no word of refusal. */
export const nothing = (): Reply => ({ code: '0001', msg: '' })

export const PAGE_SIZE = 20

const LONGEST_TEXT = 10_000
const LONGEST_SEARCH = 100
const LARGEST_NUMBER = 2 ** 31 - 1

/** Records as fields of the reply: `sp0`, `sp1` …, with their number in `c`. */
export function list(prefix: string, records: unknown[]): Reply {
  return { c: records.length, ...Object.fromEntries(records.map((record, index) => [`${prefix}${index}`, record])) }
}

export interface UploadedFile {
  name: string
  type: string
  bytes: Buffer
}

/** One request for a command. */
export class Call {
  constructor(
    readonly service: Service,
    /** Scheme and host that the client reached the server by: picture addresses begin with them. */
    readonly origin: string,
    private readonly fields: Record<string, string>,
    readonly file?: UploadedFile,
  ) {}

  get store() {
    return this.service.store
  }

  /** A field's text. A client sends what it doesn't have as "null". */
  text(name: string, longest = LONGEST_TEXT): string {
    const text = this.fields[name] ?? ''
    if (text.length > longest) refuse(`输入的内容太长了，最多 ${longest} 个字`)
    return text === 'null' || text === 'undefined' ? '' : text
  }

  /** What somebody is looking for. */
  search(name: string): string {
    return this.text(name, LONGEST_SEARCH).trim()
  }

  has(name: string) {
    return name in this.fields
  }

  number(name: string): number {
    const number = Number(this.text(name) || 0)
    if (Math.abs(number) > LARGEST_NUMBER) refuse('数字太大了')
    return Number.isInteger(number) ? number : 0
  }

  page(): number {
    return Math.max(0, this.number('page'))
  }

  /** The signed-in user behind the request's token or signature. */
  user(): User {
    return this.signedIn() ?? refuse('登录已失效，请重新登录', '9991')
  }

  signedIn(): User | undefined {
    const token = this.token()
    return token ? this.service.userOf(token) : undefined
  }

  /** Of the session that asks, "" without one. */
  token(): string {
    return this.text('userToken') || this.text('user_token') || this.signedToken()
  }

  /** Who acts: the signed-in user. Some screens send no token at all: then the user whom they name. */
  actor(): number {
    if (this.has('userToken') || this.has('s3')) return this.user().id
    return this.service.findUser('id', this.number('userId'))?.id ?? refuse('请先登录', '9991')
  }

  /** Who looks: the signed-in user, else the one whom the request names. */
  viewer(): number {
    return this.signedIn()?.id ?? this.number('userId')
  }

  private signedToken(): string {
    const [s1, s2, s3, s4] = ['s1', 's2', 's3', 's4'].map((name) => this.text(name))
    const isGenuine = s3 === createHash('md5').update(`${s1}${s2}${s4}`).digest('hex')
    return isGenuine ? s2! : ''
  }
}

export function answerCommands(app: FastifyInstance, service: Service, rooms: Commands[]) {
  const scripts = new Map<string, Record<string, Handler>>()
  for (const room of rooms) {
    for (const [script, handlers] of Object.entries(room)) {
      scripts.set(script, { ...scripts.get(script), ...handlers })
    }
  }
  app.post<{ Params: { script: string } }>('/ruv/:script', async (request, reply) => {
    const script = request.params.script.replace(/\.php$/, '')
    const isUpload = request.isMultipart()
    try {
      const { fields, file } = isUpload ? await parts(request) : { fields: form(request), file: undefined }
      const dt = fields.dt ?? ''
      const handlers = scripts.get(script) ?? {}
      // A script that takes one thing only has it under "".
      const handler = Object.hasOwn(handlers, dt) ? handlers[dt]! : handlers['']
      if (!handler) refuse(`服务器不认识这个请求：${dt.slice(0, 60)}`)
      return await handler(new Call(service, service.originOf(request), fields, file))
    } catch (error) {
      const refusal = error instanceof Refusal ? error : undefined
      if (!refusal) request.log.error({ script, message: (error as Error).message, stack: (error as Error).stack })
      // An upload is judged by its status alone.
      if (isUpload) reply.code(refusal ? 400 : 500)
      return { code: refusal?.code ?? '0001', msg: refusal?.message ?? '服务器出错了，请稍后再试' }
    }
  })
}

function form(request: FastifyRequest): Record<string, string> {
  const body = request.body
  if (typeof body !== 'object' || body === null) return {}
  return Object.fromEntries(Object.entries(body).map(([name, value]) => [name, String([value].flat().at(-1))]))
}

const INCOMPLETE = '文件太大，或者没有传完整，请重试'

async function parts(request: FastifyRequest) {
  const fields: Record<string, string> = {}
  let file: UploadedFile | undefined
  // All texts together have a limit, too. It shows only on the way: not every phone says beforehand how much it sends.
  let room = request.server.initialConfig.bodyLimit!
  try {
    for await (const part of request.parts()) {
      if (part.type === 'file') {
        file = { name: part.filename, type: part.mimetype, bytes: await part.toBuffer() }
        continue
      }
      // The line breaks stay as browsers send them in forms: CR LF.
      const text = String(part.value)
      room -= text.length
      if (room >= 0) fields[part.fieldname] = text
    }
  } catch {
    refuse(INCOMPLETE)
  }
  if (room < 0) refuse(INCOMPLETE)
  return { fields, file }
}
