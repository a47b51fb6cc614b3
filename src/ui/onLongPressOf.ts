import { onLongPress } from '@vueuse/core'
import type { Ref } from 'vue'

/** Hands over what a finger rests on, if it is or lies in an element of that kind, anywhere in the place. */
export function onLongPressOf(place: Ref<HTMLElement | null>, kind: string, pressed: (element: Element) => void) {
  const look = ({ target }: PointerEvent) => {
    const element = (target as Element).closest(kind)
    if (element) pressed(element)
  }
  // An iPhone that begins to scroll tells the innermost element alone that the finger is no longer on it.
  onLongPress(place, look, { modifiers: { capture: true } })
}
