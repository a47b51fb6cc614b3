import { type Commands, done } from './commands'

/**
 * Payment orders, and a payment service to try them with: it asks nobody for money. A real one is a setting of the client
 * and tells the server by itself what was paid.
 */
export const payments: Commands = {
  jxrd_x_pay_op___20180725: {
    reqPayChartWx____chongzhi___v20180725(call) {
      const payment = call.store.insert('payments', {
        user_id: call.user().id,
        type: call.text('dt_w'),
        state: 'open',
        created_at: Date.now(),
      })
      return done({ r: { payment } })
    },
  },

  test_payment: {
    channels: () => done({ channels: [{ id: 'wxpay', serviceReady: true }] }),

    pay(call) {
      const id = paymentOf(call.text('order'))
      const isPaid = call.store.run("update payments set state = 'paid' where id = ? and state = 'open'", id).changes > 0
      if (isPaid) {
        call.store.run('update users set grade = max(grade, 1) where id = (select user_id from payments where id = ?)', id)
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
