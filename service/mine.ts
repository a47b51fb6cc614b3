import type { Row } from './database'
import { avatarOf } from './accounts'
import { type Commands, done } from './commands'

export const mine: Commands = {
  at_get: {
    getMyDetail_1208(call) {
      const user = call.store.get<Row & { avatar: string }>('select * from users where id = ?', call.user().id)!
      return done({
        userId: user.id,
        userNickName: user.nickname,
        user_tx: avatarOf(call, user.avatar),
        morvel_name: user.handle ?? '',
        userMobile: user.mobile,
        userId_qr_md5: user.follow_key,
        user_qianming: user.introduction,
        kefu_shengshi: user.region,
        dp_address: user.address,
        kefu_weixin: user.contact_messaging,
        kefu_qq: user.contact_qq,
        kefu_dianhua: user.contact_phone,
        user_grade: user.grade,
        is_you_dd: '0',
      })
    },
  },
}
