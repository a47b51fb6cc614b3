import { computed, ref } from 'vue'
import { keepUserText, watchSession } from '@/account/session'
import txLogout from '@/assets/txLogout.svg'
import { onFact } from '@/facts'
import { avatarOf } from '@/people/avatar'
import { useWhenSeen } from '@/platform/front'
import { store } from '@/platform/store'
import type { MyDetailRecord } from '@/server/records'
import { keepProfile, keptProfile } from './profile'

/** The signed-in user's own record, the same on every screen. It has an id once the server has sent it. */
const me = ref<Partial<MyDetailRecord>>({})
/** Whether it belongs to a session that has ended. */
let isAnothers = () => true
const avatar = computed(() => (me.value.user_tx === undefined ? txLogout : avatarOf(me.value.user_tx)))
let changes = 0
/** Something has changed that only the server knows. */
let isOld = false

/** Shows what the user has just changed. */
function change(changed: Partial<MyDetailRecord>) {
  changes++
  Object.assign(me.value, changed)
}

/** Begins with what the phone knows of the user. */
function begin() {
  if (isAnothers()) {
    me.value = { user_tx: store.get('user_tx') ?? undefined }
    isAnothers = watchSession()
  }
  // A change that was saved after its screen had closed is only there.
  Object.assign(me.value, keptProfile())
}

/** The record for a screen that shows it. `ask` gets it from the server, or nothing. */
export function useOwnRecord(ask: () => Promise<MyDetailRecord | undefined>) {
  begin()

  async function load(): Promise<void> {
    if (isAnothers()) begin()
    const before = changes
    const reply = await ask()
    // An answer from before a change would bring the old value back.
    if (reply && changes !== before) return load()
    if (!reply) return
    isOld = false
    me.value = reply
    keepUserText('user_tx', reply.user_tx)
    keepProfile(reply)
  }

  const renew = useWhenSeen(async () => {
    if (isOld) await load()
    return !isOld
  })
  onFact('profileChanged', ({ now }) => {
    change(now ?? {})
    isOld ||= !now
    if (isOld) renew()
  })

  return { me, avatar, change, load }
}
