import { createHash } from 'node:crypto'
import { avatarOf } from './addresses'
import { type Call, type Commands, done, list, nothing, PAGE_SIZE, read, refuse } from './commands'
import { containing } from './database'
import { follow, isContact } from './follows'

/** "no", "0" waits for approval, "1" in force. */
function followState({ store }: Call, follower: number, followed: number) {
  const row = store.get<{ in_force: number }>(
    'select in_force from follows where follower = ? and followed = ?',
    follower,
    followed,
  )
  return row ? String(row.in_force) : 'no'
}

/** `over`: said when there is no such follow. */
function unfollow({ store }: Call, follower: number, followed: number, over: string) {
  const { changes } = store.run('delete from follows where follower = ? and followed = ?', follower, followed)
  if (!changes) refuse(over)
}

function changeFollow(call: Call) {
  const follower = call.actor()
  const key = call.text('beiGzUserIdMd5')
  const user = key ? call.service.findUser('follow_key', key) : call.service.findUser('id', call.number('beiGzUserId'))
  const followed = user?.id ?? refuse('没有找到这个用户')
  if (call.text('dw') === 'delGuanzhu') {
    unfollow(call, follower, followed, '您没有关注这个商家')
    return done({ msg: '已取消关注' })
  }
  if (followState(call, follower, followed) !== 'no') refuse('您已经关注过了')
  const waits = follow(call.service, follower, followed)
  return done({ isNeedShenhe: waits ? '1' : '0', msg: waits ? '已申请关注，请等待对方审核' : '关注成功' })
}

interface Relation {
  follower: number
  followed: number
  in_force: number
  nickname: string
  avatar: string
}

/**
 * The users whom someone follows, or who follow them: the newest first, those who wait before the others. `in_force`:
 * which state the relations are in; all of them when missing.
 */
function relations(call: Call, side: 'followed' | 'follower', owner: number, in_force?: 0 | 1) {
  const from = `follows join users on users.id = ${side}
    where ${side === 'followed' ? 'follower' : 'followed'} = ? and in_force in (?, ?)
    and (nickname like ? escape '\\' or handle = ? or mobile = ?)`
  const search = call.search('str')
  const values = [owner, in_force ?? 0, in_force ?? 1, containing(search), search, search]
  const sum = call.store.count(from, ...values)
  const records = call.store
    .all<Relation>(
      `select follows.*, nickname, avatar from ${from} order by in_force, follows.created_at desc, users.id desc limit ? offset ?`,
      ...values,
      PAGE_SIZE,
      call.page() * PAGE_SIZE,
    )
    .map((relation) => ({
      user_id: relation[side],
      userNickName: relation.nickname,
      user_tx: avatarOf(call, relation.avatar),
      userId: relation.follower,
      beiGzUserId: relation.followed,
      [side === 'followed' ? 'gz_beiGzUserTongGuo' : 'if_beiGzUserTongGuo']: relation.in_force,
    }))
  if (!records.length) return nothing()
  const astr = createHash('md5').update(JSON.stringify(records)).digest('hex')
  return read({ ...list('gz', records), astr, guan_zhu_sums: sum })
}

const countWaiting = (call: Call) => call.store.count('follows where followed = ? and in_force = 0', call.actor())

const MONTH = 30 * 24 * 3_600_000

export const contacts: Commands = {
  at_tongxunlu: {
    /** Clients go by the number alone. */
    check_daishenhe(call) {
      const waiting = countWaiting(call)
      return { ...nothing(), ...(waiting && { guan_zhu_sums: waiting }) }
    },

    getWode_guanZhu_0127(call) {
      if (!call.has('toWhere')) return relations(call, 'followed', call.actor())
      // Which list the feed opens with.
      const follows = call.store.get(
        'select 1 as yes from follows where follower = ? and in_force = 1 limit 1',
        call.number('userId'),
      )
      return read({ toWhere: follows ? 'guanzhu' : 'wode' })
    },

    getWode_guanZhu___fensi_0127: (call) => relations(call, 'follower', call.actor(), 1),

    /** Who has forwarded most of the user's items lately. */
    getWode_guanZhu___fensi_0127__zhuanfa_zuiduo(call) {
      const best = call.store.all<{ id: number; avatar: string }>(
        `select users.id, avatar from forwards
         join items on items.id = item_id join users on users.id = forwards.user_id
         join follows on follower = users.id and followed = items.user_id and in_force = 1
         where items.user_id = ? and forwards.created_at > ?
         group by users.id order by count(*) desc, users.id limit ?`,
        call.actor(),
        Date.now() - MONTH,
        PAGE_SIZE,
      )
      return read(
        list(
          'gz',
          best.map(({ id, avatar }) => ({ user_id: id, user_tx: avatarOf(call, avatar) })),
        ),
      )
    },

    check_is_guanZhu(call) {
      const { service } = call
      const viewer = call.number('userId')
      const other = service.findUser('id', call.number('isGzUserId'))?.id ?? refuse('没有找到这个用户')
      return read({
        isGuanzhu: isContact(service, viewer, other) ? 'yes' : 'no',
        is_daita_shenhe: followState(call, viewer, other),
        is_daiwo_shenhe: followState(call, other, viewer),
      })
    },
  },

  at_get: {
    searchUser_1208(call) {
      const found =
        call.service.userCalled(call.text('findUserId').trim()) ??
        refuse('没有找到这个用户，请检查手机号或禾栈号', '998')
      return read({ userMobile: found.mobile, userNickName: found.nickname, userId_qr_md5: found.follow_key })
    },

    getWode_fenSi_count: (call) => done({ c: countWaiting(call) }),
  },

  at_new: {
    doGuanZhu: changeFollow,
    doGuanZhu_20160529_from_saoyisao: changeFollow,

    opYanZheng(call) {
      const relation = [call.number('fensiUserId'), call.actor()]
      const isApproved = call.text('dw') === 'tong_guo'
      if (!isApproved && call.text('dw') !== 'hu_lue') refuse('请选择通过或忽略')
      const { changes } = call.store.run(
        `${isApproved ? 'update follows set in_force = 1' : 'delete from follows'} where follower = ? and followed = ? and in_force = 0`,
        ...relation,
      )
      return changes ? done({ msg: isApproved ? '已通过' : '已忽略' }) : refuse('这条申请已经处理过了')
    },

    /** With a token: all who wait for the user's decision. */
    getWode_fenSi: (call) => relations(call, 'follower', call.actor(), call.has('userToken') ? 0 : undefined),
    getWode_guanZhu: (call) => relations(call, 'followed', call.number('userId')),
    getWode_guanZhu___fensi: (call) => relations(call, 'follower', call.number('userId'), 1),
    getWoDeDaiYanzheng_x: (call) => done({ c: countWaiting(call) }),
  },

  at_update1: {
    doGuanZhu0325: changeFollow,

    delFensi(call) {
      unfollow(call, call.number('userId'), call.user().id, '对方已经不是您的粉丝')
      return done({ msg: '已移除' })
    },
  },
}
