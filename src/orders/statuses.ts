/**
 * An order's statuses, as its life goes: the words of the order itself, and of the seller who sets them. Their colours are
 * the product's own.
 */
export const STATUSES = [
  { code: '0', text: '待付款', choice: '待付款', colour: '#ee2d2d' },
  { code: '1', text: '待发货', choice: '待发货', colour: '#56c84b' },
  { code: '3', text: '已发货', choice: '已发货', colour: '#2bb0db' },
  { code: '2', text: '已完成', choice: '已完成', colour: '#eb8f22' },
  { code: '8', text: '已退款/退货', choice: '退款/退货', colour: '#2bb0db' },
]

/** What the lists of orders are called. */
export const LISTS = [
  { value: '0', label: '待付款' },
  { value: '1', label: '待发货' },
  { value: '3', label: '待收货' },
  { value: '8', label: '退款/退货' },
  { value: '2', label: '已完成' },
]
