import { shallowRef } from 'vue'
import type { Bubble } from './bubbles'

export const isNumbered = ({ id }: Bubble) => Number.isInteger(id)

/** All that a chat shows: each message once, in the order of their numbers. */
export function useBubbles() {
  const bubbles = shallowRef<Bubble[]>([])

  /** Adds what isn't shown so far, and brings every message to its place. */
  function arrange(found: Bubble[] = []) {
    const known = new Set<string>()
    const isNew = ({ id, type }: Bubble) => !known.has(`${id} ${type}`) && known.add(`${id} ${type}`)
    bubbles.value = [...bubbles.value, ...found]
      .sort((one, other) => one.id - other.id || 0)
      .filter((bubble) => !isNumbered(bubble) || isNew(bubble))
  }

  const newestNumber = () => bubbles.value.findLast(isNumbered)?.id ?? 0

  /** A message that never got a number stays under the ones that were there. */
  function settle(bubble: Bubble) {
    if (!isNumbered(bubble)) bubble.id = newestNumber() + 0.5
    arrange()
  }

  const remove = ({ currentId }: Bubble) =>
    (bubbles.value = bubbles.value.filter((bubble) => bubble.currentId !== currentId))

  /** The last time that is shown before the message of that number. */
  const timeBefore = (number: number) => bubbles.value.findLast(({ id, time }) => time && id < number)?.time

  return { bubbles, arrange, settle, remove, newestNumber, timeBefore }
}
