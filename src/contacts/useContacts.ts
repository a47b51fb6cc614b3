import { computed, ref } from 'vue'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { deciding, removingFollower, unfollowing, write } from './actions'
import { type Follows, useFollows } from './useFollows'

interface Options {
  /** The button that ends a follow. */
  unfollow: string
  /** Merchants who have yet to approve the user's follow are suppliers, too. */
  withUnapproved?: boolean
}

/** Who wants to follow the user, whom the user follows, and who follows them. Each list has the buttons of its rows. */
export function useContacts({ unfollow, withUnapproved }: Options) {
  const ask = useAsk()
  /** What the suppliers and distributors were last searched for. */
  const searched = ref('')
  const search = () => searched.value

  const applicants = useFollows({
    side: 'followers',
    // Those who wait longer come up once the others were decided.
    hasOnePage: true,
    ask: (page, _search, expected) => ask('getWode_fenSi', { page, userToken: store.get('userToken') }, expected),
  })
  const suppliers = useFollows({
    side: 'followed',
    search,
    isMeant: ({ gz_beiGzUserTongGuo }) => withUnapproved || Number(gz_beiGzUserTongGuo) !== 0,
    ask: (page, str, expected) => ask('getWode_guanZhu_0127', { page, pageSizeU: '', str }, expected),
  })
  const distributors = useFollows({
    side: 'followers',
    search,
    ask: (page, str, expected) => ask('getWode_guanZhu___fensi_0127', { page, pageSizeU: '', str }, expected),
  })
  const all = [applicants, suppliers, distributors]

  const supplierActions = [write, unfollowing(unfollow)]
  const distributorActions = [write, removingFollower]

  /** Forgets who is shown. `text`: what the next answers are searched for. */
  function clear(text = '') {
    searched.value = text
    for (const follows of all) follows.clear()
  }

  const hasFailed = ({ list }: Follows) => list.state.value === 'failed'
  const hasNothing = ({ list }: Follows) => !list.items.value.length && ['new', 'failed'].includes(list.state.value)

  return {
    searched,
    applicants: { follows: applicants, actions: deciding({ asks: true }) },
    suppliers: { follows: suppliers, actions: () => supplierActions },
    distributors: { follows: distributors, actions: () => distributorActions },
    clear,
    /** Nobody is shown or on their way: one retry stands for all. */
    isCutOff: computed(() => all.every(hasNothing)),
    retry: () => all.filter(hasFailed).forEach(({ list }) => list.more()),
  }
}
