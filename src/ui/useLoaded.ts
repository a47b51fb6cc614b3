import { ref, shallowRef } from 'vue'
import { onFact } from '@/facts'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'

/**
 * One thing that is loaded for a screen, in the states of `Loaded`. `ask` gets it, or nothing after the user has been
 * told why; only its newest answer counts.
 */
export function useLoaded<Value>(
  ask: (signal: AbortSignal) => Promise<Value | undefined>,
  /** A part that may leave before its screen has a signal of its own. */
  life = useScreen().signal,
) {
  const value = shallowRef<Value>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const newestLoad = newestOnly()

  /** Shows nothing. What is still on its way comes too late. */
  function clear() {
    value.value = undefined
    state.value = 'ready'
    return newestLoad(life)
  }

  async function load() {
    const signal = clear()
    state.value = 'loading'
    const answer = await ask(signal)
    if (signal.aborted) return
    value.value = answer
    state.value = answer === undefined ? 'failed' : 'ready'
  }

  // It may have failed because the session had ended.
  onFact('signedIn', () => state.value === 'failed' && load())

  return { value, state, load, clear }
}
