import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { openPage } from '@/openPage'
import { store } from '@/platform/store'
import type { Id, UserDetailRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'
import { avatarOf } from './avatar'

/** Shows a merchant's shop. */
export const openShop = (userId: Id) =>
  openPage(
    'tab-kanxinkuan',
    'showSj__single',
    { userId: String(userId) },
    { id: 'tab-kanxinkuan__showsj', duration: 200 },
  )

type Partner = { userId: Id } & Pick<UserDetailRecord, 'userNickName' | 'user_tx'>

/** Opens the chat with another user. `expected`: what the screen says when the server doesn't let them. */
export async function openChat({ userId, userNickName, user_tx }: Partner, expected: Expected<object> = {}) {
  if (check_if_logined() === 'no') return void gotoLogin()
  if (String(userId) === store.get('userId')) return
  const reply = await send('addToIm_20160215', { imUserId: userId }, expected)
  if (!reply) return
  openPage('tab-xiaoxi-im', 'refreshIm', {
    imUserId: String(userId),
    imUserNickname: userNickName,
    imUserTx: avatarOf(user_tx),
    wode_im_id: String(reply.wode_im_id),
    last_refresh_detail_id: String(reply.last_refresh_detail_id),
  })
}
