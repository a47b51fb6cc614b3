import { check_if_logined, openScreen } from './a_js'

/** Shows where merchants are found and followed. Whoever isn't signed in does that first. */
export function findMerchants(signIn: () => void) {
  if (check_if_logined() === 'no') return signIn()
  openScreen({
    id: 'search_shangjiaX',
    page: 'search_shangjia',
    animation: 'pop-in',
    duration: 300,
    command: { dt: 'refreshNow' },
  })
}
