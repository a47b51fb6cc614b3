import { decide, DECISIONS, removeFollower, unfollow } from '@/people/follows'
import { openChat } from '@/people/openers'
import type { GzRecord } from '@/server/records'
import type { Follows } from './useFollows'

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
export function deciding(follows: Follows, { asks }: { asks: boolean }) {
  const decisions = (['hu_lue', 'tong_guo'] as const).map((decision): Action => ({
    text: DECISIONS[decision].button,
    isMain: decision === 'tong_guo',
    async run({ user_id }) {
      // It was decided on another phone, as others in the list may have been.
      if ((await decide(user_id, decision, { asks })) === false) follows.startAnew()
    },
  }))
  return ({ if_beiGzUserTongGuo }: GzRecord) => (Number(if_beiGzUserTongGuo) === 0 ? decisions : [])
}
