/*
 * Two lists built on `useFollows`, both asking for the user id that the store holds at the time of
 * each request; `side` decides which facts change them, and neither passes a search on.
 */
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { useFollows } from './useFollows'

/** Whom the user follows. */
export function useFollowed() {
  const ask = useAsk()
  return useFollows({
    side: 'followed',
    moreFailed: '网络故障, 重新试一下',
    ask: (page, _search, expected) => ask('getWode_guanZhu', { page, userId: store.get('userId')! }, expected),
  })
}

/** Who follows the user. */
export function useFollowers() {
  const ask = useAsk()
  return useFollows({
    side: 'followers',
    hasOnePage: true,
    ask: (page, _search, expected) => ask('getWode_guanZhu___fensi', { page, userId: store.get('userId')! }, expected),
  })
}
