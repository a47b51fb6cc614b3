import { computed } from 'vue'
import { onFact } from '@/facts'
import { useItemFacts } from '@/feed/useItemFacts'
import { useWhenSeen } from '@/platform/front'
import { store } from '@/platform/store'
import { useAsk } from '@/server/send'
import { useLoaded } from '@/ui/useLoaded'

/**
 * The item that a screen was opened for: its opener has stored the id as `view_spId`, and `open` takes it from there. Until
 * then the screen keeps to its item, whatever is viewed elsewhere. `list`: the kind or order of the list that it stands in.
 */
export function useDetail(list = () => '') {
  const ask = useAsk()
  let spId = store.get('view_spId')
  const detail = useLoaded(async (signal) => {
    const reply = await ask(
      'getSpDetail',
      { spId, userId: store.get('userId'), dw: list() },
      { refused: '网络不畅，再试一下？2', failed: '网络连接故障, 重新试一下2', signal },
    )
    return reply?.sp0
  })
  const { value: item } = detail
  const reloadWhenSeen = useWhenSeen(() => void detail.load())
  // The item says whether its viewer has made it a favourite.
  onFact('signedIn', reloadWhenSeen)

  useItemFacts({
    items: computed(() => (item.value ? [item.value] : [])),
    // One that was deleted stays until its reader leaves.
    update: (change) => (item.value = change(item.value!) ?? item.value),
    reloadWhenSeen,
  })

  function open() {
    spId = store.get('view_spId')
    return detail.load()
  }

  return { ...detail, open }
}
