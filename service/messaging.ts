/*
 * Keeps the messages between two users and answers the clients that send, fetch, count and hide
 * them. A pair shares its messages, but each of the two has a conversation row of their own with
 * their reading position, visibility and push name. Sending stores a message and makes both rows
 * visible; a picture or voice then also gets an upload grant, and its file arrives later. Fetching
 * moves the reading position but leaves messages unread until a separate call marks them.
 */
import { avatarOf, fileAddress, wholeScreen } from './addresses'
import { type Call, type Commands, done, list, nothing, refuse, type Reply } from './commands'
import type { Row, Store } from './database'
import { isContact } from './follows'
import { findItem } from './items'
import { randomText } from './random'
import { displayTime, fullTime, shortTime } from './time'
import { grantUpload } from './uploads'

/**
 * A row belongs to one user and names one peer, so two people who write to each other have two
 * rows with different ids.
 */
interface Conversation {
  id: number
  /**
   * The highest message id that this user has been given. It only moves up.
   */
  newest_fetched: number
  push_name: string
}

interface Message extends Row {
  id: number
  sender: number
  receiver: number
  type: string
  /**
   * Empty for pictures and voices, just as `file` is empty for texts and products.
   */
  text: string
  file: string
  /** Of the product that a message is about. */
  picture: string
  created_at: number
}

const PICTURE = '2'
const VOICE = '3'
const PRODUCT = '4'

/** The user's side of a conversation. */
function sideOf(store: Store, user: number, peer: number): Conversation {
  // Creates the row at the first contact and leaves an existing one alone, so its id, push name
  // and position stay the same. That relies on the table allowing one row per user and peer. After
  // it the select must find a row, hence the `!`.
  store.insert('conversations', { user_id: user, peer, push_name: randomText() }, 'or ignore')
  return store.get<Conversation>('select * from conversations where user_id = ? and peer = ?', user, peer)!
}

function findPeer({ service }: Call, user: number, peer: number): number {
  if (user === peer) refuse('不能给自己发消息')
  return service.findUser('id', peer)?.id ?? refuse('没有找到这个用户')
}

/**
 * Opening the same chat again gives the same id, along with the position from which the client can
 * go on fetching.
 */
function startConversation(call: Call) {
  const user = call.actor()
  const { id, newest_fetched } = sideOf(call.store, user, findPeer(call, user, call.number('imUserId')))
  return done({ wode_im_id: id, last_refresh_detail_id: newest_fetched })
}

function contentOf(call: Call, { type, text, file }: Message) {
  if (type === PICTURE) return wholeScreen(call, file)
  return type === VOICE ? fileAddress(call, file) : text
}

function messageRecord(call: Call, user: number, message: Message) {
  return {
    id: message.id,
    senderUserId: message.sender,
    toUserId: message.receiver,
    msg_type: message.type,
    msg_content: contentOf(call, message),
    msg_send_date: fullTime(message.created_at),
    direction: message.sender === user ? 'isend' : '',
    ...(message.type === PRODUCT
      ? {
          spId: message.item_id,
          // Whoever asked may have reached this server by another address.
          spImg: message.picture.replace(/^(https?:\/\/[^/]+)?\/ruv\//, `${call.origin}/ruv/`),
          spDesc: message.description,
          spPrice: message.price,
        }
      : {}),
  }
}

/** Without records there is no count either, and no word of refusal. */
const listed = (prefix: string, records: unknown[], fields: Reply = {}) =>
  records.length ? done({ ...list(prefix, records), ...fields }) : nothing()

/** Notes how far the user has got, for the next time. Messages before the ones they have say nothing of that. */
function messageReply(call: Call, user: number, peer: number, messages: Message[], areOlder = false) {
  // The 0 in front keeps an empty list from giving -Infinity.
  const lastImId = areOlder ? 0 : Math.max(0, ...messages.map(({ id }) => id))
  // The condition on newest_fetched lets the position only grow: fetching from id 0 again, or an
  // older page with its 0, can't set it back. It goes through `note` because the reply has to be
  // given even when this write fails, as on a full disk.
  call.store.note(() =>
    call.store.run(
      'update conversations set newest_fetched = ? where user_id = ? and peer = ? and newest_fetched < ?',
      lastImId,
      user,
      peer,
      lastImId,
    ),
  )
  const records = messages.map((message) => messageRecord(call, user, message))
  return listed('im', records, { lastImId })
}

/**
 * All checks come before anything is stored, so a refused message leaves no row and no grant.
 * Sender and receiver have to be known first, because the right to write depends on both.
 */
function send(call: Call) {
  const { store, service } = call
  const sender = call.user().id
  const receiver = findPeer(call, sender, call.number('toUserId'))
  const type = call.text('msg_type')
  const hasFile = type === PICTURE || type === VOICE
  if (!['1', PICTURE, VOICE, PRODUCT].includes(type)) refuse('这种消息还不能发送')
  // The item is looked up only for a product sent to someone who isn't a contact. It must belong
  // to the receiver; an item of a third user opens nothing.
  const mayWrite =
    isContact(service, sender, receiver) ||
    // Whoever sees an item may ask about it.
    (type === PRODUCT && findItem(call, call.number('spId')).user_id === receiver)
  if (!mayWrite) refuse('该用户尚未在您的联系人列表中，消息未能送达。')
  const text = call.text('msg_content')
  if (!hasFile && !text) refuse('请输入内容')
  // The grant, the message and both conversation rows belong together: a message without its rows
  // would be missing from the lists.
  return store.together(() => {
    const grant = hasFile
      ? grantUpload(service, sender, type === VOICE ? 'voice_message' : 'picture_message')
      : { token: '', key: '' }
    const id = store.insert('messages', {
      sender,
      receiver,
      type,
      text: hasFile ? '' : text,
      // Its address gives nothing until the file is there.
      file: grant.key,
      item_id: call.text('spId'),
      picture: call.text('spImg'),
      description: call.text('spDesc'),
      price: call.text('spPrice'),
      created_at: Date.now(),
    })
    // Creates the receiver's row if they have never opened this chat, and brings the conversation
    // back for whichever side had removed it.
    for (const [user, peer] of [
      [sender, receiver],
      [receiver, sender],
    ] as const) {
      store.update('conversations', sideOf(store, user, peer).id, { hidden: 0 })
    }
    // For a picture or voice, the client uploads the file with this token and key. For other types
    // both are empty.
    return done({
      lastImId: id,
      token: grant.token,
      key_name_: grant.key,
      tmp_file_in: type === VOICE ? call.text('tmp_file_in') : '',
    })
  })
}

/**
 * Stands in for the text that these messages don't have. A product shows the question sent with
 * it.
 */
const SUMMARIES: Record<string, string> = { [PICTURE]: '[图片]', [VOICE]: '[语音]' }

/**
 * Joins every conversation with the newest message in either direction, found by the highest id.
 * One without messages drops out of the join, so a chat that was merely opened isn't listed. Both
 * tables have an `id`; `messages.*` takes that name, so the conversation's needs an alias. Unread
 * counts what came from the peer, not what the user sent.
 */
function conversations(call: Call) {
  const user = call.user().id
  const rows = call.store.all<
    Message & Conversation & { peer: number; nickname: string; avatar: string; conversation: number; unread: number }
  >(
    `select messages.*, peer, nickname, avatar, conversations.id as conversation, newest_fetched,
       (select count(*) from messages where sender = peer and receiver = user_id and read = 0) as unread
     from conversations join users on users.id = peer join messages on messages.id = (
       select max(id) from messages where sender = peer and receiver = user_id or sender = user_id and receiver = peer
     ) where user_id = ? and hidden = 0 order by messages.id desc`,
    user,
  )
  return listed(
    'im',
    rows.map((row) => ({
      id: row.conversation,
      imUserId: row.peer,
      userNickName: row.nickname,
      user_tx: avatarOf(call, row.avatar),
      new_msg_count: row.unread,
      last_refresh_detail_id: row.newest_fetched,
      im_last_msg_timestamp: shortTime(row.created_at),
      im_last_msg_content: SUMMARIES[row.type] ?? row.text,
    })),
  )
}

/**
 * The reader comes first here but second in the statement. Just one direction is marked, so the
 * peer's unread messages stay as they are.
 */
const markRead = ({ store }: Call, reader: number, sender: number) =>
  store.run('update messages set read = 1 where sender = ? and receiver = ?', sender, reader)

export const messaging: Commands = {
  at_tongxunlu: { addToIm_20160215: startConversation },
  at_new: { addToIm: startConversation, getWoDeIM_x: conversations },

  at_xiaoxi: {
    /** The names that the two go by on the push socket. */
    getImChat(call) {
      // Either side's row is created if it is missing, so both names exist even before the peer
      // has opened the chat.
      const user = call.user().id
      const peer = findPeer(call, user, call.number('imUserId'))
      return done({
        g_fromUser: sideOf(call.store, user, peer).push_name,
        g_toUser: sideOf(call.store, peer, user).push_name,
      })
    },

    getWoDeIMdetail_latest__0129(call) {
      const [user, peer] = [call.user().id, call.number('senderUserId')]
      // 'last10' means no upper limit, for which the largest safe integer stands in. Otherwise the
      // given id is the limit and isn't included: with ids 1 to 13, 'last10' gives 13 down to 4,
      // and 4 then gives 3 down to 1.
      const isNewest = call.text('before_im_id') === 'last10'
      const messages = call.store.all<Message>(
        `select * from messages where id < ? and (sender = ? and receiver = ? or sender = ? and receiver = ?) order by id desc limit 10`,
        isNewest ? Number.MAX_SAFE_INTEGER : call.number('before_im_id'),
        user,
        peer,
        peer,
        user,
      )
      return messageReply(call, user, peer, messages, !isNewest)
    },

    // Oldest first and without a limit, so a client that passes the last id it has gets everything
    // since. Its own messages aren't among them.
    getWoDeIMdetail_OnlyIReceived__0129(call) {
      const [user, peer] = [call.user().id, call.number('senderUserId')]
      const messages = call.store.all<Message>(
        'select * from messages where sender = ? and receiver = ? and id > ? order by id',
        peer,
        user,
        call.number('last_refresh_detail_id'),
      )
      return messageReply(call, user, peer, messages)
    },

    sendMsg__0129: send,

    /** Here the peer comes as `userId`. */
    setZeroWoDeIM__0129(call) {
      markRead(call, call.user().id, call.number('userId'))
      return done()
    },

    getWoDeIM_newMsg_0204(call) {
      // Counts over all peers, and answers 0 as a number where the lists would leave the count
      // out.
      const c = call.store.count('messages where receiver = ? and read = 0', call.user().id)
      return done({ c })
    },

    getWoDeIM_x__1011: conversations,

    removeFromgImlist(call) {
      const [user, peer] = [call.user().id, call.number('toUserId')]
      // Id, owner and peer must all fit. If no row does, the call ends with a refusal before any
      // message is marked.
      const { changes } = call.store.run(
        'update conversations set hidden = 1 where id = ? and user_id = ? and peer = ?',
        call.number('imid'),
        user,
        peer,
      )
      if (!changes) refuse('没有找到这个会话')
      // Out of sight, its messages could never be read and would be counted as new for good.
      markRead(call, user, peer)
      return done()
    },

    getSysMsg(call) {
      const user = call.user().id
      // A peek gives the newest message alone and leaves it unread.
      const isPeek = call.text('dw') === 'getLastMsg'
      // The first value is whose reading is looked up, the second whose messages are meant; those
      // without a user go to everyone. `is_read` is settled here, before the marking below, so a
      // message says 'no' in the fetch that first delivers it and 'yes' in the next.
      const messages = call.store.all<{ id: number; text: string; created_at: number; is_read: number }>(
        `select system_messages.*, exists (select 1 from system_messages_read where message_id = id and user_id = ?) as is_read
         from system_messages where user_id is null or user_id = ? order by id desc ${isPeek ? 'limit 1' : ''}`,
        user,
        user,
      )
      if (!isPeek)
        call.store.note(() => {
          for (const { id } of messages)
            call.store.insert('system_messages_read', { message_id: id, user_id: user }, 'or ignore')
        })
      return listed(
        'sysMsg',
        messages.map(({ id, text, created_at, is_read }) => ({
          id,
          msg_content: text,
          send_date: displayTime(created_at),
          send_date_cn: shortTime(created_at),
          is_read: is_read ? 'yes' : 'no',
        })),
      )
    },
  },
}
