import { screens } from '@/platform/screens'
import { store } from '@/platform/store'
import type { ServerReply } from '@/server/records'
import { send, wordsOr } from '@/server/send'
import { isSessionEnded } from '@/server/sessionEnd'
import { badges } from '@/ui/badges'
import { gotoLogin } from './gotoLogin'
import { watchSession } from './session'

interface Asking {
  /** Nobody waits for the answer: without one the user isn't told. */
  quietly?: boolean
  /** What the user is told of a refusal, if anything, in place of the server's words and the way to sign in. */
  refused?: string | false
  signal?: AbortSignal
}

/** How often the user has looked at their orders: an answer to a question from before still calls them new. */
let looks = 0
/** Who has asked for the list, and not seen it since: the server may call none of their orders new any more. */
let awaitedBy: string | null = null
/** Where the phone keeps the account's sign of new orders meanwhile. */
const signKey = () => `new_orders_${store.get('userId')}`

export function markOrdersSeen() {
  looks++
  awaitedBy = null
  store.remove(signKey())
  badges.has_you_dd_mark1 = false
}

/** Looks for new orders on their way. More would only keep the list waiting: browsers send few requests at once. */
const orderLooks = new Set<AbortController>()

/**
 * Looks for new orders ahead of a question for the list. After that, the server calls none new any more: only this answer
 * tells of them, whatever the user turns to meanwhile.
 */
export function lookForOrders(asking?: Asking) {
  const look = new AbortController()
  // The first ones stay: what is new to them may be so to no later one.
  if (orderLooks.size > 2) [...orderLooks].at(-1)!.abort()
  orderLooks.add(look)
  return loadOwnDetail({ ...asking, quietly: true, signal: look.signal }).finally(() => orderLooks.delete(look))
}

/** Call it before each question for the list: its answer may get lost, or come when the user has left. */
export function awaitOrders() {
  awaitedBy = store.get('userId')
  keepSign()
  return lookForOrders({ refused: false })
}

function keepSign() {
  if (awaitedBy === store.get('userId') && badges.has_you_dd_mark1) store.set(signKey(), 'yes')
}

/**
 * The signed-in user's own record. It also tells of new orders. Whoever has no session with the server any more is asked
 * to sign in. An answer that comes after another user has signed in is dropped.
 */
export async function loadOwnDetail({ quietly = false, refused, signal }: Asking = {}) {
  const isLate = watchSession()
  const looksBefore = looks

  function leadToLogin(reply: ServerReply) {
    if (isLate()) return
    const isOver = isSessionEnded(reply)
    if (isOver || !quietly) wordsOr('网络连接故障, 重新试一下')(reply)
    // A registration may lie over the login.
    if (isOver && !screens.find('login')?.look.visible) gotoLogin()
  }

  const expected = { refused: refused ?? leadToLogin, failed: quietly ? false : undefined, signal } as const
  const reply = await send('getMyDetail_1208', {}, expected)
  if (!reply || isLate()) return
  if (looks === looksBefore) {
    badges.has_you_dd_mark1 = String(reply.is_you_dd) === '1' || store.get(signKey()) === 'yes'
    keepSign()
  }
  return reply
}
