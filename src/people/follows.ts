import { tellPage } from '@/openPage'
import { confirm, toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { FieldsOf, ReplyOf } from '@/server/commands'
import type { Id } from '@/server/records'
import { type Expected, send } from '@/server/send'

const isSure = async (question: string) => (await confirm(question, ['取消', '确定'], { title: '提示' })) === 1

const refreshContacts = () => tellPage('tab-tongxunlu03', 'refreshNowJr', {})
const refreshFeed = () => tellPage('tab-kanxinkuan', 'refreshNowInit', {})

/** Shows the new supplier wherever the contacts are open, and their items in the feed. */
function showSuppliers() {
  refreshContacts()
  refreshFeed()
  tellPage('tab-tongxunlu', 'show_gys_from_add', {})
}

/** Follows whoever was found by a search, with the key that the search gave. Gives whether the server has taken it. */
export async function followFound(key: string) {
  const fields = { beiGzUserIdMd5: key, beiGzUserId: '0', dw: 'addGuanzhu' } as const
  const reply = await send('doGuanZhu_20160529_from_saoyisao', fields)
  if (!reply) return false
  toast(reply.msg)
  showSuppliers()
  return true
}

/** Follows whoever has shown their QR card. Gives whether the server has answered, be it with a no. */
export async function followScanned(barcode: string) {
  const fields = { beiGzUserIdMd5: barcode, beiGzUserId: '0', dw: 'addGuanzhu' } as const
  const reply = await send('doGuanZhu', fields, { ok: false })
  if (!reply) return false
  toast(reply.msg)
  showSuppliers()
  return true
}

/** Follows a merchant, or ends that. `isNeedShenhe` "1" in the answer: they have yet to approve. */
export async function changeFollow(
  merchant: Id,
  dw: FieldsOf<'doGuanZhu'>['dw'],
  expected?: Expected<ReplyOf<'doGuanZhu'>>,
) {
  const fields = { beiGzUserIdMd5: '', beiGzUserId: merchant, userToken: store.get('userToken'), dw }
  const reply = await send('doGuanZhu', fields, expected)
  if (reply) refreshFeed()
  return reply
}

/** Ends the user's follow of a merchant, if they are sure. Gives whether it has ended. */
export async function unfollow(merchant: Id) {
  if (!(await isSure('要取消关注?'))) return false
  const reply = await changeFollow(merchant, 'delGuanzhu')
  if (!reply) return false
  toast('已取消关注')
  return true
}

/** Ends a follower's follow of the user, if the user is sure. Gives whether it has ended. */
export async function removeFollower(follower: Id) {
  if (!(await isSure('要移除粉丝?'))) return false
  const fields = { beiGzUserIdMd5: '', userId: follower, beiGzUserId: store.get('userId'), dw: '' } as const
  const reply = await send('delFensi', fields)
  if (reply) toast(reply.msg)
  return Boolean(reply)
}

export const DECISIONS = {
  hu_lue: { button: '忽略', question: '确定忽略么?', done: '已忽略该用户的请求' },
  tong_guo: { button: '通过', question: '确定通过审核么?', done: '已通过该用户的请求' },
} as const

/** Lets a waiting follower in, or not. Gives whether the server has taken the decision; nothing when it wasn't asked. */
export async function decide(follower: Id, decision: keyof typeof DECISIONS, { asks = true } = {}) {
  const { question, done } = DECISIONS[decision]
  if (asks && !(await isSure(question))) return
  const reply = await send('opYanZheng', { fensiUserId: follower, dw: decision }, { ok: false })
  if (!reply) return
  const isTaken = String(reply.code) === '0000'
  toast(isTaken ? done : '操作没有成功, 再试一下吧')
  tellPage('index1', 'check_daishenhe', {})
  tellPage('tab-wode', 'refreshNow', {})
  if (!isTaken) refreshContacts()
  return isTaken
}
