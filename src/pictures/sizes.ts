import type { Size } from '@/platform/pictures'

/** The picture's size inside a box, never enlarged. */
export function fitInto({ width, height }: Size, boxWidth: number, boxHeight = boxWidth): Size {
  const shrink = Math.min(1, width / height >= boxWidth / boxHeight ? boxWidth / width : boxHeight / height)
  return { width: side(width * shrink), height: side(height * shrink) }
}

const side = (length: number) => Math.max(1, Math.round(length))

/** The same with even sides. */
export function fitEvenInto(picture: Size, boxWidth: number, boxHeight = boxWidth): Size {
  const { width, height } = fitInto(picture, boxWidth, boxHeight)
  return { width: even(width), height: even(height) }
}

const even = (length: number) => Math.max(1, length - (length % 2))

/** In percent, what brings the longer side to the length; 100 for a shorter one. */
export const scaleTo = ({ width, height }: Size, length: number) =>
  Math.min(100, Math.round((length / Math.max(width, height)) * 100))

export const scaled = ({ width, height }: Size, percent: number): Size => ({
  width: side((width * percent) / 100),
  height: side((height * percent) / 100),
})
