import { openUserQueue } from '@/account/openUserQueue'
import { openShop } from '@/people/openers'
import { actionSheet, alert, ask, toast } from '@/platform/dialogs'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { type Id, type OrderRecord, recordsOf, type ServerReply } from '@/server/records'
import { send, wordsOr } from '@/server/send'
import type { PagedList } from '@/ui/usePagedList'
import { useSlowTap } from '@/ui/useSlowTap'
import { consigneeDetails } from './consignee'
import { findOrder, isSameOrder, loadConsignees } from './loadOrders'
import OrderPanel from './OrderPanel.vue'
import { STATUSES } from './statuses'
import StatusPanel from './StatusPanel.vue'

export type OrderAct = 'openShop' | 'showMemo' | 'showConsignee' | 'showStatus' | 'changeStatus' | 'cancel'

const NOT_READ = '没更新成功啊, 再试一下吧2'
const NO_NETWORK = '网络好像连不上了,重新试一下...'

/** Orders whose cancellation got no answer: of those alone a refusal may mean that they have gone. */
const unanswered = new Set<string>()

/** By order: the status that its seller has set last is the one that stays. No order waits for another. */
const queues = new Map<string, ReturnType<typeof openUserQueue>>()

/** What can be done with an order of the list. Each action holds on to the order that it was called for. */
export function useOrderActions(list: PagedList<OrderRecord>) {
  const screen = useScreen()
  const newestAct = newestOnly()

  /** The order may have moved on meanwhile: its card learns of that. Gives what `findOrder` does. */
  async function lookAgain(order: OrderRecord, statuses?: string[]) {
    const shown = list.items.value.find((other) => isSameOrder(other, order))
    const now = await findOrder(order, statuses)
    // What has changed on the card meanwhile is newer than this answer.
    if (now) list.update((other) => (other === shown ? now : other))
    return now
  }

  const showMemo = ({ s_order_memo }: OrderRecord) =>
    ask(OrderPanel, { title: '订单人备注', details: [[{ text: s_order_memo || '无' }]] }, screen.signal)

  async function showConsignee(order: OrderRecord, signal: AbortSignal) {
    const consignees = await loadConsignees(order, { refused: NOT_READ, failed: NO_NETWORK, signal })
    // Whoever has gone on meanwhile isn't disturbed.
    if (!consignees || !screen.look.visible) return
    const details = consignees.length ? consignees.map(consigneeDetails) : [[{ text: '无' }]]
    await ask(OrderPanel, { title: '物流信息', details }, signal)
  }

  function showStatus(
    order: OrderRecord,
    signal: AbortSignal,
    change?: (status: string, memo: string) => Promise<boolean>,
  ) {
    async function loadLog(signal: AbortSignal) {
      const asked = { orderId: order.s_order_id, uid: order.s_order_tijiao_userId }
      const reply = await send('get_order_type_update_log', asked, { refused: NOT_READ, failed: NO_NETWORK, signal })
      if (!reply) return
      const log = recordsOf(reply, 'sp')
      // It may tell of a status that the card has yet to learn of.
      const told = STATUSES.filter(({ choice }) => log.some((change) => change.op_to_order_type_cn === choice))
      const others = told.map(({ code }) => code).filter((code) => code !== String(order.s_order_type))
      lookAgain(order, others)
      return log
    }
    return ask(StatusPanel, { memo: order.s_order_memo, loadLog, change }, signal)
  }

  const changeStatus = (order: OrderRecord, signal: AbortSignal) =>
    showStatus(order, signal, (status, memo) => setStatus(order, status, memo))

  async function setStatus(order: OrderRecord, status: string, memo: string): Promise<boolean> {
    function refused(reply: ServerReply) {
      wordsOr('网络不畅，再试一下？')(reply)
      lookAgain(order)
    }
    const id = String(order.s_order_id)
    const inOrder = queues.get(id) ?? openUserQueue()
    queues.set(id, inOrder)
    const change = {
      order_sp_userId: order.s_order_sp_fabu_userId,
      userId: order.s_order_tijiao_userId,
      order_id__order_id__: order.s_order_id,
      order_memo: memo,
      order_type: status,
    }
    const expected = { refused, failed: '网络连接故障, 重新试一下...' }
    const reply = await inOrder(() => send('add_order_status', change, expected))
    if (!reply) return false
    list.update((other) => (isSameOrder(other, order) ? { ...other, s_order_type: reply.s_order_type } : other))
    // It stays in view, and has left the list of its former status.
    list.noteLeft()
    alert(`订单状态已更新为：${STATUSES.find(({ code }) => code === status)!.choice}`)
    return true
  }

  async function cancel(order: OrderRecord) {
    const question = { title: '确定取消订单？', cancel: '否，不取消此订单', signal: screen.signal }
    if ((await actionSheet(['是，取消此订单'], question)) !== 0) return
    const id = String(order.s_order_id)
    function failed() {
      unanswered.add(id)
      toast('网络连接故障, 重新试一下2')
    }
    const reply = await send(
      'doDelOrder',
      { orderId: id },
      {
        isDone: async () => (await lookAgain(order)) === null && unanswered.has(id),
        refused: wordsOr('操作没有成功, 再试一下吧'),
        failed,
      },
    )
    if (!reply) return
    list.update((other) => (isSameOrder(other, order) ? undefined : other))
    toast('订单取消成功')
  }

  const acts: Record<OrderAct, (order: OrderRecord, signal: AbortSignal) => unknown> = {
    openShop: ({ gu_userId }) => openShop(gu_userId),
    showMemo,
    showConsignee,
    showStatus,
    changeStatus,
    cancel,
  }

  const { busy, run } = useSlowTap<{ act: OrderAct; id: Id }>()
  /** What an earlier tap has asked to see is no longer shown. */
  const act = (act: OrderAct, order: OrderRecord) =>
    run({ act, id: order.s_order_id }, () => acts[act](order, newestAct(screen.signal)))

  return { act, busy }
}
