import { toast } from '@/platform/dialogs'
import { type Fields, postForm, RequestFailed } from '@/platform/http'
import { useScreen } from '@/platform/screens'
import { getGtimeout } from './a_js/settings'

/** What every server command answers, beside its own fields. */
export interface ServerReply {
  code: string
  msg: string
}

interface Expected<Reply> {
  /** The code of success. Without one every answer counts, whatever its code. */
  ok?: string
  /** On any other code: a text for the user in place of the server's `msg`, nothing at all, or the caller's own step. */
  refused?: string | false | ((reply: Reply) => void)
  /** Without an answer: the same. */
  failed?: string | false | (() => void)
  signal?: AbortSignal
}

const NO_NETWORK = '网络连接故障, 重新试一下'

/**
 * Sends a server command. Gives the reply when it succeeded; otherwise the user has been told, and there is none.
 * Nobody is told anything when the signal has ended the request.
 */
export async function askServer<Reply extends object>(
  address: string,
  fields: Fields,
  { ok, refused, failed = NO_NETWORK, signal }: Expected<Reply & ServerReply>,
): Promise<(Reply & ServerReply) | undefined> {
  let reply: Reply & ServerReply
  try {
    reply = await postForm(address, fields, { timeout: getGtimeout(), signal })
  } catch (error) {
    if (!(error instanceof RequestFailed)) throw error
    if (error.cancelled) return
    if (typeof failed === 'function') failed()
    else if (failed) toast(failed)
    return
  }
  if (signal?.aborted) return
  if (ok === undefined || String(reply.code) === ok) return reply
  if (typeof refused === 'function') refused(reply)
  else if (refused !== false) toast(refused ?? String(reply.msg ?? ''))
}

/** `askServer` for a page: its requests end with its screen. */
export function useServer() {
  const { signal } = useScreen()
  return {
    ask: <Reply extends object = object>(address: string, fields: Fields, expected: Expected<Reply & ServerReply>) =>
      askServer<Reply>(address, fields, { signal, ...expected }),
  }
}
