import { store } from '@/platform/store'

/** Who is asking, as most server commands want it. */
export const identity = () => ({ userId: store.get('userId'), userToken: store.get('userToken') })
