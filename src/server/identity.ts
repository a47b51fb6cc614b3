import { store } from '@/platform/store'
import type { Identity } from './commands'
import { signedFields } from './signing'

const userId = () => ({ userId: store.get('userId') })
const userToken = () => ({ userToken: store.get('userToken') })

const ways = {
  id: userId,
  token: userToken,
  user: () => ({ ...userId(), ...userToken() }),
  signed: signedFields,
  tokenAndSigned: () => ({ ...userToken(), ...signedFields() }),
}

/** Who has signed in in this tab. All tabs share the store, where another one may have signed in somebody else. */
let user = store.get('userId')

export const takeUser = () => void (user = store.get('userId'))

/** The fields that tell the server who is asking. They go into no log. */
export function identify(identity?: Identity) {
  const now = store.get('userId')
  if (now && now !== user) {
    location.reload()
    throw new Error('Somebody else has signed in: this tab starts anew.')
  }
  return identity ? ways[identity]() : {}
}

/**
 * Starts the tab anew as soon as another one signs in somebody else, or logs out. An emptied id is a session that has
 * merely ended: its user may come back, and goes on here.
 */
export function followOtherTabs() {
  addEventListener('storage', ({ key, newValue }) => {
    if (key === 'userId' && newValue !== '' && newValue !== user) location.reload()
  })
}
