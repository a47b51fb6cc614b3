/** What the client's rooms give as promises, for scripts that hand in callbacks. */
import { previewArticle } from '@/articles/preview'
import { findPaymentChannel, payOrder } from '@/mine/paying'
import { screensInFront } from '@/platform/front'
import type { PaymentChannel } from '@/server/payment'
import type { CanAddReply, Id } from '@/server/records'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'

/** Asks whether the user may publish one more item. `cb` gets every answer: whether it says yes is the caller's to see. */
export async function checkIfCanAddNew({ cb }: { cb: (result: { dataX: CanAddReply }) => void }) {
  const dataX = await send('checkIfCanAdd', {})
  if (dataX) cb({ dataX })
}

interface Answers<Yes, No> {
  cbYes: (result: Yes) => void
  cbNo: (result: No) => void
}

/** Finds the channel `pt`. No callback hears of one that doesn't exist. */
export async function checkAppPay({ pt, cbYes, cbNo }: { pt: string } & Answers<{ pt_ch: PaymentChannel }, object>) {
  const pt_ch = await findPaymentChannel(pt)
  if (pt_ch) cbYes({ pt_ch })
  else if (pt_ch === false) cbNo({})
}

interface Payment extends Answers<{ stat: string }, { stat?: string }> {
  /** Set while the caller's last payment is on its way. */
  pt_w?: unknown
  pt_ch: PaymentChannel
  /** The order, as the server wrote it for the payment app. */
  pt_order: string
}

/** Pays an order. `stat` is the payment app's answer; there is none where it got lost. */
export const [doPayStart] = oneAtATime(async ({ pt_w, pt_ch, pt_order, cbYes, cbNo }: Payment) => {
  if (pt_w) return
  const stat = await payOrder(pt_ch, pt_order)
  // Whoever tries again in a callback begins anew.
  setTimeout(stat === 'success' ? cbYes : cbNo, 0, { stat })
})

export const preview_tuiwen = (sp_id: Id) => previewArticle(sp_id, screensInFront().at(-1)!)
