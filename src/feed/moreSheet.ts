import type { ItemKind, Scope, SpRecord } from '@/server/records'
import type { ItemTab } from './itemTabs'

export type MoreAct =
  'order' | 'message' | 'copyAndSave' | 'removeForward' | 'toTop' | 'export' | 'edit' | 'remove' | 'copyToMyShop'

interface Entry {
  title: string
  /** What it does; an entry without one only closes the sheet. A function is for what one screen alone offers. */
  act?: MoreAct | ((item: SpRecord) => unknown)
}

export const ORDER: Entry = { title: '提交订货单', act: 'order' }
export const MESSAGE: Entry = { title: '给商家留言', act: 'message' }
export const COPY: Entry = { title: '复制并下载图文', act: 'copyAndSave' }
const REMOVE: Entry = { title: '删除转发记录', act: 'removeForward' }
export const TO_TOP: Entry = { title: '刷新置顶', act: 'toTop' }
export const EDIT: Entry = { title: '编辑图文', act: 'edit' }
export const EXPORT: Entry = { title: '导出到微店', act: 'export' }
const IDLE: Entry[] = [{ title: '复制到我的 墨 维 微 店' }, { title: '复制并 下 载 图 文' }]

/** Where an item stands. */
export interface Place {
  /** The scope as it was last chosen from outside the list. */
  menu: Scope
  tab: ItemTab['value']
  /** The scope that is shown. */
  scope?: Scope
}

interface Case extends Place {
  kind: ItemKind
  isOwn: boolean
}

/** What the sheet offers in the cases that have all the values of `when`. The first row that fits holds. */
export interface MoreRow {
  when: Partial<Case>
  offers: Entry[]
  notice?: string
}

/** Others' items among the own ones: somebody else has signed in. */
export const strangersRow: MoreRow = { when: { menu: 'wode' }, offers: IDLE, notice: '会话已失效，请重新登录' }

/** The sheet of a list of own items. */
export const ownRows: MoreRow[] = [
  { when: { menu: 'wode', isOwn: true }, offers: [TO_TOP, COPY, EDIT] },
  strangersRow,
  { when: { tab: 'tuiwen' }, offers: IDLE },
  { when: { tab: 'dongtai' }, offers: [MESSAGE, COPY] },
  { when: { tab: 'suoyou', kind: '2' }, offers: [MESSAGE, COPY] },
  { when: {}, offers: [ORDER, MESSAGE, COPY] },
]

export const forwardRows: MoreRow[] = [
  { when: { menu: 'zhuanfa', tab: 'dongtai' }, offers: [MESSAGE, COPY, REMOVE] },
  { when: { menu: 'zhuanfa', tab: 'suoyou', kind: '2' }, offers: [MESSAGE, COPY, REMOVE] },
  { when: { menu: 'zhuanfa' }, offers: [ORDER, MESSAGE, COPY, REMOVE] },
]

/** The sheet where other users' items and forwards are listed, too. */
export const feedRows: MoreRow[] = [
  { when: { kind: '4' }, offers: [MESSAGE, COPY] },
  { when: { menu: 'wode', isOwn: true, tab: 'tuiwen' }, offers: IDLE },
  { when: { menu: 'zhuanfa', tab: 'tuiwen' }, offers: IDLE },
  ...forwardRows,
  ...ownRows,
]

export const rowFor = (rows: MoreRow[], found: Case) =>
  rows.find(({ when }) => Object.entries(when).every(([name, value]) => found[name as keyof Case] === value))!
