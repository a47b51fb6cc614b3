import { type Ref, ref } from 'vue'

/**
 * Lets work run once at a time: a call while it runs does nothing. Gives the guarded work, and whether it is running;
 * however it ends, the next call is free again.
 */
export function oneAtATime<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
): [run: (...args: Args) => Promise<void>, isRunning: Readonly<Ref<boolean>>] {
  const isRunning = ref(false)
  async function run(...args: Args) {
    if (isRunning.value) return
    isRunning.value = true
    try {
      await work(...args)
    } finally {
      isRunning.value = false
    }
  }
  return [run, isRunning]
}
