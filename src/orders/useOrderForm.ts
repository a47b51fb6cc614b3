import { computed, reactive, shallowRef } from 'vue'
import type { Orderable } from '@/pages'
import { showAlert1 } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { FieldsOf } from '@/server/commands'
import { recordsOf } from '@/server/records'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { costOf, type OrderForm } from './order'

const TROUBLE = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下...' }

/** An item being ordered. */
export function useOrderForm<Item extends Orderable>() {
  const screen = useScreen()
  const item = shallowRef<Item>()
  const form = reactive<OrderForm>({ quantity: 1, memo: '' })
  /** The user's newest order before the first try to place this one. */
  let newest: number | undefined
  /** What the last try has sent. */
  let sent = ''

  /** Without a price there is nothing to order. */
  const isPriced = computed(() => item.value !== undefined && Number(costOf(item.value, form).total) > 0)

  function start(what: Item) {
    item.value = what
    newest = undefined
    Object.assign(form, { model: undefined, quantity: 1, memo: '', address: undefined })
  }

  /** The user's newest orders, of any status. */
  async function ownOrders() {
    const asked = { page: 0, orderType_sender_or_receiver: 'order_type_sender', orderType: '999' } as const
    const reply = await send('get_my_order', { ...asked, G_dingdan_key: '' }, TROUBLE)
    return reply && recordsOf(reply, 'sp')
  }

  /**
   * Closes the form when the order is placed. An order on its way is placed even if the user leaves. The answer to an
   * earlier try may have got lost: an order that has come since then isn't placed again.
   */
  const [place, isPlacing] = oneAtATime(async (order: FieldsOf<'tijiao_order'>, placed: () => unknown) => {
    const own = await ownOrders()
    if (!own) return
    const before = (newest ??= Math.max(0, ...own.map(({ s_order_id }) => Number(s_order_id))))
    const isThere = own.some(
      ({ s_order_id, sp_id }) => Number(s_order_id) > before && String(sp_id) === String(order.sp_id),
    )
    const text = JSON.stringify(order)
    if (!isThere) {
      sent = text
      if (!(await send('tijiao_order', order, TROUBLE))) return
    }
    if (sent === text) placed()
    else showAlert1('修改之前的订单已经提交成功。如需更改，请先取消那个订单，再重新提交。')
    screen.close()
  })

  return { item, form, isPriced, start, place, isPlacing }
}
