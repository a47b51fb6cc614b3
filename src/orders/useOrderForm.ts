import { computed, reactive, shallowRef } from 'vue'
import type { Orderable } from '@/pages'
import { confirm } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { FieldsOf } from '@/server/commands'
import { type OrderRecord, recordsOf } from '@/server/records'
import { send, wordsOr } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { costOf, type OrderForm } from './order'

const TROUBLE = { refused: wordsOr('网络不畅，再试一下？'), failed: '网络连接故障, 重新试一下...' }

/** The user's last order without an answer. It has been placed if there is one for that item with a higher number. */
let unanswered: { userId: string | null; item: string; number: number } | undefined

const numberOf = ({ s_order_id }: OrderRecord) => Number(s_order_id)

/** Whether the unanswered order is for that item, and stands among the user's own. */
function hasArrived(own: OrderRecord[], item: string) {
  if (unanswered?.item !== item || unanswered.userId !== store.get('userId')) return false
  const { number } = unanswered
  return own.some((order) => String(order.sp_id) === item && numberOf(order) > number)
}

/** An item being ordered. */
export function useOrderForm<Item extends Orderable>() {
  const screen = useScreen()
  const item = shallowRef<Item>()
  const form = reactive<OrderForm>({ quantity: 1, memo: '' })
  /** What the last try has sent. */
  let sent = ''

  /** Without a price there is nothing to order. */
  const isPriced = computed(() => item.value !== undefined && Number(costOf(item.value, form).total) > 0)

  function start(what: Item) {
    item.value = what
    sent = ''
    Object.assign(form, { model: undefined, quantity: 1, memo: '', address: undefined })
  }

  /** The user's newest orders, of any status. */
  async function ownOrders() {
    const asked = { page: 0, orderType_sender_or_receiver: 'order_type_sender', orderType: '999' } as const
    const reply = await send('get_my_order', { ...asked, G_dingdan_key: '' }, TROUBLE)
    return reply && recordsOf(reply, 'sp')
  }

  const wantsAnother = async () =>
    (await confirm('刚才的订单已经提交成功了，还要再提交一单吗？', ['不用了', '再提交一单'], {
      title: '提示',
      signal: screen.signal,
    })) === 1

  /**
   * Closes the form when the order is placed. An order on its way is placed even if the user leaves. The answer to an
   * earlier try may have got lost: an order that has come since then isn't placed again unless the user wants two.
   */
  const [place, isPlacing] = oneAtATime(async (order: FieldsOf<'tijiao_order'>, placed: () => unknown) => {
    const own = await ownOrders()
    if (!own) return
    const text = JSON.stringify(order)
    const isThere = hasArrived(own, String(order.sp_id))
    if (isThere && text === sent) return finish(placed)
    if (isThere && !(await wantsAnother())) return screen.close()
    sent = text
    const number = Math.max(0, ...own.map(numberOf))
    unanswered = { userId: store.get('userId'), item: String(order.sp_id), number }
    if (await send('tijiao_order', order, TROUBLE)) finish(placed)
  })

  function finish(placed: () => unknown) {
    unanswered = undefined
    placed()
    screen.close()
  }

  return { item, form, isPriced, start, place, isPlacing }
}
