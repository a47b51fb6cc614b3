/** A second copy of the shared functions, for the membership: its payments tell other screens how they went. */
import { openTold } from '@/legacy/openers'
import { close_CLOSE_AFTER_PAY, payByPlugin, type Payment } from '@/legacy/pluginPay'
import { isIOS } from '@/platform/device'
import { screens } from '@/platform/screens'

// What stands below takes the place of what bears the same name there.
export * from '@/jxmo_js/JX_Pub'

export interface PluginPayParams {
  /** The screens that show what was paid for, and that have the button to pay. */
  refresh_webview_id: string
  pay_btn_webview_id: string
  /** "yes": what has nothing more to show closes before the payment has ended. */
  fwdToOrderList?: string
}

const WORDS = {
  ios: { answers: { success: '支付成功' }, unpaid: '支付失败', unanswered: '支付失败，请重新试一下' },
  android: {
    answers: { success: '支付成功', cancel: '支付已取消', invalid: '未安装支付APP' },
    unpaid: '支付失败',
    unanswered: '支付失败',
  },
}

export function fn_pub_call_plugin_pay(
  ...[plugType, charge, channel, hearers]: [...payment: Payment, hearers?: PluginPayParams]
) {
  const paying = payByPlugin([plugType, charge, channel], WORDS, (isPaid) => {
    if (hearers) {
      screens.fire(hearers.refresh_webview_id, { dt: isPaid ? 'refresh____afterpay' : 'refresh__fail__afterpay' })
      screens.fire(hearers.pay_btn_webview_id, { dt: `refresh__${isPaid ? 'success' : 'fail'}__afterpay_btn` })
    }
    if (isPaid && !isIOS()) close_CLOSE_AFTER_PAY()
    return !isIOS() || (isPaid && !hearers)
  })
  if (!isIOS() && hearers?.fwdToOrderList === 'yes') close_CLOSE_AFTER_PAY()
  return paying
}

export { fn_show_float_zhifu_shengji__Div } from '@/legacy/openers'

export const fn_open__user_gouwuche = ({ ssid, shop_userid }: { ssid: string; shop_userid: string | number }) =>
  openTold('tab-0-gouwuche', 300, { dt: 'refresh', ssid, shop_userid: String(shop_userid) })

/** The command is one level deeper than elsewhere. */
export const fn_open__shangpin_detail_page = ({ dw, spId }: { dw: string; spId: string | number }) =>
  openTold('shop_sp_detail', 200, { dt_extras: { dt: 'refreshNowX', dw, spId: String(spId) } })
