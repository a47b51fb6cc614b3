/*
 * Answers what a shop needs to know: whether its owner may publish one more item, what visitors
 * see of a merchant, and the link that invites others. The membership grade sets the limit, and
 * quotaRefusal compares it with the items that aren't deleted. Both detail commands look the
 * merchant up with findMerchant and build on merchantRecord; getUserDetail_0217 adds counts and
 * share texts and notes the visit.
 */
import { avatarOf, linkTo } from './addresses'
import { type Call, type Commands, done, refuse } from './commands'
import { randomText } from './random'
import type { Service, User } from './service'
import { today } from './time'

/** How many items a membership grade may publish. */
export const QUOTAS = [200, 1000, 5000]

/** Says why the user can't publish one more item, if so. */
export function quotaRefusal({ store }: Service, user: User): string | undefined {
  const published = store.count('items where user_id = ? and deleted = 0', user.id)
  // The grade is clamped to the list: -1 counts as 0 and gives 200, 7 counts as 2 and gives 5000.
  // With 200, the 199 items of a user still leave room for one; 200 don't.
  const quota = QUOTAS[Math.min(Math.max(user.grade, 0), QUOTAS.length - 1)]!
  return published < quota ? undefined : `您最多可以发布${quota}件，请先删除一些或升级会员`
}

const findMerchant = (call: Call) => call.service.findUser('id', call.number('userId')) ?? refuse('没有找到这个商家')

/** What everybody may know of a merchant. */
export const merchantRecord = (call: Call, user: User) => ({
  userNickName: user.nickname,
  user_tx: avatarOf(call, user.avatar),
  morvel_name: user.handle ?? '',
  user_qianming: user.introduction,
  kefu_shengshi: user.region,
  dp_address: user.address,
  kefu_weixin: user.contact_messaging,
  kefu_qq: user.contact_qq,
  kefu_dianhua: user.contact_phone,
})

export const shop: Commands = {
  at_get: {
    checkIfCanAdd(call) {
      const user = call.user()
      const msg = quotaRefusal(call.service, user)
      // A full quota is a regular answer with its reason in msg, not a refusal, and no keys are
      // stored for it.
      if (msg) return done({ canAddNew: 'no', msg })
      const keys = { key_t: randomText(), key_s: randomText(), key_g: randomText() }
      call.store.insert('quota_keys', { ...keys, user_id: user.id, created_at: Date.now() })
      return done({ canAddNew: 'yes', canKeyT: keys.key_t, canKeyS: keys.key_s, canKeyG: keys.key_g })
    },

    getUserDetail_1208: (call) => done(merchantRecord(call, findMerchant(call))),

    getUserDetail_0217(call) {
      const user = findMerchant(call)
      const visitor = call.service.findUser('id', call.number('visitorUserId'))?.id
      // Merchants who look at their own shop don't count, nor do visitors whose id belongs to no
      // user. The row holds the day without the clock.
      if (visitor && visitor !== user.id)
        call.store.note(() => call.store.insert('visits', { user_id: user.id, visitor, day: today() }, 'or ignore'))
      const published = (kind: string) =>
        call.store.count('items where user_id = ? and deleted = 0 and kind = ?', user.id, kind)
      return done({
        ...merchantRecord(call, user),
        userId_qr_md5: user.follow_key,
        fabuSpShu: published('1'),
        fabuWzShu: published('2'),
        shareUrl_ssid: user.invitation_code,
        shareUrl_title: `${user.nickname}的店铺`,
        shareUrl_content: user.introduction || '新款每天更新，欢迎来看看',
      })
    },
  },

  at_new: {
    getMyYaoqingUrl(call) {
      const { invitation_code, nickname } = call.user()
      return done({
        url: linkTo(call, `invitation.php?code=${invitation_code}`),
        msg_title: encodeURIComponent(`${nickname}邀请您一起来开店`),
        msg_content: encodeURIComponent('每天上新，图片和文案一键转发'),
        share_pic: 'logo',
      })
    },
  },
}
