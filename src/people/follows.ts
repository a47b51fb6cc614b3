import { tellFact } from '@/facts'
import { confirm, toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { FieldsOf, ReplyOf } from '@/server/commands'
import type { GzState, Id, ServerReply } from '@/server/records'
import { type Expected, send } from '@/server/send'

const isSure = async (question: string) => (await confirm(question, ['取消', '确定'], { title: '提示' })) === 1

async function followByKey(
  command: 'doGuanZhu' | 'doGuanZhu_20160529_from_saoyisao',
  key: string,
  expected?: Expected<ServerReply>,
) {
  const reply = await send(command, { beiGzUserIdMd5: key, beiGzUserId: '0', dw: 'addGuanzhu' }, expected)
  if (!reply) return false
  toast(reply.msg)
  tellFact('followsChanged', {})
  return true
}

/** Follows whoever was found by a search, with the key that the search gave. Gives whether the server has taken it. */
export const followFound = (key: string) => followByKey('doGuanZhu_20160529_from_saoyisao', key)

/** Follows whoever has shown their QR card. Gives whether the server has answered, be it with a no. */
export const followScanned = (barcode: string) => followByKey('doGuanZhu', barcode, { ok: false })

/** Follows a merchant, or ends that. */
export async function changeFollow(
  merchant: Id,
  dw: FieldsOf<'doGuanZhu'>['dw'],
  expected?: Expected<ReplyOf<'doGuanZhu'>>,
) {
  const fields = { beiGzUserIdMd5: '', beiGzUserId: merchant, userToken: store.get('userToken'), dw }
  const reply = await send('doGuanZhu', fields, expected)
  if (!reply) return
  const waits = String(reply.isNeedShenhe) === '1'
  tellFact('followsChanged', { merchant, follow: dw === 'delGuanzhu' ? 'no' : waits ? 'waits' : 'yes' })
  return reply
}

/** Ends the user's follow of a merchant, if they are sure. */
export async function unfollow(merchant: Id) {
  if (!(await isSure('要取消关注?'))) return
  if (await changeFollow(merchant, 'delGuanzhu')) toast('已取消关注')
}

/** Ends a follower's follow of the user, if the user is sure. */
export async function removeFollower(follower: Id) {
  if (!(await isSure('要移除粉丝?'))) return
  const fields = { beiGzUserIdMd5: '', userId: follower, beiGzUserId: store.get('userId'), dw: '' } as const
  const reply = await send('delFensi', fields)
  if (!reply) return
  toast(reply.msg)
  tellFact('followerGone', { id: follower })
}

export const DECISIONS = {
  hu_lue: { button: '忽略', question: '确定忽略么?', done: '已忽略该用户的请求', outcome: 'no' },
  tong_guo: { button: '通过', question: '确定通过审核么?', done: '已通过该用户的请求', outcome: '1' },
} as const

/**
 * Lets a waiting follower in, or not. Gives whether it is so now; nothing when the server wasn't asked, or doesn't say.
 */
export async function decide(follower: Id, decision: keyof typeof DECISIONS, { asks }: { asks: boolean }) {
  const { question, done, outcome } = DECISIONS[decision]
  if (asks && !(await isSure(question))) return
  /** How the two stand to each other, if the server says so after a refusal. */
  let state: GzState | undefined
  const reply = await send(
    'opYanZheng',
    { fensiUserId: follower, dw: decision },
    {
      async isDone() {
        state = await send('check_is_guanZhu', { isGzUserId: follower }, { refused: false, failed: false })
        return String(state?.is_daiwo_shenhe) === outcome
      },
      refused: '操作没有成功, 再试一下吧',
    },
  )
  if (!reply && !state) return
  if (reply) toast(done)
  tellFact('applicantDecided', { id: reply && follower })
  return Boolean(reply)
}
