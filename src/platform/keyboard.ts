import { type CSSProperties, inject, onScopeDispose, shallowRef, watch } from 'vue'
import { useEventListener } from '@vueuse/core'
import { type Screen, screenKey } from './screens'

/** In pixels, from the finger to the edge of the line and a little beyond. */
const LINE = 30

/** An entry for each open component with something to type into, with its screen; a dialog has none. */
export const typedInto = new Set<{ screen?: Screen }>()

/**
 * The place that the keyboard leaves to a screen, as the style of the screen's root element. Most phones lay the keyboard
 * over the page, and push the page up until the field is seen; this keeps all of the screen in view.
 */
export function usePlaceAboveKeyboard() {
  const place = shallowRef<CSSProperties>({})
  const own = { screen: inject(screenKey, undefined) }
  typedInto.add(own)
  onScopeDispose(() => typedInto.delete(own))

  function measure() {
    const { height, pageTop, scale } = window.visualViewport!
    // Whoever has zoomed in sees a part, too.
    const isCovered = scale < 1.01 && document.documentElement.clientHeight - height > 1
    place.value = isCovered ? { height: `${height}px`, transform: `translateY(${pageTop}px)`, '--home-bar': '0px' } : {}
  }

  /** Of a long text, the line that was tapped is what has to be seen. */
  function markLine({ target, clientY }: PointerEvent) {
    if (!(target instanceof HTMLTextAreaElement)) return
    const { top, bottom } = target.getBoundingClientRect()
    target.style.scrollMarginBlock = `${top - clientY + LINE}px ${clientY - bottom + LINE}px`
  }

  // What is being typed into may have been left below.
  watch(
    () => place.value.height,
    (height) => height && document.activeElement?.scrollIntoView({ block: 'nearest' }),
    { flush: 'post' },
  )

  useEventListener(window.visualViewport, ['resize', 'scroll'], measure)
  useEventListener('pointerdown', markLine)
  return place
}
