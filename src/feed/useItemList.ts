import { type Component, reactive, ref } from 'vue'
import { FileText, Images, LayoutGrid, ShoppingBag } from 'lucide-vue-next'
import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { identity } from '@/frame/identity'
import { type ListReply, recordsOf } from '@/frame/listReply'
import { usePagedList } from '@/frame/usePagedList'
import { toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/http'
import { store } from '@/platform/store'
import type { Id, ItemKind, SpRecord } from './records'

/** "guanzhu": of the merchants that I follow. "wode": of one user. "shoucang": my favourites. "zhuanfa": my forwards. */
export type Scope = 'guanzhu' | 'wode' | 'shoucang' | 'zhuanfa'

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

export interface ItemListOptions {
  tabs?: ItemTab[]
  /** What an empty list says, where the scope alone decides. */
  tips: { guanzhu: string; wode: string }
  /** What requests carry beside the usual. */
  fields?: Fields
  /** Says whether the viewer may see the list. Before that nothing of it is loaded. */
  admits?: () => Promise<boolean>
}

/** Lists that can't leave their scope. */
const FIXED: Record<string, Scope> = { showWodeShouCang: 'shoucang', showWodeZhuanFa: 'zhuanfa' }

/** A list of items in pages, with its tabs and its search. */
export function useItemList({ tabs = itemTabs, tips, fields, admits = async () => true }: ItemListOptions) {
  const { ask } = useServer()

  const question = reactive({
    /** What the screen was opened as. */
    mode: '',
    order: tabs[0]!.order,
    scope: 'guanzhu' as Scope,
    kind: tabs[0]!.kind,
    /** Whose items; counts in the scope "wode". */
    owner: store.get('userId'),
    category: '0',
    search: '',
  })
  /** The scope as last chosen from outside; the "more" sheet goes by it. */
  const menu = ref<Scope>('guanzhu')
  /** The tab that was chosen last, and the one that looks so. */
  const tab = ref(tabs[0]!.value)
  const markedTab = ref(tabs[0]!.value)

  const list = usePagedList<SpRecord, typeof question & { viewer: string | null }>({
    question: () => ({ ...question, viewer: store.get('userId') }),
    keyOf: ({ sp_id, zf_id }) => (Number(sp_id) > 0 ? `${sp_id}/${zf_id ?? ''}` : undefined),
    async load({ mode, order, scope, kind, owner, category, search, viewer }, page, signal) {
      const reply = await ask<ListReply>(
        a_js.get_GatGeturl___20161129(),
        {
          dt: 'getXinKuanFromAuser_ALL_GUANZHU',
          page,
          dw: order,
          dw1: scope,
          doc_type: kind,
          userId: viewer,
          viewUserId: owner,
          currentShowFenLeiId: category,
          searchStr: search,
          sdt: mode,
          ...fields,
        },
        {
          ok: '017',
          refused: () => toast(`没更新成功啊, 再试一下吧${page ? 3 : 2}`),
          failed: '网络好像连不上了,重新试一下...',
          signal,
        },
      )
      return reply && recordsOf<SpRecord>(reply, 'sp')
    },
  })

  const load = async () => (await admits()) && list.reload()

  /** Loads the list anew. A search holds for the list that it has brought, not for the next. */
  function reload() {
    question.scope = FIXED[question.mode] ?? question.scope
    if (question.search) toast('您刚才的搜索关键词已复原重置')
    question.search = ''
    return load()
  }

  function search(text: string) {
    Object.assign(question, { search: text, category: '0' })
    return load()
  }

  function select(value: ItemTab['value']) {
    const { order, kind } = tabs.find((one) => one.value === value)!
    tab.value = markedTab.value = value
    Object.assign(question, { order, kind })
  }

  function choose(value: ItemTab['value']) {
    select(value)
    return reload()
  }

  const emptyTip = () => {
    const { search, scope, kind, mode } = question
    const isMerchant = mode === 'showSj'
    if (search) return '没有找到相关的商品或动态'
    if (scope === 'shoucang') return '您还没有收藏的货源'
    if (scope === 'zhuanfa') return '您还没有转发的内容'
    if (isMerchant && scope === 'guanzhu' && kind === '1') return '商家尚未发布商品'
    if (isMerchant && scope === 'wode' && kind === '2') return '商家尚未发布'
    return tips[scope]
  }

  /** Every card of that item: the list of forwards may have several. */
  const change = (id: Id, alter: (item: SpRecord) => SpRecord | undefined) =>
    list.update((item) => (String(item.sp_id) === String(id) ? alter(item) : item))

  /** Draws an item anew after it was edited. */
  async function refreshItem(id: Id) {
    const reply = await ask<{ sp0: SpRecord }>(
      a_js.get_GatGeturl(),
      { dt: 'getSpSingleLine_0321', spId: id, ...identity(), ...fields },
      { ok: '017', refused: false, failed: false },
    )
    if (reply) change(id, ({ zf_id }) => ({ ...reply.sp0, zf_id }))
  }

  return { list, question, menu, tabs, tab, markedTab, reload, search, select, choose, emptyTip, change, refreshItem }
}

export type ItemList = ReturnType<typeof useItemList>
