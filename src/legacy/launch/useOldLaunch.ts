import { ref, shallowRef } from 'vue'
import { Plus } from '@lucide/vue'
import { toLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { onFact } from '@/facts'
import type { BarItem, TabOf } from '@/launch/tabs'
import { useMessagePoll } from '@/launch/useMessagePoll'
import { useTabScreens } from '@/launch/useTabScreens'
import type { OldLaunchCommands } from '@/pages'
import { isIOS } from '@/platform/device'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { VERSION_CODE } from '@/server/version'
import { badges } from '@/ui/badges'
import { useOverlay } from '@/ui/useOverlay'

type TabPage = 'tab-kanxinkuan' | 'tab-tongxunlu' | 'tab-xiaoxi_' | 'tab-wode'
/** A tab without a page never got one: it shows nothing. */
export type OldTab = { [Page in TabPage]: BarItem & Partial<TabOf<Page>> }[TabPage] & {
  /** While the tab shows, a tap on its item tells it nothing. */
  restsInView?: boolean
}

/** The item in the middle of the bar. */
export const publishing: OldTab = { item: 'tabFabu', label: '发布', icon: Plus }

export const ownFeed = () => ({ dt: 'refreshNow2ANDclearOld', userId: String(store.get('userId')) }) as const

const POLL = 15_000

interface Options {
  /** What happens at every tap on the bar, beside what the item does. */
  tapped?: () => void
  /** What a refused poll for messages says. */
  refused?: string
}

/** What the older launch screens have in common. They begin with their first tab, the feed. */
export function useOldLaunch(tabs: OldTab[], { tapped, refused }: Options = {}) {
  const screen = useScreen()
  const ask = useAsk()
  const overlay = useOverlay()
  const messages = useMessagePoll({ refused })
  const { shown, find, create, show, closeAll } = useTabScreens()
  const [feed, second] = tabs as [OldTab, OldTab]
  const marked = shallowRef(feed)
  const canSearch = ref(true)

  function tap(tab: OldTab) {
    if (tab.needsLogin && check_if_logined() === 'no') return void toLogin()
    tapped?.()
    marked.value = tab
    if (tab === publishing) publish()
    else open(tab)
  }

  /** Whoever isn't signed in sees what there is to publish, and signs in first. */
  function publish() {
    overlay.open('cebianPaiNav', '', {})
    if (check_if_logined() === 'no') toLogin()
  }

  function open({ item, page, created, again, restsInView }: OldTab) {
    const name = page ?? item
    const existing = find(name)
    if (!existing && created) create(name, created())
    if (existing && again && !(restsInView && name === shown.value)) existing.fire(again())
    if (name === feed.page) canSearch.value = true
    // An iPhone's tabs never fade in, nor does the one that a launch screen begins with.
    show(name, existing || !shown.value || isIOS() ? 'none' : 'fade-in')
  }

  function search(placeholder?: string) {
    if (check_if_logined() === 'no') return void toLogin()
    overlay.open('popmenu_search', '', { placeholder })
  }

  async function checkUpdate() {
    if (isIOS()) return
    const reply = await ask('checkVer', { cCode: VERSION_CODE }, { failed: false })
    if (reply?.urlx) overlay.open('download_apk', '', { download_url: reply.urlx, update_tips: reply.update_tips })
  }

  const commands: { [Dt in keyof OldLaunchCommands]: (fields: OldLaunchCommands[Dt]) => void } = {
    '': () => {},
    openSharemenu: (item) => overlay.open('cebianShareNav', 'showButton', item),
    openDialog_sendMsg: (message) => overlay.open('dialog_send_msg', '', message),
    openTiaojiao_Order: (item) => overlay.open('popmenu_order', 'showButton', item),
    showSide: () => overlay.open('cebianNav', 'refreshNow', {}),
    showLeftMenu0122: () => overlay.open('cebianLeftMenu', '', {}),
    popMenuSearch_dingdan: () => search('订单号、关键字、收货人信息'),
    hidePaiX: overlay.close,
    hide_div_tip_hasNewMsg: () => (badges.div_tip_hasNewMsg = false),
    autoReloadStart: () => messages.start(POLL),
    autoReloadStop: ({ newMsgFromI }) => messages.pause(newMsgFromI),
    refreshKanxinkuan1234() {
      pollNow()
      tap(feed)
    },
    refreshWenan1234: () => tap(second),
    refreshKanxinkuan() {
      marked.value = feed
      canSearch.value = true
    },
    showGear: () => (canSearch.value = false),
    hideGear: () => (canSearch.value = true),
  }

  function pollNow() {
    messages.start(POLL)
    messages.poll()
  }

  function start() {
    marked.value = feed
    open(feed)
    pollNow()
  }

  let user = store.get('userId')
  onFact('signedIn', () => {
    if (user === store.get('userId')) return
    user = store.get('userId')
    closeAll()
    start()
  })

  start()
  screen.after(200, checkUpdate)

  return { shown, marked, canSearch, tap, search, overlay, commands }
}
