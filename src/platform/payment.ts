import { postForm } from './http'

export interface PaymentChannel {
  id: string
  /** Whether the app that pays is on the phone. */
  serviceReady: boolean
}

/** Who takes the payments: the address of a service that knows `channels` and `pay`. */
const provider = () => import.meta.env.VITE_PAYMENT_URL || `${location.origin}/pay`

export async function getPaymentChannels(): Promise<PaymentChannel[]> {
  const { channels } = await postForm<{ channels: PaymentChannel[] }>(`${provider()}/channels`, {}, { timeout: 10_000 })
  return channels
}

/** Pays an order; the user may take their time. Fails with the provider's answer when it wasn't paid. */
export async function pay(channel: PaymentChannel, order: string): Promise<object> {
  const answer = await postForm<{ paid?: boolean }>(`${provider()}/order`, { channel: channel.id, order }, { timeout: 600_000 })
  if (!answer.paid) throw answer
  return answer
}
