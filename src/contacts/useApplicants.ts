import { onFact } from '@/facts'
import { tellPage } from '@/openPage'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { deciding } from './actions'
import { useFollows } from './useFollows'

/** Who waits for the user's approval, for a `PeoplePage`. */
export function useApplicants() {
  const screen = useScreen()
  const ask = useAsk()
  const follows = useFollows({
    moreFailed: '网络故障, 重新试一下',
    ask: (page, _search, expected) => ask('getWode_fenSi', { page, userToken: store.get('userToken') }, expected),
  })

  // It was decided on another phone, as others in the list may have been.
  onFact('applicantDecided', ({ id }) => id === undefined && follows.list.reloadWhenSeen())

  return {
    follows,
    /** A row keeps its buttons after a decision, until the list is loaded anew. */
    actions: deciding({ asks: false }),
    /** A tap on somebody leads back to the feed. */
    open() {
      tellPage('tab-kanxinkuan', 'refreshNow2', {})
      screen.back()
    },
  }
}
