import { RequestFailed } from '@/platform/http'
import { type Part, type Upload, upload } from '@/platform/transfer'
import { type CommandName, commandOf, type ReplyOf } from './commands'
import { identify } from './identity'
import type { ServerReply } from './records'
import { watchWriting } from './sessionEnd'
import { get_Gurl } from './settings'

/** The server's "no" to an upload, with its `msg`. */
export class UploadRefused extends Error {
  override name = 'UploadRefused'
}

/** For a save, which holds the phone, in milliseconds: a slow network may take long, a dead one not. */
export const PATIENCE = 20_000

/**
 * Sends a form as parts, which keep their order. Gives the answer when it says that all of it was stored: status 200
 * and a record whose code, if it has one, is that of success. Throws `UploadRefused` after a "no", and `RequestFailed`
 * when no good answer came, such as another network's login page.
 */
async function sendParts(script: string, parts: Part[], ok: string, options: Upload): Promise<ServerReply> {
  const asksToSignIn = watchWriting()
  const { status, text } = await upload(`${get_Gurl()}/ruv/${script}.php`, parts, options)
  const reply = recordIn(text)
  const isDone = reply && (reply.code === undefined || String(reply.code) === ok)
  if (status === 200 && isDone) return reply
  if (reply) asksToSignIn(reply)
  if (reply?.msg) throw new UploadRefused(String(reply.msg))
  throw new RequestFailed(`status ${status}`)
}

/** A storage that has nothing to say answers with an empty text. */
function recordIn(text: string): ServerReply | undefined {
  try {
    const reply: unknown = JSON.parse(text || '{}')
    return typeof reply === 'object' && reply !== null && !Array.isArray(reply) ? (reply as ServerReply) : undefined
  } catch {
    return undefined
  }
}

/** Sends one of the server's commands as parts. Who is asking is among them where the command has no field for it. */
export function sendForm<Name extends CommandName>(name: Name, fields: Record<string, string>, options: Upload = {}) {
  const { dt, script, ok = '0000', identity } = commandOf(name)
  const all = { ...fields, dt, ...identify(identity) }
  const parts = Object.entries(all).map(([field, value]): Part => [field, String(value)])
  return sendParts(script, parts, ok, options) as Promise<ReplyOf<Name>>
}

/** Sends a granted file to the storage. */
export const relayUpload = (parts: Part[], signal?: AbortSignal) =>
  sendParts('upload7', parts, '0000', { signal, patience: PATIENCE })
