import { reactive } from 'vue'

/** The dots on the launch screen's tabs and beside the entries inside them that they lead to. */
export const badges = reactive({
  /** New orders: the orders tab, and "我收到的订单" in the mine tab. */
  has_you_dd_mark1: false,
  /** Followers wait for approval: the contacts tab, and "新的分销审核" in it. */
  has_daishenhe_mark: false,
  /** Unread messages. */
  div_tip_hasNewMsg: false,
})
