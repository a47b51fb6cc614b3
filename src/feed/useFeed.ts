import { computed, ref, watch } from 'vue'
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { onFact } from '@/facts'
import { openSharePanel } from '@/forwarding/openSharePanel'
import { tellPage } from '@/openPage'
import type { CommandsOf, ListMode } from '@/pages'
import { useIsSeen } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { Scope } from '@/server/records'
import { useSend } from '@/server/send'
import { useItemCommands } from './useItemCommands'
import { type ItemListOptions, useItemList } from './useItemList'
import { type Merchant, useMerchant } from './useMerchant'

type Commands = CommandsOf<'tab-kanxinkuan'>

/** A list that is the feed, a merchant's shop, my favourites or my forwards, as its screen is told. */
export function useFeed(options: ItemListOptions) {
  const screen = useScreen()
  const send = useSend()
  const isFindingScope = ref(false)

  const items = useItemList({
    admits: () => merchant.admits(),
    refresh,
    isWaiting: () => isFindingScope.value || (items.list.state.value === 'new' && merchant.isChecking.value),
    ...options,
  })
  const { question } = items
  const merchant: Merchant = useMerchant(items)
  const { opening, detail } = merchant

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

  /** The server decides whether the tab shows the followed merchants' items or the own ones. Gives what it has said. */
  async function findScope(): Promise<Scope | undefined> {
    const signal = newestAsk(screen.signal)
    isFindingScope.value = true
    const reply = await send(
      'getWode_guanZhu_0127',
      { page: 0, toWhere: 'toWhere' },
      { refused: false, failed: false, signal },
    )
    if (signal.aborted) return
    isFindingScope.value = false
    if (!reply) return
    const { toWhere } = reply
    // Whoever has gone on to another tab stays there.
    if (screen.parent && screen.look.visible) tellPage('index1', 'refreshTitle_0328', { t: toWhere }, screen.parent.id)
    // Nobody's would be the next user's first guess.
    if (check_if_logined() === 'yes') store.set('isToWode', toWhere ?? '')
    return toWhere === 'wode' || toWhere === 'guanzhu' ? toWhere : undefined
  }

  /** Asks for the tab's items and, at the same time, whose they should be. */
  async function loadFeed(load: () => Promise<unknown>) {
    const asked = question.scope
    const isLoaded = load()
    const scope = await findScope()
    // Whoever has gone on to other items meanwhile stays with them; a search goes on.
    const isCurrent = question.mode === 'refreshNowInit' && question.scope === asked
    if (!scope || scope === asked || !isCurrent) return isLoaded
    items.turnTo({ menu: scope, scope })
    return items.load()
  }

  function start() {
    const last = store.get('isToWode') === 'wode' ? 'wode' : 'guanzhu'
    items.list.clear()
    items.select()
    items.turnTo({ mode: 'refreshNowInit', owner: store.get('userId'), search: '', menu: last, scope: last })
    loadFeed(items.load)
  }

  async function refresh(load: () => Promise<unknown>) {
    if (isShop.value && !detail.value) merchant.loadDetail()
    // Whoever followed nobody so far may do so now.
    const hasFollowed = question.scope === 'guanzhu' && items.list.items.value.length > 0
    return question.mode === 'refreshNowInit' && !hasFollowed ? loadFeed(load) : load()
  }

  onFact('itemPublished', () => {
    if (question.scope === 'wode' && question.owner === store.get('userId')) items.renew()
  })
  onFact('followsChanged', ({ merchant, follow }) => {
    if (question.scope !== 'guanzhu' && question.mode !== 'refreshNowInit') return
    if (follow === 'no') items.list.update((item) => (String(item.userId) === String(merchant) ? undefined : item))
    items.renew()
  })

  /** Whoever comes back to a feed without items may have been let in by a merchant meanwhile, or has a network again. */
  function lookAgain() {
    const isEmpty = !items.list.items.value.length && items.list.state.value !== 'reloading'
    if (question.mode === 'refreshNowInit' && isEmpty && !question.search) items.renew()
  }
  // What the tap that leads here has to tell comes first: after a sign-in it loads everything anew.
  watch(useIsSeen(), (isSeen) => isSeen && screen.after(0, lookAgain))

  function showMine(mode: ListMode, { titleTabClick = 'guanzhu' }: Commands['showWodeShouCang']) {
    items.list.clear()
    items.turnTo({ mode, owner: store.get('userId'), menu: titleTabClick })
    items.reload()
  }

  function showScope({ dw, dw1 }: Commands['refreshNowX']) {
    items.turnTo({ scope: dw1, order: dw })
    return items.reload()
  }

  function showPublished(command: Commands['refreshNowX_fromFaBu']) {
    items.turnTo({ menu: command.dw1 })
    return showScope(command)
  }

  function shareShop() {
    const { shareMyDpUrl: yqs_url, msg_title, msg_content, share_pic, share_what } = opening.value
    openSharePanel({ yqs_url, msg_title, msg_content, share_pic, share_what })
  }

  const commands = {
    ...useItemCommands(items),
    refreshNowInit: start,
    lookAgain,
    showSj: (shop: Commands['showSj']) => merchant.enter(shop, { loads: false }),
    showSj__single: (shop: Commands['showSj__single']) => merchant.enter(shop),
    showWodeShouCang: (command: Commands['showWodeShouCang']) => showMine('showWodeShouCang', command),
    showWodeZhuanFa: (command: Commands['showWodeZhuanFa']) => showMine('showWodeZhuanFa', command),
    refreshNowX: showScope,
    refreshNowX_fromFaBu: showPublished,
    refresh__after__login__x() {
      items.turnTo({ owner: store.get('userId') })
      items.select()
    },
    dontRefresh: () => {},
  }

  if (check_if_logined() === 'no') gotoLogin({ animation: 'pop-in' })

  return { items, merchant, isShop, isOwnShop, title, shareShop, commands }
}
