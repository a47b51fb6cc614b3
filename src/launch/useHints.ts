import { until } from '@vueuse/core'
import { systemName } from '@/platform/device'
import { showUnasked } from '@/platform/dialogs'
import { isUncovered } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { VERSION_CODE } from '@/server/version'
import type { Overlay } from '@/ui/useOverlay'

/** What the launch screen lays over itself unasked. It waits while the user is at another screen. */
export function useHints(overlay: Overlay, showsShop: () => boolean) {
  const screen = useScreen()
  const ask = useAsk()
  const isSeen = () => isUncovered(screen)

  /** Offers a newer version. */
  async function checkUpdate() {
    const version = { cCode: VERSION_CODE, dt_deveice: systemName() }
    const reply = await ask('checkVer_0807', version, { failed: false })
    if (!reply?.urlx) return
    await until(isSeen).toBe(true)
    const offer = { download_url: reply.urlx, update_tips: reply.update_tips }
    showUnasked(() => overlay.open('download_apk', '', offer))
  }

  /** Once, for whoever is new. */
  async function showWhereToPublish() {
    await until(() => isSeen() && showsShop()).toBe(true)
    if (store.get('is_shown_diyici') === 'yes') return
    store.set('is_shown_diyici', 'yes')
    overlay.open('cebianPaiNav__dcfb', '', {})
  }

  return { checkUpdate, showWhereToPublish }
}
