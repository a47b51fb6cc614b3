import { showAlert1, waiting } from '@/platform/dialogs'
import { getPaymentChannels, pay, type PaymentChannel } from '@/server/payment'

/**
 * Gives the channel that can pay, `false` after the user has been told why it can't, and nothing where there is none of
 * that name. Only "wxpay" is known.
 */
export async function findPaymentChannel(pt: string): Promise<PaymentChannel | false | undefined> {
  if (pt !== 'wxpay') return
  try {
    const channel = (await getPaymentChannels()).find(({ id }) => id === pt)
    if (!channel || channel.serviceReady) return channel
    showAlert1('未安装微信APP，请先安装微信APP。')
  } catch {
    showAlert1('获取支付通道失败')
  }
  return false
}

let isPaying = false

/**
 * Pays the server's order and gives what has become of that, as `pay` does. Gives nothing while nobody knows: the answer
 * was lost, or an earlier payment is on its way.
 */
export async function payOrder(channel: PaymentChannel, order: string): Promise<string | undefined> {
  if (isPaying) return
  isPaying = true
  const wait = waiting('请求中')
  // The payment has a screen of its own by then.
  const uncover = setTimeout(wait.close, 1000)
  try {
    return (await pay(channel.id, order)) || undefined
  } catch {
    return
  } finally {
    clearTimeout(uncover)
    wait.close()
    isPaying = false
  }
}
