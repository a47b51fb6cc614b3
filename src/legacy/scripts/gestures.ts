import { Gesture } from '@use-gesture/vanilla'
import { alert } from '@/platform/dialogs'

/** Lets the fingers drag, zoom and tilt the first element with the class `imgAnimation`. */
export async function start() {
  await alert('hi')
  const element = document.querySelector<HTMLElement>('.imgAnimation')
  await alert(String(element))
  if (element) bind(element)
}

const DOUBLE_TAP = 300

export function bind(element: HTMLElement) {
  /** Where the element lies when no finger moves it. */
  let rest = { x: 0, y: 0 }
  const transform = { ...rest, scale: 1, rx: 0, ry: 0, angle: 0 }
  let frame = 0
  let reset: ReturnType<typeof setTimeout> | undefined
  let lastTap = -Infinity

  /** Many changes within a frame are one. */
  function change(changes: Partial<typeof transform>, className = element.className) {
    Object.assign(transform, changes)
    element.className = className
    frame ||= requestAnimationFrame(update)
  }

  function update() {
    const { x, y, scale, rx, ry, angle } = transform
    const text = `translate3d(${x}px, ${y}px, 0) scale(${scale}, ${scale}) rotate3d(${rx},${ry},0,${angle}deg)`
    element.textContent = text
    element.style.transform = text
    frame = 0
  }

  const settle = () => change({ ...rest, scale: 1, rx: 0, ry: 0, angle: 0 }, 'animate')

  function tilt(changes: Partial<typeof transform>, ms: number) {
    change(changes)
    clearTimeout(reset)
    reset = setTimeout(settle, ms)
  }

  function tapped(now: number) {
    const isSecond = now - lastTap < DOUBLE_TAP
    lastTap = isSecond ? -Infinity : now
    tilt({ rx: 1, angle: isSecond ? 80 : 25 }, isSecond ? 500 : 200)
  }

  // The page would scroll in place of the picture.
  element.style.touchAction = 'none'
  new Gesture(
    element,
    {
      onDrag({ xy: [x, y], initial: [startX, startY], swipe: [across, down], tap, last, event }) {
        if (tap) return tapped(event.timeStamp)
        change({ x: rest.x + x - startX, y: rest.y + y - startY }, '')
        if (last) rest = { x: transform.x, y: transform.y }
        if (across || down) {
          tilt({ rx: Math.abs(down), ry: Math.abs(across), angle: across > 0 || down < 0 ? 50 : -50 }, 300)
        }
      },
      onPinch: ({ movement: [scale], first, memo = transform.scale || 1 }) => {
        change({ scale: memo * (first ? 1 : scale) }, '')
        return memo
      },
    },
    { drag: { filterTaps: true } },
  )
  settle()
}
