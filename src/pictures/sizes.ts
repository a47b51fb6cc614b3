import type { Size } from '@/platform/pictures'
import { isIOS } from '@/server/settings'

/** How pictures are made smaller before they are uploaded or handed on: sizes in bytes, sides in pixels. */

const perSystem = (android: number, ios: number) => () => (isIOS() ? ios : android)
const KB = 1024

/** The box of the single-pass compressions. */
export const newWH___W = perSystem(1024, 1280)
/** A picked picture up to this size is taken as it is. */
export const newWH___size = () => 350 * KB

/** What a pass may leave; a larger result goes through the next pass. */
export const gap_size_of_second_compress = () => 350 * KB
export const gap_size_of_third_compress = () => 370 * KB

/** The square box of each pass. */
export const newWH___first__compress = () => 1280
export const newWH___second__compress = perSystem(960, 1280)
export const newWH___third__compress = perSystem(960, 1024)

/** Android draws at a quality of 0 to 1 and saves at one of 1 to 100; iOS compresses at one of 1 to 100. */
export const canvasQuality = () => 1
export const second_canvasQuality = () => 1
export const third_canvasQuality = () => 0.8
export const bmpSaveQuality = () => 92
export const second_bmpSaveQuality = () => 92
export const third_bmpSaveQuality = () => 92
export const zipCompressQuality = () => 99
export const second_zipCompressQuality = () => 90
export const third_zipCompressQuality = () => 80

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
