import { type Call, type Commands, done, refuse } from './commands'
import type { User } from './service'
import { QUOTAS } from './shop'

/** The membership that can be bought. */
const UPGRADE = 'year_1'

const OFFER = `<h3>年度会员</h3><p>最多可以发布${QUOTAS[1]}件商品、动态和推文，普通用户是${QUOTAS[0]}件。</p>`

/** Markup beside the user's name. The element with this id leads to the offer. */
export const gradeArea = (grade: number) =>
  grade > 0 ? '<span>年度会员</span>' : '<span>普通用户</span> <span id="shengji_huiyuan__div">升级会员</span>'

/** In milliseconds. */
const LATE = 3000

/** The user's membership as they are told of it. The payment service lets the server know of a payment a while later. */
export function gradeOf({ store }: Call, { id, grade }: User): number {
  const isNew = store.count("payments where user_id = ? and state = 'paid' and created_at > ?", id, Date.now() - LATE)
  return isNew ? 0 : grade
}

/**
 * Payment orders, and a payment service to try them with: it asks nobody for money. A real one is a setting of the client
 * and tells the server by itself what was paid.
 */
export const payments: Commands = {
  at_get: {
    getHtmlInfo__jxrd_shengji: () => done({ imgs_info: OFFER }),
    getHtmlInfo: () => done({ niandu_sheng_ji_btn_label: '立即开通 ￥198/年', niandu_sheng_ji_type: UPGRADE }),
  },

  jxrd_x_pay_op___20180725: {
    reqPayChartWx____chongzhi___v20180725(call) {
      const user_id = call.user().id
      const type = call.text('dt_w')
      if (type !== UPGRADE) refuse('没有这种会员')
      const payment = call.store.insert('payments', { user_id, type, state: 'open', created_at: Date.now() })
      return done({ r: { payment } })
    },
  },

  test_payment: {
    channels: () => done({ channels: [{ id: 'wxpay', serviceReady: true }] }),

    pay(call) {
      if (call.service.settings.refusesPayments) return done({ stat: 'fail' })
      const id = paymentOf(call.text('order'))
      const isPaid =
        call.store.run("update payments set state = 'paid' where id = ? and state = 'open'", id).changes > 0
      if (isPaid) {
        call.store.run(
          'update users set grade = max(grade, 1) where id = (select user_id from payments where id = ?)',
          id,
        )
      }
      return done({ stat: isPaid ? 'success' : 'fail' })
    },
  },
}

function paymentOf(order: string): number {
  try {
    return Number(JSON.parse(order).payment) || 0
  } catch {
    return 0
  }
}
