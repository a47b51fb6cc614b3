import type { Size } from '@/platform/pictures'

/** A picture on the stage: its middle against the middle of the stage, and its size against the fitted one. */
export interface View {
  x: number
  y: number
  scale: number
}

/** A picture narrower than this part of the stage once it fits is too tall to be read that way. */
const NARROW = 0.6
/** Against the first view. */
const DOUBLE_TAP_ZOOM = 2.5
const MOST_ZOOM = 4

export const between = (low: number, value: number, high: number) => Math.min(Math.max(value, low), high)

/** The size at which the whole picture is seen. */
export function fit(picture: Size, stage: Size): Size {
  const ratio = Math.min(stage.width / picture.width, stage.height / picture.height)
  return { width: picture.width * ratio, height: picture.height * ratio }
}

/** How far the picture can go from the middle before its edge leaves the edge of the stage. */
export function room(fitted: Size, stage: Size, scale: number) {
  return {
    x: Math.max(0, (fitted.width * scale - stage.width) / 2),
    y: Math.max(0, (fitted.height * scale - stage.height) / 2),
  }
}

/** How a picture is first seen: whole, or a tall one by its full width from the top. */
export function home(fitted: Size, stage: Size): View {
  const scale = fitted.width < stage.width * NARROW ? stage.width / fitted.width : 1
  return { x: 0, y: room(fitted, stage, scale).y, scale }
}

/** Scales about a point that stays where it is. */
export function zoom(view: View, scale: number, point: { x: number; y: number }): View {
  const ratio = scale / view.scale
  return { x: point.x - (point.x - view.x) * ratio, y: point.y - (point.y - view.y) * ratio, scale }
}

/** The nearest view that leaves no needless gap at an edge, about a point that stays where it can. */
export function settled(view: View, fitted: Size, stage: Size, point = { x: 0, y: 0 }): View {
  const first = home(fitted, stage)
  if (view.scale < Math.min(first.scale, 1)) return first
  const near = zoom(view, Math.min(view.scale, first.scale * MOST_ZOOM), point)
  const free = room(fitted, stage, near.scale)
  return { x: between(-free.x, near.x, free.x), y: between(-free.y, near.y, free.y), scale: near.scale }
}

/** What a double tap shows: the point at close range, or the first view again. */
export function doubleTapped(view: View, fitted: Size, stage: Size, point: { x: number; y: number }): View {
  const first = home(fitted, stage)
  const isNear = view.scale > first.scale * 1.05
  return isNear ? first : settled(zoom(view, first.scale * DOUBLE_TAP_ZOOM, point), fitted, stage)
}
