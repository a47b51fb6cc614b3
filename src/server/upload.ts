import { RequestFailed } from '@/platform/http'
import { type Part, type Upload, upload } from '@/platform/transfer'
import { type CommandName, commandOf, type ReplyOf } from './commands'
import { identify } from './identity'
import { type ServerReply, YES } from './records'
import { isSessionEnded, watchWriting } from './sessionEnd'
import { SERVER } from './settings'

/** The server's "no" to an upload, with its `msg`. */
export class UploadRefused extends Error {
  override name = 'UploadRefused'
}

/** For a save, which holds the phone, in milliseconds: a slow network may take long, a dead one not. */
export const PATIENCE = 20_000

type Answer = ServerReply & Record<string, unknown>

/** It gives one of these only for what it has stored, whatever the code. */
const GIVEN = ['spId', 'lastImId', 'token', 'token0']
/** Commands that always do. */
const GIVING: CommandName[] = ['addShangPin_0120_0407_061122', 'updateShangPin_0120_0407_061112', 'sendMsg__0129']

/** Neither an id of 0 nor an empty token is one. */
const isGiven = (value: unknown = 0) => Number(value) !== 0

/** A code that nobody knows says nothing, unless something was to be given. */
const isRefusal = (reply: Answer, hasToGive: boolean) =>
  !GIVEN.some((name) => isGiven(reply[name])) &&
  (String(reply.code) === '0001' ||
    isSessionEnded(reply) ||
    (hasToGive && reply.code !== undefined && !YES.includes(String(reply.code))))

/**
 * Sends a form as parts, which keep their order. Status 200 says that all of it was stored, whatever the text: gives the
 * record in it, an empty one where there is none. Throws `UploadRefused` after a "no", and `RequestFailed` when no good
 * answer came, such as another network's login page.
 */
async function sendParts(script: string, parts: Part[], options: Upload, hasToGive = false): Promise<Answer> {
  const asksToSignIn = watchWriting()
  const { status, text } = await upload(`${SERVER}/ruv/${script}.php`, parts, options)
  const reply = recordIn(text)
  // A server's own text may begin with a line break, as its warnings do.
  const isPage = /^\s*<(?!br)/i.test(text)
  if (status === 200 && !isPage && !isRefusal(reply, hasToGive)) return reply
  asksToSignIn(reply)
  if (reply.msg) throw new UploadRefused(String(reply.msg))
  throw new RequestFailed(`status ${status}`)
}

function recordIn(text: string): Answer {
  try {
    return Object(JSON.parse(text))
  } catch {
    return {} as Answer
  }
}

/** Sends one of the server's commands as parts. Who is asking is among them where the command has no field for it. */
export function sendForm<Name extends CommandName>(name: Name, fields: Record<string, string>, options: Upload = {}) {
  const { dt, script, identity } = commandOf(name)
  const all = { ...fields, dt, ...identify(identity) }
  const parts = Object.entries(all).map(([field, value]): Part => [field, String(value)])
  return sendParts(script, parts, options, GIVING.includes(name)) as Promise<ReplyOf<Name>>
}

/** Sends a granted file to the storage. */
export const relayUpload = (parts: Part[], signal?: AbortSignal) =>
  sendParts('upload7', parts, { signal, patience: PATIENCE })
