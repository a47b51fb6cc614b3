import { ref } from 'vue'
import { store } from '@/platform/store'
import type { MyDetailRecord } from '@/server/records'
import { keptProfile } from './profile'

/** What the phone knows of the user before the server has answered. */
const known = (): Partial<MyDetailRecord> => ({ ...keptProfile(), user_tx: store.get('user_tx') ?? undefined })

/** The user's own record on a screen that shows it. `ask` gets it from the server, or nothing. */
export function useOwnRecord(ask: () => Promise<MyDetailRecord | undefined>) {
  const me = ref(known())
  let changes = 0

  /** Shows what the user has just changed. */
  function change(changed: Partial<MyDetailRecord>) {
    changes++
    Object.assign(me.value, changed)
  }

  async function load(): Promise<MyDetailRecord | undefined> {
    const before = changes
    const reply = await ask()
    // An answer from before a change would bring the old value back.
    if (reply && changes !== before) return load()
    if (reply) me.value = reply
    return reply
  }

  /** Another user may have signed in. */
  function startAnew() {
    me.value = known()
    return load()
  }

  return { me, change, load, startAnew }
}
