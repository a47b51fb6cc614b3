/*
 * Opens the login screen with the command `loadAuthThird` and `dontBack`.
 */
import { openScreen } from './a_js/opening'

export const toLogin = () =>
  openScreen({
    id: 'login',
    page: 'login',
    animation: 'pop-in',
    duration: 0,
    command: { dt: 'loadAuthThird', dw: 'dontBack' },
  })
