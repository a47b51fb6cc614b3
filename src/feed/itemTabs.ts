import { FileText, Images, LayoutGrid, ShoppingBag } from '@lucide/vue'
import type { Component } from 'vue'
import type { ItemKind } from '@/server/records'

/** The headers of a list of items: each shows one kind, or all. */
export interface ItemTab {
  value: 'suoyou' | 'shangpin' | 'dongtai' | 'tuiwen'
  label: string
  icon: Component
  order: 'zuixin' | 'tuijian'
  kind: '0' | ItemKind
}

export const itemTabs: ItemTab[] = [
  { value: 'suoyou', label: '全部', icon: LayoutGrid, order: 'zuixin', kind: '0' },
  { value: 'shangpin', label: '商品', icon: ShoppingBag, order: 'zuixin', kind: '1' },
  { value: 'dongtai', label: '动态', icon: Images, order: 'zuixin', kind: '2' },
  { value: 'tuiwen', label: '推文', icon: FileText, order: 'tuijian', kind: '4' },
]

/** In a shop the dynamic posts come as the server recommends them. */
export const shopTabs = itemTabs.map((tab): ItemTab => (tab.value === 'dongtai' ? { ...tab, order: 'tuijian' } : tab))
