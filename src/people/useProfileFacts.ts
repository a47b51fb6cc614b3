import type { Ref } from 'vue'
import { onFact } from '@/facts'
import { useWhenSeen } from '@/platform/front'
import type { UserDetailRecord } from '@/server/records'

/**
 * Keeps the signed-in user as they are by now, where a screen shows them as others see them. `isOwn`: whether it is them.
 * `load` asks the server, and gives its answer.
 */
export function useProfileFacts<User extends UserDetailRecord>(
  user: Ref<User | undefined>,
  load: () => Promise<User | undefined>,
  isOwn = () => true,
) {
  const renew = useWhenSeen(async () => Boolean(await load()))
  onFact('profileChanged', ({ now }) => {
    if (!user.value || !isOwn()) return
    if (now) user.value = { ...user.value, ...now }
    else renew()
  })
}
