import { computed, shallowRef } from 'vue'
import type { Bubble } from './bubbles'

export const isNumbered = ({ id }: Bubble) => Number.isInteger(id)

/** All that a chat shows: each message once, in the order of their numbers, also when one gets its number later. */
export function useBubbles() {
  const added = shallowRef<Bubble[]>([])

  const bubbles = computed(() => {
    const known = new Set<string>()
    const isNew = ({ id, type }: Bubble) => !known.has(`${id} ${type}`) && known.add(`${id} ${type}`)
    return [...added.value]
      .sort((one, other) => one.id - other.id || 0)
      .filter((bubble) => !isNumbered(bubble) || isNew(bubble))
  })

  const add = (found: Iterable<Bubble>) => (added.value = [...added.value, ...found])
  const remove = (bubble: Bubble) => (added.value = added.value.filter((other) => other !== bubble))

  const newestNumber = () => bubbles.value.findLast(isNumbered)?.id ?? 0

  /** Without a number, a message stays under those that are there by now. */
  function settle(bubble: Bubble) {
    if (bubble.id === Infinity) bubble.id = newestNumber() + 0.5
  }

  /** The last time that is shown before the message of that number. */
  const timeBefore = (number: number) => bubbles.value.findLast(({ id, time }) => time && id < number)?.time

  return { bubbles, add, remove, settle, newestNumber, timeBefore }
}
