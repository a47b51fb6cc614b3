import { store } from '@/platform/store'
import type { Identity } from './commands'
import { PUB_COMMON_request_params } from './signing'

const userId = () => ({ userId: store.get('userId') })
const userToken = () => ({ userToken: store.get('userToken') })

const ways = {
  id: userId,
  token: userToken,
  user: () => ({ ...userId(), ...userToken() }),
  signed: PUB_COMMON_request_params,
  tokenAndSigned: () => ({ ...userToken(), ...PUB_COMMON_request_params() }),
}

/** The fields that tell the server who is asking. They go into no log. */
export const identify = (identity?: Identity) => (identity ? ways[identity]() : {})
