import { computed } from 'vue'
import { toLogin } from '@/account/gotoLogin'
import { loadOwnDetail, lookForOrders } from '@/account/ownDetail'
import { check_if_logined, watchSession } from '@/account/session'
import { onFact } from '@/facts'
import type { MessageTo } from '@/pages'
import { saysNone, useAsk } from '@/server/send'
import { badges } from '@/ui/badges'
import { ORDERS, SHOP, type Tab, tabs } from './tabs'
import { useTabScreens } from './useTabScreens'

/**
 * The tab screens: created on their first tap, then only shown and hidden. The shop's item publishes when it is tapped
 * while the shop shows.
 */
export function useTabs({ publish }: { publish: () => void }) {
  const ask = useAsk()
  const { shown, find, create, show, closeAll } = useTabScreens()
  const active = computed(() => tabs.find((tab) => tab.page === shown.value))
  /** Tabs that start anew on their next tap: the shop after the start, all of them after a sign-in. */
  const stale = new Set([SHOP])
  /** A tap asks anew: on a slow line, what former ones have asked would only keep its tab waiting. */
  let checks = new AbortController()

  /** The phone has time for that while the server looks whether the session still holds. */
  const prepare = () => void create(SHOP, {})

  const tellShop = (message: MessageTo<typeof SHOP>) => find(SHOP)?.fire(message)

  /** Starts with the shop, and loads it where there is a session. */
  function build({ loads }: { loads: boolean }) {
    if (shown.value) return
    if (!find(SHOP)) prepare()
    if (loads) tellShop({ dt: 'refreshNowInit' })
    show(SHOP)
  }

  function tap(tab: Tab, { publishes = true } = {}) {
    if (tab.needsLogin && check_if_logined() === 'no') return void toLogin()
    checks.abort()
    checks = new AbortController()
    // It goes out before the screen is there that asks for the list.
    if (tab.page === ORDERS) lookForOrders()
    else checkOrders()
    checkFollowers()
    open(tab, publishes)
  }

  function open(tab: Tab, publishes: boolean) {
    const existing = find(tab.page)
    const isStale = stale.delete(tab.page)
    tellShop({ dt: 'close_fabu_wenan_btn__inparam' })
    if (tab.page === shown.value) {
      if (tab.page !== SHOP) existing?.tell('again')
      else if (publishes) publish()
    }
    if (!existing) create(tab.page, tab.created())
    else if (isStale) existing.fire(tab.created())
    else if (tab.again) existing.fire(tab.again())
    show(tab.page)
  }

  const tabOf = (page: string) => tabs.find((tab) => tab.page === page)!

  /** Shows a tab that nobody has tapped. One that shows already isn't told again: it may have asked for this itself. */
  const showTab = (page: string) => page !== shown.value && open(tabOf(page), false)

  /** Whoever has logged out leaves nothing behind. */
  function empty() {
    closeAll()
    for (const badge of Object.keys(badges) as (keyof typeof badges)[]) badges[badge] = false
  }

  /** Somebody has signed in: they see their shop. */
  function startAnew(options: { publishes: boolean }) {
    for (const { page } of tabs) stale.add(page)
    tap(tabOf(SHOP), options)
  }

  /** Whether the session still holds, and whether there are new orders. */
  const checkOrders = () => void loadOwnDetail({ quietly: true, signal: checks.signal })

  async function checkFollowers() {
    const isLate = watchSession()
    const reply = await ask('check_daishenhe', {}, { failed: false, signal: checks.signal })
    if (!reply || isLate()) return
    const { guan_zhu_sums } = reply
    // Where nobody waits there may be no number, but a refusal doesn't say that nobody does.
    if (guan_zhu_sums !== undefined || saysNone(reply, false)) badges.has_daishenhe_mark = Number(guan_zhu_sums) > 0
  }

  onFact('applicantDecided', checkFollowers)

  return { active, prepare, build, tap, showTab, empty, startAnew, checkOrders, checkFollowers }
}
