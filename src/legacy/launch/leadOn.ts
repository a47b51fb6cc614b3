import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { type Screen, screens } from '@/platform/screens'

/** Puts the launch screen in the start page's place, or the login for whoever isn't signed in. */
export function leadOn(startPage: Screen) {
  if (check_if_logined() === 'no') gotoLogin()
  else screens.launch?.show('none')
  startPage.close()
}
