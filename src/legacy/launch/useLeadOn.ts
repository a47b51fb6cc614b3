import { watch } from 'vue'
import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { screens, useScreen } from '@/platform/screens'

/**
 * Each time that the start page is shown, leads on to the launch screen, or to the login for whoever isn't signed in. The
 * page stays open, out of everybody's way. `first`: what it does before that.
 */
export function useLeadOn(first?: () => void) {
  const screen = useScreen()

  function leadOn() {
    first?.()
    if (check_if_logined() === 'no') gotoLogin()
    else screens.launch?.show('none')
    screen.hide()
  }
  watch(
    () => screen.look.visible,
    (isShown) => isShown && leadOn(),
    { immediate: true },
  )
}
