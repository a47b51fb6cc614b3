import { toast } from '@/platform/dialogs'
import { type Fields, formText, type Post, postForm, RequestFailed } from '@/platform/http'
import { useScreen } from '@/platform/screens'
import { type CommandName, commandOf, type FieldsOf, type LookName, type ReplyOf } from './commands'
import { identify } from './identity'
import { type Id, type ServerReply, YES } from './records'
import { isSessionEnded, watchWriting } from './sessionEnd'
import { SERVER, TIMEOUT } from './settings'

export interface Expected<Reply> extends Partial<Post> {
  /** The code of success in place of the command's own; `false` takes every answer. */
  ok?: string | false
  isList?: boolean
  /** On any other code: a text for the user in place of the server's `msg`, nothing at all, or the caller's own step. */
  refused?: string | false | ((reply: Reply) => void)
  /**
   * Whether the server has done it already, as in a first try whose answer got lost. Asked after a refusal, which counts as
   * a success then, without its words.
   */
  isDone?: (refusal: Reply) => Promise<boolean | undefined>
  /** Without an answer: the same. */
  failed?: string | false | (() => void)
}

/** For what nobody has asked for: whatever goes wrong, the user isn't told, and isn't led to the login either. */
export const QUIETLY = { refused: false, failed: false } as const

const NO_NETWORK = '网络连接故障, 重新试一下'

/** Tells a refusal in the server's own words, or in these where it has none. */
export const wordsOr =
  (text: string) =>
  ({ msg }: ServerReply) =>
    toast(msg || text)

/** Tells what has become of a change, whatever the code: in the server's own words, or in these where it has none. */
export const tellOutcome = ({ code, msg }: ServerReply, done: string) =>
  toast(msg || (YES.includes(String(code)) ? done : '操作没有成功, 再试一下吧'))

type Counted = ServerReply & { c?: Id }
const hasRecords = ({ c }: Counted) => Number(c) > 0
/**
 * Whether the answer to a question for records says that there are none. It may do so in words: then it has a code of
 * success or, where none is promised, their number.
 */
export const saysNone = (reply: Counted, ok?: string | false) =>
  !hasRecords(reply) &&
  !isSessionEnded(reply) &&
  (!reply.msg || YES.includes(String(reply.code)) || (ok === false && reply.c != null))

/**
 * Posts a form to the server. Gives the reply when it succeeded; otherwise the user has been told, and there is none.
 * Nobody is told anything when the signal has ended the request.
 */
export async function post<Reply extends ServerReply>(
  address: string,
  fields: Fields,
  expected: Expected<Reply> = {},
): Promise<Reply | undefined> {
  const { ok = false, isList, refused, isDone, failed = NO_NETWORK, timeout = TIMEOUT, signal } = expected
  const asksToSignIn = watchWriting()
  const tellFailure = () => (typeof failed === 'function' ? failed() : failed && toast(failed))
  let reply: Reply
  try {
    reply = await postForm(address, fields, { ...expected, timeout })
  } catch (error) {
    if (!(error instanceof RequestFailed)) throw error
    if (!error.cancelled) tellFailure()
    return
  }
  if (signal?.aborted) return
  if (String(reply.code) === ok || (ok === false && (!isList || hasRecords(reply)))) return reply
  // This server always answers with a code. Without one it was somebody else, such as a hotel's network.
  if (reply.code === undefined) return void tellFailure()
  if (isList && saysNone(reply, ok)) return reply
  if (import.meta.env.DEV) console.warn(`${fields.dt}: code ${reply.code}, and ${ok} was expected`)
  // When the session has ended, the server would refuse that look, too.
  if (isDone && !isSessionEnded(reply) && (await isDone(reply)) && !signal?.aborted) return { ...reply, msg: '' }
  if (signal?.aborted) return
  // Nobody has asked for what fails without a word.
  const isAsked = refused !== false || failed !== false
  if (isAsked && asksToSignIn(reply)) toast(reply.msg)
  else if (refused === false) return
  else if (typeof refused === 'function') refused(reply)
  else if (refused ?? reply.msg) toast(refused ?? String(reply.msg))
  // A refusal without words is told as if there were no answer.
  else tellFailure()
}

function scriptAddress(name: CommandName) {
  const { script, base = SERVER } = commandOf(name)
  return `${base}/ruv/${script}.php`
}

/**
 * A name, a message or a telephone number that is all digits may come as a number. To every screen it is a text, whose
 * line breaks are those that phones copy and send on. What there is none of may come as `false`: it is null.
 */
const inTexts = <Reply>(reply: Reply, isUser?: boolean): Reply =>
  JSON.parse(JSON.stringify(reply), (_, value) => {
    if (value === false || (isUser && value === 'null')) return null
    if (typeof value === 'string') return value.replaceAll('\r\n', '\n')
    return typeof value === 'number' ? String(value) : value
  })

/** Sends one of the server's commands, with what it has to say of who is asking. */
export async function send<Name extends CommandName>(
  name: Name,
  fields: FieldsOf<Name>,
  expected: Expected<ReplyOf<Name>> = {},
): Promise<ReplyOf<Name> | undefined> {
  const { dt, ok = false, isList, isUser, identity, isPassedOn } = commandOf(name)
  const form: Fields = { dt, ...identify(identity), ...fields }
  const reply = await post<ReplyOf<Name>>(scriptAddress(name), form, { ok, isList, ...expected })
  return reply && !isPassedOn ? inTexts(reply, isUser) : reply
}

/** `send` for a page's looks, which end with its screen. What changes something goes to its end, with `send` itself. */
export function useAsk() {
  const { signal } = useScreen()
  return <Name extends LookName>(name: Name, fields: FieldsOf<Name>, expected?: Expected<ReplyOf<Name>>) =>
    send(name, fields, { signal, ...expected })
}

/** Where a command is asked for by address alone: the answer is a picture. Keep it out of every log. */
export const addressOf = <Name extends CommandName>(name: Name, fields: FieldsOf<Name>) =>
  `${scriptAddress(name)}?${formText({ dt: commandOf(name).dt, ...fields })}`
