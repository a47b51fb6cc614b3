import { ref, shallowRef } from 'vue'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { SpDetailRecord } from '@/server/records'
import { useSend } from '@/server/send'

/** The item that a screen was opened for: its opener has stored the id as `view_spId`. */
export function useDetail() {
  const screen = useScreen()
  const send = useSend()
  const item = shallowRef<SpDetailRecord>()
  const state = ref<'loading' | 'ready' | 'failed'>('ready')
  const newestLoad = newestOnly()

  /** What is still on its way comes too late. Gives the signal of what follows. */
  function clear() {
    item.value = undefined
    state.value = 'ready'
    return newestLoad(screen.signal)
  }

  /** `dw`: the kind or order of the list that it stands in. */
  async function load(dw = '') {
    const signal = clear()
    state.value = 'loading'
    const reply = await send(
      'getSpDetail',
      { spId: store.get('view_spId'), userId: store.get('userId'), dw },
      { refused: '网络不畅，再试一下？2', failed: '网络连接故障, 重新试一下2', signal },
    )
    if (signal.aborted) return
    item.value = reply?.sp0
    state.value = reply ? 'ready' : 'failed'
  }

  return { item, state, load, clear }
}
