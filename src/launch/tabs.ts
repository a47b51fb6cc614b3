import { ClipboardList, Contact, Flame, Store, UserRound } from '@lucide/vue'
import type { Component } from 'vue'
import type { MessageTo, PageName } from '@/pages'
import { store } from '@/platform/store'
import type { badges } from '@/ui/badges'

/** An item at the foot of a launch screen. */
export interface BarItem {
  /** The id of its element. */
  item: string
  label: string
  icon: Component
  /** What puts a dot on it. */
  badge?: keyof typeof badges
  badgeId?: string
  /** What stands in the dot. */
  badgeText?: string
}

export interface TabOf<Page extends PageName> extends BarItem {
  /** The tab's page, and the id of its screen. */
  page: Page
  /** Without one, the header shows the order switch. */
  title?: string
  needsLogin?: boolean
  /** Whether the header offers to find merchants. */
  findsMerchants?: boolean
  /** What the tab's screen is created with. */
  created: () => MessageTo<Page>
  /** What it is told when its item is tapped again. */
  again?: () => MessageTo<Page>
}

type TabPage = 'tab-kanxinkuan' | 'tab-tongxunlu03' | typeof SHOP | typeof ORDERS | 'tab-wode'
export type Tab = { [Page in TabPage]: TabOf<Page> }[TabPage]

export const SHOP = 'tab-dianpu'
export const ORDERS = 'order_of_mine'

export const showOrders = () => ({ order_type: '0', userId: String(store.get('userId')) })

const init = () => ({ dt: 'refreshNowInit' }) as const

export const tabs: Tab[] = [
  {
    page: 'tab-kanxinkuan',
    item: 'defaultTab',
    label: '关注',
    icon: Flame,
    title: '禾栈助手',
    findsMerchants: true,
    created: init,
    again: () => ({ dt: 'lookAgain' }),
  },
  {
    page: 'tab-tongxunlu03',
    item: 'tabKanGuang',
    label: '通讯录',
    icon: Contact,
    badge: 'has_daishenhe_mark',
    badgeId: 'has_daishenhe_mark',
    title: '通讯录',
    findsMerchants: true,
    created: init,
    again: () => ({ dt: 'refreshNowJr' }),
  },
  {
    page: SHOP,
    item: 'tabDianpu',
    label: '店铺',
    icon: Store,
    title: '我的店铺',
    needsLogin: true,
    findsMerchants: true,
    created: init,
  },
  {
    page: ORDERS,
    item: 'tab_dingdan',
    label: '订单',
    icon: ClipboardList,
    needsLogin: true,
    badge: 'has_you_dd_mark1',
    badgeId: 'has_you_dd_mark1_dd',
    created: () => ({ dt: 'showReceive', ...showOrders() }),
    again: () => ({ dt: 'showReceive', ...showOrders() }),
  },
  {
    page: 'tab-wode',
    item: 'tabWode',
    label: '我的',
    icon: UserRound,
    title: '我的',
    needsLogin: true,
    created: init,
    again: () => ({ dt: 'refreshNow' }),
  },
]
