import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { type Screen, screens } from '@/platform/screens'

/** Shows the launch screen, or the login for whoever isn't signed in. The start page stays open, out of everybody's way. */
export function leadOn(startPage: Screen) {
  if (check_if_logined() === 'no') gotoLogin()
  else screens.launch?.show('none')
  startPage.hide()
}
