import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { openPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { whileAwaited } from '@/platform/front'
import { store } from '@/platform/store'
import type { Id, UserDetailRecord } from '@/server/records'
import { type Expected, send, wordsOr } from '@/server/send'
import { avatarOf } from './avatar'

/** Shows a merchant's shop. `own`: what goes along where it is the user's own. */
export const openShop = (userId: Id, own: Partial<CommandsOf<'tab-kanxinkuan'>['showSj']> = {}) =>
  openPage(
    'tab-kanxinkuan',
    'showSj__single',
    { ...own, userId: String(userId) },
    { id: 'tab-kanxinkuan__showsj', duration: 200 },
  )

type Partner = { userId: Id } & Pick<UserDetailRecord, 'userNickName' | 'user_tx'>

/** What the user reads when there is no way to write to another one. */
export const NO_CHAT = { refused: wordsOr('网络不畅，再试一下？'), failed: '网络连接故障, 重新试一下2' }

/** Opens the chat with another user. `expected`: what the screen says in its own way when the server doesn't let them. */
export async function openChat({ userId, userNickName, user_tx }: Partner, expected: Expected<object> = {}) {
  if (check_if_logined() === 'no') return void gotoLogin()
  if (String(userId) === store.get('userId')) return
  const signal = expected.signal ?? whileAwaited()
  const reply = await send('addToIm_20160215', { imUserId: userId }, { ...NO_CHAT, ...expected, signal })
  if (!reply) return
  openPage('tab-xiaoxi-im', 'refreshIm', {
    imUserId: String(userId),
    imUserNickname: userNickName,
    imUserTx: avatarOf(user_tx),
    wode_im_id: String(reply.wode_im_id),
    last_refresh_detail_id: String(reply.last_refresh_detail_id),
  })
}

/** Shows the user's own QR card. */
export const openQrCard = () => openPage('user_barcode', '', { dw: 'loadBarcodePic' })

/** Shows the invitation to follow the user, as the invited will see it. */
export async function openInvitation() {
  if (check_if_logined() === 'no') return void gotoLogin()
  const expected = { refused: '没有找到这个用户，请重新登录试一下。', signal: whileAwaited() }
  const reply = await send('getMyYaoqingUrl', {}, expected)
  if (!reply) return
  const { url: yqs, msg_title, msg_content, share_pic } = reply
  openPage('yaoqing', '', { yqs, msg_title, msg_content, share_pic, share_what: 'share_yaoqing' })
}

/** Opens the camera for another user's QR card. */
export function openScanner() {
  if (check_if_logined() === 'no') return void gotoLogin()
  openPage('barcode_scan', '', {})
}

/** Shows where merchants are found and followed. Whoever isn't signed in does that first. */
export function findMerchants(signIn: () => void = gotoLogin) {
  if (check_if_logined() === 'no') return signIn()
  openPage('search_shangjia', 'refreshNow', {})
}
