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

/** The row goes when the server has let the person go. `done`: what follows. */
const removing = (
  text: string,
  follows: Follows,
  remove: (id: GzRecord['user_id']) => Promise<boolean>,
  done?: () => void,
): Action => ({
  text,
  async run(person) {
    if (!(await remove(person.user_id))) return
    follows.drop(person)
    done?.()
  },
})

export const unfollowing = (text: string, follows: Follows, done?: () => void) =>
  removing(text, follows, unfollow, done)
export const removingFollower = (follows: Follows) => removing('移除', follows, removeFollower)

/**
 * For whoever waits to be let in. The others have no buttons. `asks`: the user has to confirm. `done`: what follows a
 * decision that the server has taken.
 */
export function deciding(follows: Follows, { asks, done }: { asks: boolean; done?: (person: GzRecord) => void }) {
  const decisions = (['hu_lue', 'tong_guo'] as const).map((decision): Action => ({
    text: DECISIONS[decision].button,
    isMain: decision === 'tong_guo',
    async run(person) {
      const isTaken = await decide(person.user_id, decision, { asks })
      if (isTaken) done?.(person)
      // It may have been decided on another phone.
      else if (isTaken === false) follows.startAnew()
    },
  }))
  return ({ if_beiGzUserTongGuo }: GzRecord) => (Number(if_beiGzUserTongGuo) === 0 ? decisions : [])
}
