import { computed, ref } from 'vue'
import { toLogin } from '@/account/gotoLogin'
import { loadOwnDetail } from '@/account/ownDetail'
import { check_if_logined } from '@/account/session'
import { type Command, screens, type ScreenStyle, useScreen } from '@/platform/screens'
import { useSend } from '@/server/send'
import { badges } from '@/ui/badges'
import { SHOP, type Tab, tabs } from './tabs'

/** Between the header and the tab bar. */
const TAB_STYLE: ScreenStyle = {
  top: 'calc(var(--title-bar) + var(--status-bar))',
  bottom: 'calc(var(--tab-bar) + var(--home-bar))',
}

/**
 * The tab screens: created on their first tap, then only shown and hidden. The shop's item publishes when it is tapped
 * while the shop shows.
 */
export function useTabs({ publish }: { publish: () => void }) {
  const screen = useScreen()
  const send = useSend()
  const shown = ref<string>()
  const active = computed(() => tabs.find((tab) => tab.page === shown.value))
  const isTapped = ref(false)
  /** Tabs that start anew on their next tap: the shop after the start, all of them for another user. */
  const stale = new Set([SHOP])

  function create(page: string, args: Command) {
    return screens.create({ id: page, page, args, style: TAB_STYLE, parent: screen })
  }

  /** The phone has time for that while the server looks whether the session still holds. */
  const prepare = () => void create(SHOP, {})

  /** Starts with the shop; `dt` tells it whether there is a session to load it for. */
  function build(dt: string) {
    if (shown.value) return
    const shop = screens.find(SHOP) ?? create(SHOP, {})
    shop.fire({ dt })
    shop.show('none')
    shown.value = SHOP
  }

  function tap(tab: Tab, { publishes = true } = {}) {
    if (tab.needsLogin && check_if_logined() === 'no') return void toLogin()
    checkOrders()
    checkFollowers()
    isTapped.value = true
    open(tab, publishes)
  }

  function open(tab: Tab, publishes: boolean) {
    const existing = screens.find(tab.page)
    const target = existing ?? create(tab.page, tab.created())
    screens.fire(SHOP, { dt: 'close_fabu_wenan_btn__inparam' })
    if (tab.page === SHOP && shown.value === SHOP && publishes) publish()
    const isStale = stale.delete(tab.page)
    if (existing && isStale) existing.fire(tab.created())
    if (tab.again && ((existing && !isStale) || tab.againAtOnce)) target.fire(tab.again())
    if (tab.page === shown.value) return
    target.show('none')
    if (shown.value) screens.find(shown.value)?.hide()
    shown.value = tab.page
  }

  const tabOf = (page: string) => tabs.find((tab) => tab.page === page)!

  /** Shows a tab that nobody has tapped. */
  const showTab = (page: string) => open(tabOf(page), false)

  /** Whoever has logged out leaves nothing behind. */
  function empty() {
    for (const { page } of tabs) screens.find(page)?.close()
    shown.value = undefined
    for (const badge of Object.keys(badges) as (keyof typeof badges)[]) badges[badge] = false
  }

  /** Somebody has signed in: they see their shop. */
  function startAnew(options: { publishes: boolean }) {
    for (const { page } of tabs) stale.add(page)
    tap(tabOf(SHOP), options)
  }

  /** Whether the session still holds, and whether there are new orders. */
  const checkOrders = () => void loadOwnDetail({ quietly: true })

  async function checkFollowers() {
    const reply = await send('check_daishenhe', {}, { failed: false })
    if (reply) badges.has_daishenhe_mark = Number(reply.guan_zhu_sums) > 0
  }

  return { active, isTapped, prepare, build, tap, showTab, empty, startAnew, checkOrders, checkFollowers }
}
