import { Gesture } from '@use-gesture/vanilla'

/** Lets the fingers drag, zoom and tilt the first element with the class `imgAnimation`, in a page of its own. */
export function start() {
  // The browser's: the client and its dialogs aren't there.
  window.alert('hi')
  const element = document.querySelector<HTMLElement>('.imgAnimation')
  window.alert(String(element))
  if (element) bind(element)
}

const DOUBLE_TAP = 300

function bind(element: HTMLElement) {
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

  type Point = [x: number, y: number]
  /** Where the element lies against the finger, or against the middle of two. */
  const gripAt = ([x, y]: Point) => ({ x: transform.x - x, y: transform.y - y })

  function move(grip: { x: number; y: number }, [x, y]: Point, isOver: boolean) {
    change({ x: grip.x + x, y: grip.y + y }, '')
    if (isOver) rest = { x: transform.x, y: transform.y }
  }

  // The page would scroll in place of the picture.
  element.style.touchAction = 'none'
  new Gesture(
    element,
    {
      onDrag({ xy, initial, first, last, pinching, memo, swipe: [across, down], tap, event }) {
        if (tap) return tapped(event.timeStamp)
        // Two fingers have it. The one that stays takes it anew.
        if (pinching) return null
        const grip = memo ?? gripAt(first ? initial : xy)
        move(grip, xy, last)
        if (across || down) {
          tilt({ rx: Math.abs(down), ry: Math.abs(across), angle: across > 0 || down < 0 ? 50 : -50 }, 300)
        }
        return grip
      },
      onPinch({ movement: [scale], origin, first, last, memo }) {
        const grip = first ? { ...gripAt(origin), scale: transform.scale || 1 } : memo
        transform.scale = grip.scale * (first ? 1 : scale)
        move(grip, origin, last)
        return grip
      },
    },
    { drag: { filterTaps: true } },
  )
  settle()
}
