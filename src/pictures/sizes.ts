import { MOST_PIXELS, type Size } from '@/platform/pictures'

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

/** A size chart, or all of an item's details in one picture: made to fit a box, it would be too thin to read. */
export const isLong = ({ width, height }: Size) => Math.max(width, height) > 3 * Math.min(width, height)

/** A phone's width. */
const READABLE = 720

/** The size of a long picture whose short side can be read. */
export function fitToRead({ width, height }: Size): Size {
  const shrink = Math.min(1, READABLE / Math.min(width, height), Math.sqrt(MOST_PIXELS / (width * height)))
  return { width: side(width * shrink), height: side(height * shrink) }
}
