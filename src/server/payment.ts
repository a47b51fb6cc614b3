import { postForm } from '@/platform/http'
import { SERVER } from './settings'

export interface PaymentChannel {
  id: string
  /** Whether the app that pays is on the phone. */
  serviceReady: boolean
}

/** The service that takes the payments. Without the setting it is the local server's, which asks nobody for money. */
const provider = () => import.meta.env.VITE_PAYMENT_URL || `${SERVER}/ruv/test_payment.php`

export async function getPaymentChannels(): Promise<PaymentChannel[]> {
  const reply = await postForm<{ channels: PaymentChannel[] }>(provider(), { dt: 'channels' }, { timeout: 10_000 })
  return reply.channels
}

/** Pays an order; the user may take their time. Gives "success", "cancel", "fail" or "invalid". */
export async function pay(channel: string, order: string): Promise<string> {
  const { stat } = await postForm<{ stat: string }>(provider(), { dt: 'pay', channel, order }, { timeout: 600_000 })
  return stat
}
