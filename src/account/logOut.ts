import { tellPage } from '@/openPage'
import { screens } from '@/platform/screens'
import { store } from '@/platform/store'
import { takeUser } from '@/server/identity'
import { toLogin } from './gotoLogin'
import { clearAuthTmpInfo, clearUserInfo } from './session'

/** Ends the session on this phone alone: the server isn't told. Nothing that the user has opened stays. */
export function logOut() {
  store.set('currentPageX', '0')
  store.set('reset_tapclickX', 'yes')
  // Tells other tabs that the user has left, which a session that has merely ended doesn't.
  store.remove('userId')
  clearUserInfo()
  takeUser()
  clearAuthTmpInfo()
  tellPage('index1', 'showTab', { page: 'tab-kanxinkuan' })
  for (const screen of [...screens.open]) if (screen !== screens.launch) screen.close()
  toLogin()
}
