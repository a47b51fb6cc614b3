import { type Call, type Commands, done, read, refuse } from './commands'
import { follow, isFollowing } from './follows'

const user = (call: Call, id: number) =>
  call.store.get<{ id: number }>('select id from users where id = ?', id) ?? refuse('没有找到这个用户')

/** "no", "0" waits for approval, "1" in force. */
function followState({ store }: Call, follower: number, followed: number) {
  const row = store.get<{ in_force: number }>(
    'select in_force from follows where follower = ? and followed = ?', follower, followed,
  )
  return row ? String(row.in_force) : 'no'
}

function changeFollow(call: Call) {
  // Some screens send no token: then the user is the one they name.
  const follower = call.has('userToken') ? call.user().id : user(call, call.number('userId')).id
  const key = call.text('beiGzUserIdMd5')
  const followed = key
    ? (call.store.get<{ id: number }>('select id from users where follow_key = ?', key) ?? refuse('没有找到这个用户')).id
    : user(call, call.number('beiGzUserId')).id
  if (call.text('dw') === 'delGuanzhu') {
    call.store.run('delete from follows where follower = ? and followed = ?', follower, followed)
    return done({ msg: '已取消关注' })
  }
  const waits = follow(call.service, follower, followed)
  return done({ isNeedShenhe: waits ? '1' : '0', msg: waits ? '已申请关注，请等待对方审核' : '关注成功' })
}

export const contacts: Commands = {
  at_tongxunlu: {
    check_daishenhe(call) {
      const { waiting } = call.store.get<{ waiting: number }>(
        'select count(*) as waiting from follows where followed = ? and in_force = 0', call.user().id,
      )!
      return done({ guan_zhu_sums: waiting })
    },

    /** Which list the feed opens with. */
    getWode_guanZhu_0127(call) {
      const follows = call.store.get(
        'select 1 as yes from follows where follower = ? and in_force = 1 limit 1', call.number('userId'),
      )
      return read({ toWhere: follows ? 'guanzhu' : 'wode' })
    },

    /** Whether the user may see the other one's shop and write to them. */
    check_is_guanZhu(call) {
      const [viewer, other] = [call.number('userId'), user(call, call.number('isGzUserId')).id]
      const { service, store } = call
      const mayEnter =
        viewer === other ||
        isFollowing(service, viewer, other) ||
        isFollowing(service, other, viewer) ||
        store.get('select 1 as yes from messages where sender = ? and receiver = ? limit 1', other, viewer)
      return read({
        isGuanzhu: mayEnter ? 'yes' : 'no',
        is_daita_shenhe: followState(call, viewer, other),
        is_daiwo_shenhe: followState(call, other, viewer),
      })
    },
  },

  at_new: {
    doGuanZhu: changeFollow,
    doGuanZhu_20160529_from_saoyisao: changeFollow,
  },

  at_update1: { doGuanZhu0325: changeFollow },

  at_xiaoxi: {
    getWoDeIM_newMsg_0204(call) {
      const { unread } = call.store.get<{ unread: number }>(
        'select count(*) as unread from messages where receiver = ? and read = 0 and arrived = 1', call.number('userId'),
      )!
      return done({ c: unread })
    },
  },
}
