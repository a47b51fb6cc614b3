import { openPage } from '@/openPage'
import type { ScreenOptions } from '@/pages'
import { putQuestionsAside } from '@/platform/dialogs'
import { screens } from '@/platform/screens'
import { onSessionEnd } from '@/server/sessionEnd'

/** Opens the login. Dialogs that are open wait below it. */
export function gotoLogin(options?: ScreenOptions) {
  const isOpen = screens.find('login') !== undefined
  const login = openPage('login', 'loadAuthThird', {}, options)
  if (!isOpen) login.on('close', putQuestionsAside())
  return login
}

/** The same at once, where nothing can be shown without a login. */
export const toLogin = () => gotoLogin({ animation: 'pop-in', duration: 0 })

onSessionEnd(() => {
  if (screens.find('login')) return false
  gotoLogin()
  return true
})
