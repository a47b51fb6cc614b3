import { computed, reactive, readonly, ref } from 'vue'
import { onFact } from '@/facts'
import type { ListMode } from '@/pages'
import { toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { FieldsOf } from '@/server/commands'
import { itemKey, itemsOf } from '@/server/items'
import type { Id, Scope, SpListReply, SpRecord } from '@/server/records'
import { type Expected, useAsk } from '@/server/send'
import { usePagedList } from '@/ui/usePagedList'
import { type ItemTab, itemTabs } from './itemTabs'
import { type CardOptions, useCardActions } from './useCardActions'
import { useItemFacts } from './useItemFacts'

/** What a list is asked for. */
interface ItemQuestion {
  /** What the screen was opened as; "" as none of them. */
  mode: ListMode | ''
  order: string
  scope: Scope
  kind: ItemTab['kind']
  /** Whose items, where they aren't the user's own; counts in the scope "wode". */
  owner: Id | null
  search: string
}

type Changes = Partial<ItemQuestion> & {
  tab?: ItemTab['value']
  /** The scope as last chosen from outside; the "more" sheet goes by it. */
  menu?: Scope
}

export interface ItemListOptions extends CardOptions {
  tabs?: ItemTab[]
  /** What an empty list of others' items, or of the own ones, says in place of `NOTHING`. */
  tips?: { guanzhu?: string; wode?: string }
  /** "memo" brings the owner's private notes, which then stand on products. */
  dwm?: 'memo'
  /** Asks for what stands above the list. */
  alongside?: () => unknown
  /** Asks for one page, where another script of the server's answers. */
  askItems?: (
    fields: FieldsOf<'getXinKuanFromAuser_ALL_GUANZHU'>,
    expected: Expected<SpListReply>,
  ) => Promise<SpListReply | undefined>
}

const NOTHING = '添加关注的商家或者发布我的第一个商品、动态！'

/** Lists that can't leave their scope. */
const FIXED: Partial<Record<ListMode | '', Scope>> = { showWodeShouCang: 'shoucang', showWodeZhuanFa: 'zhuanfa' }

/** A list of items in pages, with its tabs, its search and what can be done with its cards. */
export function useItemList(options: ItemListOptions) {
  const ask = useAsk()
  const {
    tabs = itemTabs,
    tips = {},
    dwm,
    alongside,
    askItems = (fields, expected) => ask('getXinKuanFromAuser_ALL_GUANZHU', fields, expected),
  } = options

  const question = reactive<ItemQuestion>({
    mode: '',
    order: tabs[0]!.order,
    scope: 'guanzhu',
    kind: tabs[0]!.kind,
    owner: null,
    search: '',
  })
  const menu = ref<Scope>('guanzhu')
  const tab = computed(() => tabs.find(({ kind }) => kind === question.kind)!.value)

  const list = usePagedList<SpRecord, ItemQuestion & { viewer: string | null }>({
    question() {
      const viewer = store.get('userId')
      return { ...question, owner: question.owner ?? viewer, viewer }
    },
    alongside,
    // The same item may be forwarded twice. In other lists the number of its forward changes while it stays the same.
    keyOf: (item) => itemKey(item) && `${item.sp_id}/${isOf('zhuanfa') ? item.zf_id : ''}`,
    async load({ mode, order, scope, kind, owner, search }, page, signal) {
      const reply = await askItems(
        {
          page,
          dw: order,
          dw1: scope,
          doc_type: kind,
          viewUserId: owner,
          currentShowFenLeiId: '0',
          searchStr: search,
          sdt: mode,
          ...(dwm && { dwm }),
        },
        { refused: `没更新成功啊, 再试一下吧${page ? 3 : 2}`, failed: '网络好像连不上了,重新试一下...', signal },
      )
      return reply && itemsOf(reply)
    },
  })

  /** Changes what the list is asked for; the next load brings it. */
  function turnTo({ menu: chosen, tab, ...changes }: Changes) {
    if (chosen) menu.value = chosen
    const { order, kind } = tabs.find(({ value }) => value === tab) ?? question
    Object.assign(question, { order, kind }, changes)
    question.scope = FIXED[question.mode] ?? question.scope
  }

  /** Turns to another list and loads it. A search ends, unless the changes bring one. */
  function show(changes: Changes, load = list.reload) {
    if (question.search && changes.search === undefined) toast('您刚才的搜索关键词已复原重置')
    turnTo({ search: '', ...changes })
    return load()
  }

  /** The same from its beginning: nothing of the list before stays, neither its cards nor its tab. */
  function open(changes: Changes, load = list.reloadAll) {
    list.clear()
    return show({ tab: tabs[0]!.value, owner: null, search: '', ...changes }, load)
  }

  async function choose(tab: ItemTab['value']) {
    const hasCome = await show({ tab })
    if (hasCome === false) holdOn()
    return hasCome
  }

  /** Where no answer came, the items before are still there: so are their tab and their search. */
  function holdOn() {
    if (!list.answered.value) return
    const { order, kind, search } = list.answered.value
    turnTo({ order, kind, search })
  }

  const emptyTip = () => {
    const { search, scope, kind, mode } = list.answered.value ?? question
    const isMerchant = mode === 'showSj'
    if (search) return '没有找到相关的商品或动态'
    if (scope === 'shoucang') return '您还没有收藏的货源'
    if (scope === 'zhuanfa') return '您还没有转发的内容'
    if (isMerchant && scope === 'guanzhu' && kind === '1') return '商家尚未发布商品'
    if (isMerchant && scope === 'wode' && kind === '2') return '商家尚未发布'
    return tips[scope] ?? NOTHING
  }

  const isOf = (scope: Scope): boolean => list.answered.value?.scope === scope

  useItemFacts(list, { dwm, holdsFavourites: () => isOf('shoucang') })
  onFact('forwarded', () => isOf('zhuanfa') && list.reloadWhenSeen())
  onFact('forwardGone', (forward) => {
    if (isOf('zhuanfa')) list.update((item) => (list.keyOf(item) === list.keyOf(forward) ? undefined : item))
  })

  const actions = useCardActions({
    order: () => question.order,
    place: () => ({ menu: menu.value, tab: tab.value, scope: question.scope }),
    ...options,
  })

  return {
    list,
    question: readonly(question),
    tabs,
    tab,
    dwm,
    actions,
    turnTo,
    show,
    open,
    /** A pull-down: the list and what stands above it. */
    refresh: () => show({}, list.reloadAll),
    choose,
    emptyTip,
  }
}

export type ItemList = ReturnType<typeof useItemList>
