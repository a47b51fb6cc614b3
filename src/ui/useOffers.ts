import { shallowRef } from 'vue'
import { waiting } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'

/**
 * What the server offers to choose from. The screen asks for it when it opens; whoever wants to choose before it is there
 * waits for it, and is told why it doesn't come. `ask` gives it, or nothing; `refused` goes to its request.
 */
export function useOffers<Offer>(ask: (refused?: false) => Promise<Offer[] | undefined>) {
  const { signal } = useScreen()
  const offers = shallowRef<Offer[]>([])

  async function load(refused?: false) {
    offers.value = (await ask(refused)) ?? []
  }
  const first = load(false)

  /** Gives whether there is something to choose from, and the user is still there. */
  async function areThere(): Promise<boolean> {
    if (offers.value.length) return true
    const wait = waiting('', signal)
    await first
    if (!offers.value.length) await load()
    return wait.close() && offers.value.length > 0
  }

  return { offers, areThere }
}
