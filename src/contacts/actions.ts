import { decide, DECISIONS, removeFollower, unfollow } from '@/people/follows'
import { openChat } from '@/people/openers'
import type { GzRecord } from '@/server/records'

/** A button of a row in a list of people. */
export interface Action {
  text: string
  isMain?: boolean
  run: (person: GzRecord) => Promise<unknown>
}

export const write: Action = {
  text: '私信',
  run: ({ user_id, userNickName, user_tx }) => openChat({ userId: user_id, userNickName, user_tx }),
}

export const unfollowing = (text: string): Action => ({ text, run: ({ user_id }) => unfollow(user_id) })

export const removingFollower: Action = { text: '移除', run: ({ user_id }) => removeFollower(user_id) }

/** For whoever waits to be let in. The others have no buttons. `asks`: the user has to confirm. */
export function deciding({ asks }: { asks: boolean }) {
  const decisions = (['hu_lue', 'tong_guo'] as const).map((decision): Action => ({
    text: DECISIONS[decision].button,
    isMain: decision === 'tong_guo',
    run: ({ user_id }) => decide(user_id, decision, { asks }),
  }))
  return ({ if_beiGzUserTongGuo }: GzRecord) => (Number(if_beiGzUserTongGuo) === 0 ? decisions : [])
}
