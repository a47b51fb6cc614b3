import { avatarOf } from './accounts'
import { type Commands, done } from './commands'
import type { Row } from './database'
import { fileAddress } from './items'

interface UserRow extends Row {
  id: number
  nickname: string
  avatar: string
  promotion_qr: string
  introduction: string
}

export const mine: Commands = {
  at_get: {
    getMyDetail_1208(call) {
      const user = call.store.get<UserRow>('select * from users where id = ?', call.user().id)!
      const hasNewOrders = call.store.get(
        'select 1 as yes from orders where seller = ? and created_at > ? and cancelled = 0 limit 1',
        user.id, user.orders_seen_at!,
      )
      return done({
        userId: user.id,
        userNickName: user.nickname,
        user_tx: avatarOf(call, user.avatar),
        morvel_name: user.handle ?? '',
        userMobile: user.mobile,
        userId_qr_md5: user.follow_key,
        user_qianming: user.introduction,
        userZhuYing: user.main_business,
        kefu_shengshi: user.region,
        dp_address: user.address,
        kefu_weixin: user.contact_messaging,
        kefu_qq: user.contact_qq,
        kefu_dianhua: user.contact_phone,
        user_weixin_qrpic: user.promotion_qr ? fileAddress(call, user.promotion_qr) : '',
        is_you_dd: hasNewOrders ? '1' : '0',
        user_grade: user.grade,
        user_type: user.type,
        shareMyDpUrl: `${call.origin}/ruv/shop.php?code=${user.invitation_code}`,
        msg_title: encodeURIComponent(`${user.nickname}的店铺`),
        msg_content: encodeURIComponent(user.introduction || '新款每天更新，欢迎来看看'),
        share_pic: user.avatar ? fileAddress(call, user.avatar) : 'logo',
      })
    },
  },
}
