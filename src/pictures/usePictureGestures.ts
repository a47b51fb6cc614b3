import { onScopeDispose, reactive, type Ref, ref } from 'vue'
import type { Size } from '@/platform/pictures'
import { between, doubleTapped, home, room, settled, type View, zoom } from './geometry'

interface Options {
  stage: Readonly<Ref<HTMLElement | null>>
  size: Size
  /** The size of each picture when the whole of it is seen. */
  fitted: (index: number) => Size
  count: () => number
  index: Ref<number>
  tap: () => void
  /** The picture was dragged away. */
  dismiss: () => void
}

interface Point {
  x: number
  y: number
}

/** What the one finger on the stage does, from the moment that it has clearly moved. */
type Course = 'unknown' | 'turn' | 'pan' | 'dismiss' | 'none'

/** Between two pictures, in pixels. */
export const GAP = 16
const CLEARLY = 8
const DOUBLE_TAP = 260
/** Milliseconds in which a movement loses two thirds of its way: a turn, and a picture that was flung. */
const TURN = 90
const FLING = 220
const RESISTANCE = 0.35

/** Turning, pinching, panning, tapping and dragging away, with the picture under the fingers at every moment. */
export function usePictureGestures({ stage, size, fitted, count, index, tap, dismiss }: Options) {
  const views = reactive<View[]>([])
  /** Where the row of pictures stands against the one that is shown. */
  const offset = ref(0)
  /** How far the picture has been dragged away, from 0 to 1. */
  const gone = ref(0)

  const fingers = new Map<number, Point>()
  let grip = { x: 0, y: 0, spread: 0 }
  let start: Point = grip
  let speed = { x: 0, y: 0, at: 0 }
  let course: Course = 'none'
  /** A picture seen from close by turns with a flick only when its edge was reached before. */
  let isAtEdge = false
  let frame = 0
  let singleTap: ReturnType<typeof setTimeout> | undefined

  const first = (at = index.value) => home(fitted(at), size)
  const view = () => (views[index.value] ??= first())

  function reset(at: number) {
    if (at !== index.value || !fingers.size) views[at] = first(at)
  }

  function pointOf({ clientX, clientY }: PointerEvent): Point {
    const { left, top } = stage.value!.getBoundingClientRect()
    return { x: clientX - left - size.width / 2, y: clientY - top - size.height / 2 }
  }

  function takeGrip() {
    const points = [...fingers.values()]
    const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
    const x = mean(points.map((point) => point.x))
    const y = mean(points.map((point) => point.y))
    grip = { x, y, spread: mean(points.map((point) => Math.hypot(point.x - x, point.y - y))) }
  }

  function pointerdown(event: PointerEvent) {
    if (event.button !== 0) return
    stage.value!.setPointerCapture(event.pointerId)
    cancelAnimationFrame(frame)
    clearTimeout(singleTap)
    fingers.set(event.pointerId, pointOf(event))
    takeGrip()
    speed = { x: 0, y: 0, at: event.timeStamp }
    course = fingers.size === 1 ? 'unknown' : 'pan'
    start = grip
  }

  function pointermove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    fingers.set(event.pointerId, pointOf(event))
    const before = grip
    takeGrip()
    const step = { x: grip.x - before.x, y: grip.y - before.y }
    measure(step, event.timeStamp)
    if (course === 'unknown') course = decide({ x: grip.x - start.x, y: grip.y - start.y })
    else if (fingers.size > 1) pinch(step, before.spread)
    else if (course === 'turn') offset.value += step.x
    else if (course === 'pan') pan(step)
    else if (course === 'dismiss') dragAway(step)
  }

  function measure(step: Point, now: number) {
    const passed = Math.max(now - speed.at, 1)
    const share = between(0.2, passed / 40, 1)
    speed = {
      x: speed.x + (step.x / passed - speed.x) * share,
      y: speed.y + (step.y / passed - speed.y) * share,
      at: now,
    }
  }

  function decide(way: Point): Course {
    if (Math.hypot(way.x, way.y) < CLEARLY) return 'unknown'
    const { scale, x, y } = view()
    const free = room(fitted(index.value), size, scale)
    const isAtRest = scale <= first().scale * 1.01
    isAtEdge = Math.abs(x) >= free.x - 1
    if (Math.abs(way.x) > Math.abs(way.y)) return free.x ? 'pan' : 'turn'
    if (isAtRest && way.y > 0 && y >= free.y - 1) return 'dismiss'
    return free.x || free.y ? 'pan' : 'none'
  }

  function pinch(step: Point, spread: number) {
    const now = view()
    const wish = now.scale * (spread ? grip.spread / spread : 1)
    const next = zoom(now, Math.max(wish, 0.5), grip)
    Object.assign(now, { ...next, x: next.x + step.x, y: next.y + step.y })
  }

  /** At its edge the picture hands the movement on to the row. */
  function pan(step: Point) {
    const now = view()
    const free = room(fitted(index.value), size, now.scale)
    const across = now.x + offset.value + step.x
    now.x = between(-free.x, across, free.x)
    offset.value = across - now.x
    now.y += Math.abs(now.y + step.y) > free.y ? step.y * RESISTANCE : step.y
  }

  function dragAway(step: Point) {
    const now = view()
    now.x += step.x
    now.y += step.y
    gone.value = between(0, (now.y - first().y) / size.height, 1)
    now.scale = first().scale * (1 - gone.value * 0.5)
  }

  function pointerup(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return
    if (fingers.size) {
      takeGrip()
      return
    }
    if (event.timeStamp - speed.at > 60) speed = { x: 0, y: 0, at: 0 }
    if (course === 'unknown' && event.type === 'pointerup') tapped(event.timeStamp)
    else if (course === 'dismiss' && (gone.value > 0.15 || speed.y > 0.6)) dismiss()
    else if (course === 'dismiss') glide(first(), TURN)
    else letGo()
  }

  let lastTap = -Infinity

  function tapped(now: number) {
    // The finger only stopped the row on its way.
    if (Math.abs(offset.value) > CLEARLY) return letGo()
    const isSecond = now - lastTap < DOUBLE_TAP
    lastTap = isSecond ? -Infinity : now
    if (!isSecond) singleTap = setTimeout(tap, DOUBLE_TAP)
    const end = isSecond ? doubleTapped : settled
    glide(end(view(), fitted(index.value), size, grip), TURN)
  }

  function letGo() {
    const way = offset.value + (isAtEdge ? speed.x * 180 : 0)
    const next = index.value - Math.sign(offset.value)
    const turns = offset.value * way > 0 && Math.abs(way) > size.width * 0.4 && next >= 0 && next < count()
    if (turns) {
      offset.value -= Math.sign(offset.value) * (size.width + GAP)
      index.value = next
      glide(first(), TURN)
      return
    }
    const now = view()
    const isFlung = !offset.value && Math.hypot(speed.x, speed.y) > 0.1
    const flung = isFlung ? { ...now, x: now.x + speed.x * FLING, y: now.y + speed.y * FLING } : now
    glide(settled(flung, fitted(index.value), size, grip), isFlung ? FLING : TURN)
  }

  /** Moves everything to its place, fast at first; a finger stops it wherever it is. */
  function glide(target: View, pace: number) {
    cancelAnimationFrame(frame)
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    let last = performance.now()
    const step = (time: number) => {
      const part = isStill ? 1 : 1 - Math.exp(-Math.max(time - last, 0) / pace)
      last = time
      const now = view()
      for (const key of ['x', 'y', 'scale'] as const) now[key] += (target[key] - now[key]) * part
      offset.value -= offset.value * part
      gone.value -= gone.value * part
      const left = Math.abs(offset.value) + Math.hypot(target.x - now.x, target.y - now.y)
      if (left > 0.5 || Math.abs(target.scale - now.scale) > 0.01) frame = requestAnimationFrame(step)
      else arrive(target)
    }
    frame = requestAnimationFrame(step)
  }

  function arrive(target: View) {
    views[index.value] = { ...target }
    offset.value = 0
    gone.value = 0
    for (const at of views.keys()) if (at !== index.value) reset(at)
  }

  /** Beyond the first and the last picture the row gives way less and less. */
  function row() {
    const isAtEnd = offset.value > 0 ? index.value === 0 : index.value === count() - 1
    return offset.value * (isAtEnd ? RESISTANCE : 1)
  }

  onScopeDispose(() => {
    cancelAnimationFrame(frame)
    clearTimeout(singleTap)
  })

  return { views, row, gone, reset, on: { pointerdown, pointermove, pointerup, pointercancel: pointerup } }
}
