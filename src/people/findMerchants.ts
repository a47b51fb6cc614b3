import { gotoLogin } from '@/account/gotoLogin'
import { check_if_logined } from '@/account/session'
import { openPage } from '@/openPage'

/** Shows where merchants are found and followed. Whoever isn't signed in does that first. */
export function findMerchants(signIn: () => void = gotoLogin) {
  if (check_if_logined() === 'no') return signIn()
  openPage('search_shangjia', 'refreshNow', {})
}
