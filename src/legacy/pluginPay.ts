/** How older scripts pay. */
import { isIOS } from '@/platform/device'
import { showAlert1 } from '@/platform/dialogs'
import { screensInFront } from '@/platform/front'
import { screens } from '@/platform/screens'
import { announce } from '@/platform/share'
import { store } from '@/platform/store'
import { pay } from '@/server/payment'
import { ownElement } from './elements'

/** `charge` is the order, as the server wrote it for the payment app. */
export type Payment = [plugType: string, charge: string, channel: string]

/** What the user is told of the payment app's answers: of each, of all others, and of none. */
interface Words {
  answers: Record<string, string>
  unpaid: string
  unanswered: string
}

/** How the app's own payment part is called on each system. */
const requests = {
  ios: ([, charge]: Payment) => ({
    plugin: 'plugintest',
    operation: 'PluginTestFunctionArrayArgu',
    arguments: [[charge, charge, '', '', '', '', '', '', '']],
  }),
  android: (payment: Payment) => ({
    service: 'GetPhotoes',
    operation: 'PluginTestFunction',
    arguments: [...payment, 'MultiArgument!'],
  }),
}

/** Scripts disable them while a payment is on its way. */
const BUTTONS = ['.zhi_fu_wei_xin', '.btn_zhi_fu_wei_xin']

/**
 * Has an order paid that the screen in front has placed, and tells the user how it went. `hear` gets the payment app's
 * answer at once, and gives whether that screen is left then.
 */
export async function payByPlugin(
  payment: Payment,
  words: Record<keyof typeof requests, Words>,
  hear: (isPaid: boolean) => boolean,
) {
  const [screen] = screensInFront()
  const system = isIOS() ? 'ios' : 'android'
  announce(requests[system](payment))
  screens.fire('lijixiadan_queren', { dt: 'refresh____enable_zhifu_btn', dw: 'dontBack' })

  const [, charge, channel] = payment
  const answer = await pay(channel, charge).catch(() => undefined)
  let isOver = false
  if (answer !== undefined) {
    for (const button of BUTTONS) ownElement(button)?.removeAttribute('disabled')
    isOver = hear(answer === 'success')
  }
  const { answers, unpaid, unanswered } = words[system]
  await showAlert1(answer === undefined ? unanswered : (answers[answer] ?? unpaid))
  // From the tabs, back would leave the client.
  if (isOver && screen !== screens.launch) screen?.back()
}

const WORDS = {
  ios: {
    answers: { success: '订单支付成功, 可在我的订单中查看' },
    unpaid: '订单已提交，支付未完成, 可在我的订单中查看',
    unanswered: '支付失败，请重新尝试一下',
  },
  android: {
    answers: { success: '订单支付成功', cancel: '支付已取消', fail: '支付失败', invalid: '未安装支付APP' },
    unpaid: '支付失败了',
    unanswered: '支付失败了',
  },
}

export const fn_pub_call_plugin_pay = (...payment: Payment) =>
  payByPlugin(payment, WORDS, (isPaid) => {
    if (isPaid) screens.fire('order_of_mine', { dt: 'refresh____afterpay', dw: 'dontBack' })
    return isPaid || isIOS()
  })

/** Closes the screens that have nothing more to show after a payment. */
export function close_CLOSE_AFTER_PAY() {
  for (const id of (store.get('CLOSE_AFTER_PAY') ?? '').split('|')) screens.find(id)?.close()
}
