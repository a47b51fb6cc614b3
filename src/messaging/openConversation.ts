import { openPage } from '@/openPage'
import { avatarOf } from '@/people/avatar'
import type { ImListRecord } from '@/server/records'

/** An address shorter than this leads to no picture. */
const SHORTEST_ADDRESS = 35

export const pictureOf = ({ user_tx }: ImListRecord) => avatarOf(user_tx?.length < SHORTEST_ADDRESS ? '' : user_tx)

/** Opens the chat behind a row of the list. */
export const openConversation = (conversation: ImListRecord) =>
  openPage('tab-xiaoxi-im', 'refreshIm', {
    imUserId: String(conversation.imUserId),
    imUserNickname: conversation.userNickName,
    imUserTx: pictureOf(conversation),
    wode_im_id: String(conversation.id),
    last_refresh_detail_id: String(conversation.last_refresh_detail_id),
  })
