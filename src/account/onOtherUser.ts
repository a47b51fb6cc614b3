import { onFact } from '@/facts'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'

/**
 * When somebody has signed in over a screen that was opened for another user, or for nobody. The tabs of a launch screen
 * start anew by themselves.
 */
export function onOtherUser(listener: () => unknown) {
  const { parent } = useScreen()
  let user = store.get('userId')
  onFact('signedIn', () => {
    const isOther = user !== store.get('userId')
    user = store.get('userId')
    if (isOther && !parent) listener()
  })
}
