import { reactive, shallowRef } from 'vue'
import type { Orderable } from '@/pages'
import { useScreen } from '@/platform/screens'
import type { FieldsOf } from '@/server/commands'
import { send } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import type { OrderForm } from './order'

/** An item being ordered. */
export function useOrderForm<Item extends Orderable>() {
  const screen = useScreen()
  const item = shallowRef<Item>()
  const form = reactive<OrderForm>({ quantity: 1, memo: '' })

  function start(what: Item) {
    item.value = what
    Object.assign(form, { model: undefined, quantity: 1, memo: '', consignee: undefined })
  }

  /** Closes the form when the order is placed. An order on its way is placed even if the user leaves. */
  const [place, isPlacing] = oneAtATime(async (order: FieldsOf<'tijiao_order'>, placed: () => unknown) => {
    const trouble = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下...' }
    if (!(await send('tijiao_order', order, trouble))) return
    placed()
    screen.close()
  })

  return { item, form, start, place, isPlacing }
}
