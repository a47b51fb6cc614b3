import { watch } from 'vue'
import { frontmost } from './front'

/** In milliseconds; nobody finds their way on a new screen faster. */
const MOMENT = 350
/** In pixels. Two fingers, or two keys of a pad, lie further apart. */
const SAME_PLACE = 30

/** The screen or dialog that an event is for. */
const layerOf = ({ target }: Event) => (target as Element).closest('[data-screen], #app > *')

/** What an event is for: a button, though its picture was hit. */
const controlOf = ({ target }: Event) => (target as Element).closest('button, a, label') ?? (target as Element)

/**
 * The second tap of a double tap is meant for what the first one hit. When that has opened or closed something, or has
 * gone itself, the second would land on what is there now, and delete, buy or send something that nobody has read: so it
 * counts for nothing. The same goes for a finger that is lifted from what came up under it, as after a long press.
 */
export function dropSecondTaps() {
  let last = { timeStamp: -Infinity, clientX: 0, clientY: 0, control: document.body as Element }
  let isChanged = false
  watch(frontmost, () => (isChanged = true), { flush: 'sync' })

  /** Where the finger came down. Screen readers tap without one. */
  let pressed: Element | null | undefined

  /** Whether what was hit last has left its place, as a row that was removed. */
  function isGone() {
    const { left, right, top, bottom } = last.control.getBoundingClientRect()
    return last.clientX < left || last.clientX > right || last.clientY < top || last.clientY > bottom
  }

  const isSecond = ({ timeStamp, clientX, clientY }: MouseEvent) =>
    timeStamp - last.timeStamp < MOMENT &&
    Math.hypot(clientX - last.clientX, clientY - last.clientY) < SAME_PLACE &&
    (isChanged || isGone())

  function look(event: MouseEvent) {
    // Keys and scripts click, too.
    const isTap = event.isTrusted && (event.type !== 'click' || event.detail > 0)
    if (!isTap) return
    const layer = layerOf(event)
    if (event.type === 'pointerdown') pressed = layer
    const isDropped = (pressed !== undefined && layer !== pressed) || isSecond(event)
    if (isDropped) {
      event.stopImmediatePropagation()
      event.preventDefault()
    }
    if (event.type !== 'click') return
    const { timeStamp, clientX, clientY } = event
    last = { timeStamp, clientX, clientY, control: controlOf(event) }
    pressed = undefined
    isChanged = isDropped
  }

  // Pictures listen to the finger itself, and a field takes the keyboard with the mouse's button.
  for (const type of ['pointerdown', 'mousedown', 'click'] as const) addEventListener(type, look, { capture: true })
}
