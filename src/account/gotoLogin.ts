import { openPage } from '@/openPage'
import type { Look } from '@/pages'

export const gotoLogin = (look?: Look) => openPage('login', 'loadAuthThird', {}, look)

/** The same at once, where nothing can be shown without a login. */
export const toLogin = () => gotoLogin({ animation: 'pop-in', duration: 0 })
