import { shallowRef } from 'vue'
import { check_if_logined } from '@/account/session'
import { onFact } from '@/facts'
import { type Screen, useScreen } from '@/platform/screens'
import { recordsOf } from '@/server/records'
import { QUIETLY, send } from '@/server/send'

/** Merchants who have yet to let the user in. Their own records only say that the follow isn't in force. */
const unapproved = shallowRef(new Set<string>())
const screensTold = new WeakSet<Screen>()

async function load() {
  if (check_if_logined() === 'no') return void (unapproved.value = new Set())
  const asked = { page: 0, pageSizeU: '', str: '' } as const
  const reply = await send('getWode_guanZhu_0127', asked, QUIETLY)
  if (!reply) return
  const waiting = recordsOf(reply, 'gz').filter(({ gz_beiGzUserTongGuo }) => Number(gz_beiGzUserTongGuo) === 0)
  unapproved.value = new Set(waiting.map(({ user_id }) => String(user_id)))
}

onFact('followsChanged', ({ merchant, follow }) => {
  if (merchant === undefined) return load()
  const others = [...unapproved.value].filter((id) => id !== String(merchant))
  unapproved.value = new Set(follow === 'waits' ? [...others, String(merchant)] : others)
})

/** Each screen asks the server once. */
export function useUnapproved() {
  const screen = useScreen()
  if (!screensTold.has(screen)) void load()
  screensTold.add(screen)
  return unapproved
}
