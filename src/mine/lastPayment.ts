import { store } from '@/platform/store'

/** In milliseconds. By then the server has heard of a payment, and an order that nobody has paid is no longer valid. */
const VALID = 2 * 60 * 60_000

interface Payment {
  /** As the payment service takes it. It takes none twice. */
  order: string
  since: number
  /** The service has said so. Without its answer the order may have been paid, too. */
  isPaid: boolean
}

const key = (userId = store.get('userId')) => `payment_${userId}`

/**
 * The user's last payment, until the server has heard of it: another order would be paid twice. It outlives a restart,
 * since phones end the client while the app that pays is in front.
 */
export function lastPayment(): Payment | undefined {
  const payment: Payment | null = JSON.parse(store.get(key()) ?? 'null')
  // A clock that was set back makes it one of the future.
  return payment && Math.abs(Date.now() - payment.since) < VALID ? payment : undefined
}

export const keepPayment = (payment: Payment, payer?: string | null) => store.set(key(payer), JSON.stringify(payment))

export const forgetPayment = () => store.remove(key())
