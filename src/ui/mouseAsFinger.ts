/** In pixels; what moves less is a click. */
const CLICK = 4

/** `v-mouse-as-finger`: for what listens to fingers alone. A drag with the mouse moves it, too, and is no click. */
export const vMouseAsFinger = {
  mounted(element: HTMLElement) {
    // The browser would carry a picture away.
    element.addEventListener('dragstart', (event) => event.preventDefault())
    element.addEventListener('pointerdown', (start) => {
      if (start.pointerType === 'mouse' && start.button === 0) follow(start)
    })
  },
}

function follow(start: PointerEvent) {
  const drag = new AbortController()
  const { signal } = drag
  const tell = (type: string, { clientX, clientY }: PointerEvent) => {
    const touch = new Event(type, { bubbles: true, cancelable: true })
    start.target!.dispatchEvent(Object.assign(touch, { touches: [{ clientX, clientY }] }))
  }

  function end(event: PointerEvent) {
    drag.abort()
    tell('touchend', event)
    if (Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) < CLICK) return
    // The click comes at once, or never.
    const click = new AbortController()
    addEventListener('click', (event) => event.stopPropagation(), { capture: true, signal: click.signal })
    setTimeout(() => click.abort())
  }

  tell('touchstart', start)
  addEventListener('pointermove', (event) => tell('touchmove', event), { signal })
  addEventListener('pointerup', end, { signal })
  addEventListener('pointercancel', end, { signal })
}
