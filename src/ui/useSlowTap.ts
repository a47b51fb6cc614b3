import { computed, shallowRef } from 'vue'
import { shown } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'

/** In milliseconds. Most answers come before anybody needs to see that one is on its way. */
const SOON = 300

/**
 * Runs what a tap asks for; the same tap does nothing until that is over. `busy`: the tap that the user waits for, when
 * its answer takes its time.
 */
export function useSlowTap<Tap extends object>() {
  const screen = useScreen()
  const atWork = new Set<Tap>()
  const running = shallowRef<Tap>()
  /** While a question is open, it is the user who takes their time. */
  const busy = computed(() => (shown.questions.length ? undefined : running.value))

  const isSame = (one: Tap, other: Tap) =>
    Object.entries(one).every(([name, value]) => other[name as keyof Tap] === value)

  async function run(tap: Tap, work: () => unknown) {
    if ([...atWork].some((other) => isSame(tap, other))) return
    atWork.add(tap)
    const stop = screen.after(SOON, () => (running.value = tap))
    try {
      await work()
    } finally {
      atWork.delete(tap)
      stop()
      if (running.value === tap) running.value = undefined
    }
  }

  return { busy, run }
}
