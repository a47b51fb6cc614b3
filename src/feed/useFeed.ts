import { computed } from 'vue'
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { onFact } from '@/facts'
import { openSharePanel } from '@/forwarding/openSharePanel'
import { tellPage } from '@/openPage'
import type { CommandsOf, ListMode } from '@/pages'
import { onSeen } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { QUIETLY, useAsk } from '@/server/send'
import { useItemCommands } from './useItemCommands'
import { type ItemListOptions, useItemList } from './useItemList'
import { useMerchant } from './useMerchant'

type Commands = CommandsOf<'tab-kanxinkuan'>

/** A list that is the feed, a merchant's shop, my favourites or my forwards, as its screen is told. */
export function useFeed(options: ItemListOptions) {
  const screen = useScreen()
  const ask = useAsk()

  const items = useItemList({
    alongside,
    // A merchant's items are for those whom they have let in.
    async askItems(fields, expected) {
      if (await merchant.admits()) return ask('getXinKuanFromAuser_ALL_GUANZHU', fields, expected)
    },
    ...options,
  })
  const { question } = items
  const merchant = useMerchant()
  const { opening, userId, detail } = merchant

  const isShop = computed(() => question.mode === 'showSj')
  const isOwnShop = computed(() => isShop.value && opening.value.ismine === 'yes')
  /** The tab has none. */
  const title = computed(() => {
    const titles: { [Mode in typeof question.mode]?: string } = {
      showSj: isOwnShop.value ? '我的店铺' : '商家主页',
      showWodeShouCang: '我的收藏',
      showWodeZhuanFa: '我的转发',
    }
    return titles[question.mode]
  })

  const newestAsk = newestOnly()

  /** The server decides whether the tab shows the followed merchants' items or the own ones. */
  async function findScope() {
    const asked = question.scope
    const signal = newestAsk(screen.signal)
    const reply = await ask('getWode_guanZhu_toWhere', { page: 0, toWhere: 'toWhere' }, { ...QUIETLY, signal })
    if (!reply || signal.aborted) return
    const { toWhere } = reply
    // Whoever has gone on to another tab stays there.
    if (screen.parent && screen.look.visible) tellPage('index1', 'refreshTitle_0328', { t: toWhere }, screen.parent.id)
    // The next start begins with it. A guest's answer is left out: whoever signs in then has their own.
    if (check_if_logined() === 'yes') store.set('isToWode', toWhere ?? '')
    if ((toWhere !== 'wode' && toWhere !== 'guanzhu') || toWhere === asked) return
    // Whoever has gone on to other items meanwhile stays with them. Not awaited, since an empty list waits for this answer.
    const isCurrent = question.mode === 'refreshNowInit' && question.scope === asked
    if (isCurrent) void items.show({ menu: toWhere, scope: toWhere, search: question.search })
  }

  function alongside() {
    if (isShop.value && !detail.value) merchant.loadDetail()
    // Whoever followed nobody so far may do so now.
    const hasFollowed = question.scope === 'guanzhu' && items.list.items.value.length > 0
    if (question.mode === 'refreshNowInit' && !hasFollowed) return findScope()
  }

  function start() {
    const last = store.get('isToWode') === 'wode' ? 'wode' : 'guanzhu'
    items.open({ mode: 'refreshNowInit', menu: last, scope: last })
  }

  onFact('itemPublished', () => {
    const isOwn = question.owner === null || String(question.owner) === store.get('userId')
    if (question.scope === 'wode' && isOwn) items.list.reloadWhenSeen()
  })
  onFact('followsChanged', ({ merchant, follow }) => {
    if (question.scope !== 'guanzhu' && question.mode !== 'refreshNowInit') return
    if (follow === 'no') items.list.update((item) => (String(item.userId) === String(merchant) ? undefined : item))
    items.list.reloadWhenSeen()
  })

  /** Whoever comes back to a feed without items may have been let in by a merchant meanwhile, or has a network again. */
  function lookAgain() {
    const isEmpty = !items.list.items.value.length && items.list.state.value !== 'reloading'
    if (question.mode === 'refreshNowInit' && isEmpty && !question.search) items.list.reloadWhenSeen()
  }
  onSeen(lookAgain)

  function enterShop(shop: Commands['showSj'], load?: () => Promise<boolean>) {
    merchant.enter(shop)
    return items.open({ mode: 'showSj', owner: userId.value, menu: 'guanzhu', scope: 'wode' }, load)
  }

  const showMine = (mode: ListMode, { titleTabClick = 'guanzhu' }: Commands['showWodeShouCang']) =>
    items.open({ mode, menu: titleTabClick })

  function shareShop() {
    const { shareMyDpUrl: yqs_url, msg_title, msg_content, share_pic, share_what } = opening.value
    openSharePanel({ yqs_url, msg_title, msg_content, share_pic, share_what })
  }

  const commands = {
    ...useItemCommands(items),
    refreshNowInit: start,
    lookAgain,
    /** The items wait for a pull-down. */
    showSj: (shop: Commands['showSj']) =>
      enterShop(shop, () => {
        merchant.loadDetail()
        return merchant.admits()
      }),
    showSj__single: (shop: Commands['showSj__single']) => enterShop(shop),
    showWodeShouCang: (command: Commands['showWodeShouCang']) => showMine('showWodeShouCang', command),
    showWodeZhuanFa: (command: Commands['showWodeZhuanFa']) => showMine('showWodeZhuanFa', command),
    refreshNowX: ({ dw, dw1 }: Commands['refreshNowX']) => items.show({ order: dw, scope: dw1 }),
    refreshNowX_fromFaBu: ({ dw, dw1 }: Commands['refreshNowX_fromFaBu']) =>
      items.show({ order: dw, scope: dw1, menu: dw1 }),
    refresh__after__login__x: () => items.turnTo({ tab: 'suoyou' }),
    dontRefresh: () => {},
  }

  if (check_if_logined() === 'no') gotoLogin({ animation: 'pop-in' })

  return { items, merchant, isShop, isOwnShop, title, shareShop, commands }
}
