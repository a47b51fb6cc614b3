import { type Facts, tellFact } from '@/facts'
import { confirm, toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { FieldsOf, ReplyOf } from '@/server/commands'
import { type Id, recordsOf, type ServerReply } from '@/server/records'
import { type Expected, QUIETLY, send, tellOutcome } from '@/server/send'

const isSure = async (question: string) => (await confirm(question, ['取消', '确定'], { title: '提示' })) === 1

/** How one user's follow of another stands. */
type Follow = NonNullable<Facts['followsChanged']['follow']>

function followOf(state: Id): Follow {
  if (String(state) === 'no') return 'no'
  return Number(state) === 0 ? 'waits' : 'yes'
}

/** How the user and another one follow each other; nothing when the server doesn't say. */
async function look(other: Id) {
  const reply = await send('check_is_guanZhu', { isGzUserId: other }, QUIETLY)
  return reply && { own: followOf(reply.is_daita_shenhe), theirs: followOf(reply.is_daiwo_shenhe) }
}

async function followByKey(
  command: 'doGuanZhu' | 'doGuanZhu_20160529_from_saoyisao',
  key: string,
  expected?: Expected<ServerReply>,
) {
  const reply = await send(command, { beiGzUserIdMd5: key, beiGzUserId: '0', dw: 'addGuanzhu' }, expected)
  // Without an answer, too, the server may have it: whoever shows it asks.
  tellFact('followsChanged', {})
  return reply
}

/** Follows whoever was found by a search. Gives whether the user does now. */
export async function followFound({ userId_qr_md5, userMobile, userNickName }: ReplyOf<'searchUser_1208'>) {
  // Their key doesn't say which user it is.
  async function isDone() {
    const reply = await send('getWode_guanZhu_0127', { page: 0, pageSizeU: '', str: userMobile ?? '' }, QUIETLY)
    return reply && recordsOf(reply, 'gz').some((merchant) => merchant.userNickName === userNickName)
  }
  const reply = await followByKey('doGuanZhu_20160529_from_saoyisao', userId_qr_md5, { isDone })
  if (reply) toast(reply.msg || '已加为关注')
  return reply !== undefined
}

/** Follows whoever has shown their QR card. Gives whether the server has answered, be it with a no. */
export async function followScanned(barcode: string) {
  const reply = await followByKey('doGuanZhu', barcode, { ok: false })
  if (reply) tellOutcome(reply, '已提交关注')
  return reply !== undefined
}

const OUTCOMES: Record<Follow, string> = {
  yes: '关注成功',
  waits: '关注已申请,请等待对方验证通过',
  no: '已取消关注',
}

/** Follows a merchant, or ends that, and says what has become of it. */
export async function changeFollow(
  merchant: Id,
  dw: FieldsOf<'doGuanZhu'>['dw'],
  expected?: Expected<ReplyOf<'doGuanZhu'>>,
) {
  const fields = { beiGzUserIdMd5: '', beiGzUserId: merchant, userToken: store.get('userToken'), dw }
  const ends = dw === 'delGuanzhu'
  /** As the server says after a refusal. */
  let follow: Follow | undefined
  async function isDone() {
    follow = (await look(merchant))?.own
    return follow && (follow === 'no') === ends
  }
  const reply = await send('doGuanZhu', fields, { isDone, ...expected })
  if (!reply) return void tellFollow(merchant)
  const waits = String(reply.isNeedShenhe) === '1'
  follow ??= ends ? 'no' : waits ? 'waits' : 'yes'
  tellFact('followsChanged', { merchant, follow })
  toast(OUTCOMES[follow])
}

/** After a refusal, or without an answer, the server knows how it is. */
async function tellFollow(merchant: Id) {
  const follow = (await look(merchant))?.own
  tellFact('followsChanged', follow ? { merchant, follow } : {})
}

/** Ends the user's follow of a merchant, if they are sure. */
export async function unfollow(merchant: Id) {
  if (await isSure('要取消关注?')) await changeFollow(merchant, 'delGuanzhu')
}

/** Ends a follower's follow of the user, if the user is sure. */
export async function removeFollower(follower: Id) {
  if (!(await isSure('要移除粉丝?'))) return
  const fields = { beiGzUserIdMd5: '', userId: follower, beiGzUserId: store.get('userId'), dw: '' } as const
  const isDone = async () => (await look(follower))?.theirs === 'no'
  const reply = await send('delFensi', fields, { isDone })
  if (!reply) return
  toast(reply.msg || '已移除')
  tellFact('followerGone', { id: follower })
}

export const DECISIONS = {
  hu_lue: { button: '忽略', question: '确定忽略么?', done: '已忽略该用户的请求', outcome: 'no' },
  tong_guo: { button: '通过', question: '确定通过审核么?', done: '已通过该用户的请求', outcome: 'yes' },
} as const

/** Lets a waiting follower in, or not. */
export async function decide(follower: Id, decision: keyof typeof DECISIONS, { asks }: { asks: boolean }) {
  const { question, done, outcome } = DECISIONS[decision]
  if (asks && !(await isSure(question))) return
  /** How their follow stands, if the server says so after a refusal. */
  let follow: Follow | undefined
  const reply = await send(
    'opYanZheng',
    { fensiUserId: follower, dw: decision },
    {
      async isDone() {
        follow = (await look(follower))?.theirs
        return follow === outcome
      },
      refused: '操作没有成功, 再试一下吧',
    },
  )
  if (!reply && !follow) return
  if (reply) toast(done)
  tellFact('applicantDecided', { id: reply && follower })
}
