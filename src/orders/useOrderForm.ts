import { computed, reactive, shallowRef } from 'vue'
import { modelsOf } from '@/attributes/combinations'
import { tellFact } from '@/facts'
import type { Orderable } from '@/pages'
import { confirm, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { FieldsOf } from '@/server/commands'
import { findItem } from '@/server/items'
import type { Id, OrderRecord, ServerReply } from '@/server/records'
import { send, wordsOr } from '@/server/send'
import { rememberTries } from '@/server/tries'
import { oneAtATime } from '@/ui/oneAtATime'
import { isSameConsignee } from './consignee'
import { ALL_LISTS, loadConsignees, loadOrders } from './loadOrders'
import { costOf, isAlike, nameOf, type OrderForm } from './order'

type Order = FieldsOf<'tijiao_order'>

const REFUSED = '网络不畅，再试一下？'
const FAILED = '网络连接故障, 重新试一下...'

/** What has become of the last orders for an item, while somebody waits for that. */
function lookForLast(item: Id, signal: AbortSignal) {
  let isTold = false
  /** Several lists may fail at once. */
  function tellOnce(text: string) {
    if (!isTold) toast(text)
    isTold = true
  }
  const expected = {
    refused: ({ msg }: ServerReply) => tellOnce(msg || REFUSED),
    failed: () => tellOnce(FAILED),
    signal,
  }

  /** Lists show no address, and resellers order the same item for several customers. */
  async function isSame(record: OrderRecord, order: Order) {
    if (!isAlike(record, order)) return false
    const consignees = await loadConsignees(record, expected)
    return consignees && isSameConsignee(consignees[0], order)
  }

  const load = (page: number) => loadOrders('buyer', ALL_LISTS, page, expected)
  const last = rememberTries({ name: 'order', load, numberOf: ({ s_order_id }) => s_order_id, isSame })(item)
  const end = new Promise<undefined>((resolve) => signal.addEventListener('abort', () => resolve(undefined)))
  return Promise.race([last, end])
}

const isEqual = (one: Order | undefined, other: Order) => JSON.stringify(one) === JSON.stringify(other)

/** An item being ordered. `tellPlaced`: what the user reads once the server has the order. */
export function useOrderForm<Item extends Orderable>(tellPlaced: () => unknown) {
  const screen = useScreen()
  const item = shallowRef<Item>()
  const form = reactive<OrderForm>({ quantity: 1, memo: '' })
  /** What this form has sent last. */
  let lastSent: Order | undefined

  /** Without a price there is nothing to order. */
  const isPriced = computed(() => item.value !== undefined && Number(costOf(item.value, form).total) > 0)

  function start(what: Item) {
    item.value = what
    lastSent = undefined
    Object.assign(form, { model: undefined, quantity: 1, memo: '', address: undefined })
  }

  /** The shop's prices and models may be others by now: the server refuses an order by the old ones. */
  async function renew() {
    const old = item.value!
    const now = await findItem(old.sp_id)
    if (!now) return
    const { sp_price, sp_gui_ges } = now
    if (sp_price === old.sp_price && sp_gui_ges === old.sp_gui_ges_in) return
    item.value = { ...old, sp_price, sp_gui_ges_in: sp_gui_ges }
    tellFact('itemChanged', { id: old.sp_id, now: { sp_price, sp_gui_ges } })
    if (!modelsOf(sp_gui_ges).some(({ sp_xinghao }) => sp_xinghao === form.model)) form.model = undefined
  }

  async function submit(order: Order) {
    let isRefused = false
    function refused(reply: ServerReply) {
      isRefused = true
      wordsOr(REFUSED)(reply)
    }
    const reply = await send('tijiao_order', order, { refused, failed: FAILED })
    if (isRefused) await renew()
    return reply
  }

  /** Places the order and closes the form. One that is taken back before it has gone out ends its `signal`. */
  const [place, isPlacing] = oneAtATime(async (order: Order, signal: AbortSignal = screen.signal) => {
    const last = await lookForLast(order.sp_id, signal)
    if (!last || signal.aborted) return
    const arrived = last.arrived.map(({ sent }) => sent)
    /** The answer has got lost, and the user has tapped again. */
    const isSecondTry = arrived.length === 1 && isEqual(arrived[0], order) && isEqual(lastSent, order)
    if (arrived.length && !isSecondTry) {
      // This one may differ from those that are there.
      const text = `刚才的订单（${arrived.map(nameOf).join('、')}）已经提交成功了，还要再提交一单吗？`
      const answer = await confirm(text, ['不用了', '再提交一单'], { title: '提示', signal: screen.signal })
      // They think it over.
      if (answer < 0) return
      last.forget()
      if (answer === 0) return screen.close()
    }
    lastSent = order
    if (isSecondTry) last.forget()
    else if (!(await last.attempt(order, () => submit(order)))) return
    tellPlaced()
    screen.close()
  })

  return { item, form, isPriced, start, place, isPlacing }
}
