import { computed, reactive, shallowRef } from 'vue'
import { tellFact } from '@/facts'
import type { Orderable } from '@/pages'
import { confirm } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { FieldsOf } from '@/server/commands'
import type { Id, OrderRecord, ServerReply } from '@/server/records'
import { send, wordsOr } from '@/server/send'
import { rememberTries, type Tries } from '@/server/tries'
import { oneAtATime } from '@/ui/oneAtATime'
import { isSameConsignee } from './consignee'
import { loadConsignees, loadOrders } from './loadOrders'
import { costOf, isAlike, modelsOf, nameOf, type OrderForm } from './order'

type Order = FieldsOf<'tijiao_order'>

const TROUBLE = { refused: wordsOr('网络不畅，再试一下？'), failed: '网络连接故障, 重新试一下...' }

/** The user may have left the form since. */
const tries: Tries<Order> = new Map()

/** What has become of the last order for an item, while somebody waits for that. */
function lookForLast(item: Id, signal: AbortSignal) {
  const expected = { ...TROUBLE, signal }

  /** Lists show no address, and resellers order the same item for several customers. */
  async function isSame(record: OrderRecord, order: Order) {
    if (!isAlike(record, order)) return false
    const consignees = await loadConsignees(record, expected)
    return consignees && isSameConsignee(consignees[0], order)
  }

  const load = (page: number) => loadOrders({ side: 'buyer' }, page, expected)
  return rememberTries({ load, numberOf: ({ s_order_id }) => s_order_id, isSame }, tries)(item)
}

/** An item being ordered. */
export function useOrderForm<Item extends Orderable>() {
  const screen = useScreen()
  const item = shallowRef<Item>()
  const form = reactive<OrderForm>({ quantity: 1, memo: '' })
  /** What this form has sent last. */
  let sent = ''

  /** Without a price there is nothing to order. */
  const isPriced = computed(() => item.value !== undefined && Number(costOf(item.value, form).total) > 0)

  function start(what: Item) {
    item.value = what
    sent = ''
    Object.assign(form, { model: undefined, quantity: 1, memo: '', address: undefined })
  }

  /** The shop's prices and models may be others by now: the server refuses an order by the old ones. */
  async function renew() {
    const old = item.value!
    const reply = await send('getSpSingleLine_0321', { spId: old.sp_id }, { refused: false, failed: false })
    if (!reply?.sp0) return
    const { sp_price, sp_gui_ges } = reply.sp0
    if (sp_price === old.sp_price && sp_gui_ges === old.sp_gui_ges_in) return
    item.value = { ...old, sp_price, sp_gui_ges_in: sp_gui_ges }
    tellFact('itemChanged', { id: old.sp_id, now: { sp_price, sp_gui_ges } })
    if (!modelsOf(sp_gui_ges).some(({ sp_xinghao }) => sp_xinghao === form.model)) form.model = undefined
  }

  async function submit(order: Order) {
    let isRefused = false
    function refused(reply: ServerReply) {
      isRefused = true
      TROUBLE.refused(reply)
    }
    const reply = await send('tijiao_order', order, { ...TROUBLE, refused })
    if (isRefused) await renew()
    return reply
  }

  /** The user has to know which orders there are: this one may differ from them. */
  function askForAnother(placed: Order[]) {
    const text = `刚才的订单（${placed.map(nameOf).join('、')}）已经提交成功了，还要再提交一单吗？`
    return confirm(text, ['不用了', '再提交一单'], { title: '提示', signal: screen.signal })
  }

  /**
   * Closes the form when the order is placed. One that is taken back, or whose form is left, before it has gone out is not
   * placed; nor is one that has arrived without its answer, unless the user wants two.
   */
  const [place, isPlacing] = oneAtATime(async (order: Order, placed: () => unknown, takenBack?: Promise<undefined>) => {
    const wait = new AbortController()
    void takenBack?.then(() => wait.abort())
    const look = lookForLast(order.sp_id, AbortSignal.any([screen.signal, wait.signal]))
    const last = await (takenBack ? Promise.race([look, takenBack]) : look)
    if (!last || screen.isClosed) return
    const text = JSON.stringify(order)
    const there = last.arrived.map((one) => one.sent)
    const isPlaced = text === sent && there.length === 1 && text === JSON.stringify(there[0])
    if (there.length && !isPlaced) {
      const answer = await askForAnother(there)
      if (answer < 0) return
      last.forget()
      if (answer === 0) return screen.close()
    }
    sent = text
    if (isPlaced) last.forget()
    else if (!(await last.attempt(order, () => submit(order)))) return
    placed()
    screen.close()
  })

  return { item, form, isPriced, start, place, isPlacing }
}
