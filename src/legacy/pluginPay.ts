/** How older scripts pay. */
import { showAlert1 } from '@/platform/dialogs'
import { pay } from '@/platform/payment'
import { type Screen, screens } from '@/platform/screens'
import { announce } from '@/platform/share'
import { isIOS } from '@/server/settings'

interface Payment {
  plugType: string
  /** The order, as the server wrote it for the payment app. */
  charge: string
  channel: string
}

/** How the app's own payment part is called on a system, and what is said of its answers. */
interface PaymentPart {
  request: (payment: Payment) => object
  answers: Record<string, string>
  unpaid: string
  unanswered: string
}

const ios: PaymentPart = {
  request: ({ charge }) => ({
    plugin: 'plugintest',
    operation: 'PluginTestFunctionArrayArgu',
    arguments: [[charge, charge, '', '', '', '', '', '', '']],
  }),
  answers: { success: '订单支付成功, 可在我的订单中查看' },
  unpaid: '订单已提交，支付未完成, 可在我的订单中查看',
  unanswered: '支付失败，请重新尝试一下',
}

const android: PaymentPart = {
  request: ({ plugType, charge, channel }) => ({
    service: 'GetPhotoes',
    operation: 'PluginTestFunction',
    arguments: [plugType, charge, channel, 'MultiArgument!'],
  }),
  answers: { success: '订单支付成功', cancel: '支付已取消', fail: '支付失败', invalid: '未安装支付APP' },
  unpaid: '支付失败了',
  unanswered: '支付失败了',
}

/** Pays an order that `screen` has placed, tells the user how it went, and leaves the screen once there is nothing to repeat. */
export async function fn_pub_call_plugin_pay(payment: Payment, screen: Screen) {
  const system = isIOS() ? ios : android
  announce(system.request(payment))
  screens.fire('lijixiadan_queren', { dt: 'refresh____enable_zhifu_btn', dw: 'dontBack' })

  const answer = await pay(payment.channel, payment.charge).catch(() => undefined)
  const isPaid = answer === 'success'
  if (isPaid) screens.fire('order_of_mine', { dt: 'refresh____afterpay', dw: 'dontBack' })
  await showAlert1(answer === undefined ? system.unanswered : (system.answers[answer] ?? system.unpaid))
  if (isPaid || (system === ios && answer !== undefined)) screen.back()
}
