import { computed, ref, watch } from 'vue'
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { onFact } from '@/facts'
import { openSharePanel } from '@/forwarding/openSharePanel'
import { tellPage } from '@/openPage'
import type { CommandsOf } from '@/pages'
import { useIsSeen, useWhenSeen } from '@/platform/front'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { useSend } from '@/server/send'
import { useItemCommands } from './useItemCommands'
import { type ItemListOptions, type Scope, useItemList } from './useItemList'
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
  const title = computed(
    () =>
      ({
        showSj: isOwnShop.value ? '我的店铺' : '商家主页',
        showWodeShouCang: '我的收藏',
        showWodeZhuanFa: '我的转发',
      })[question.mode],
  )

  const newestAsk = newestOnly()

  /** The server decides whether the tab shows the followed merchants' items or the own ones. Gives whether it has. */
  async function findScope() {
    const signal = newestAsk(screen.signal)
    isFindingScope.value = true
    const reply = await send(
      'getWode_guanZhu_0127',
      { page: 0, toWhere: 'toWhere' },
      { refused: false, failed: false, signal },
    )
    if (signal.aborted) return false
    isFindingScope.value = false
    if (!reply) return false
    const { toWhere = '' } = reply
    // Whoever has gone on to another tab stays there.
    if (screen.parent && screen.look.visible) tellPage('index1', 'refreshTitle_0328', { t: toWhere })
    store.set('isToWode', toWhere)
    if (toWhere !== 'wode' && toWhere !== 'guanzhu') return false
    items.turnTo({ menu: toWhere, scope: toWhere })
    return true
  }

  async function start() {
    items.list.clear()
    items.select()
    items.turnTo({ mode: 'refreshNowInit', owner: store.get('userId'), search: '' })
    if (await findScope()) items.reload()
  }

  async function refresh(load: () => Promise<unknown> = items.reload) {
    // Whoever followed nobody so far may do so now.
    const hasFollowed = question.scope === 'guanzhu' && items.list.items.value.length > 0
    if (question.mode === 'refreshNowInit' && !hasFollowed) await findScope()
    if (isShop.value && !detail.value) merchant.loadDetail()
    return load()
  }

  /** What it shows has changed elsewhere. */
  const renew = useWhenSeen(() => items.options.refresh?.(items.load))

  onFact('itemPublished', () => {
    if (question.scope === 'wode' && question.owner === store.get('userId')) renew()
  })
  // Whoever comes back to an empty feed may have been let in by a merchant meanwhile.
  watch(useIsSeen(), (isSeen) => {
    const isEmptyFeed = question.mode === 'refreshNowInit' && items.list.state.value === 'empty'
    if (!isSeen && isEmptyFeed && !question.search) renew()
  })

  function showMine(mode: string, { titleTabClick = 'guanzhu' }: Commands['showWodeShouCang']) {
    items.list.clear()
    items.turnTo({ mode, owner: store.get('userId'), menu: titleTabClick as Scope })
    items.reload()
  }

  function showScope({ dw, dw1 }: Commands['refreshNowX']) {
    items.turnTo({ scope: dw1 as Scope, order: dw })
    return items.reload()
  }

  function showPublished(command: Commands['refreshNowX_fromFaBu']) {
    items.turnTo({ menu: command.dw1 as Scope })
    return showScope(command)
  }

  function shareShop() {
    const { shareMyDpUrl: yqs_url, msg_title, msg_content, share_pic, share_what } = opening.value
    openSharePanel({ yqs_url, msg_title, msg_content, share_pic, share_what })
  }

  const commands = {
    ...useItemCommands(items),
    refreshNowInit: start,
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
