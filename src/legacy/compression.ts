/*
 * Gives the values of the shared compression settings one by one, and fits pictures into a box.
 * The sides, sizes and qualities come from `PASSES`, `SMALL` and `longestSide`, so a change there
 * shows here as well. Whatever depends on the system is looked up at each call. `newWH` and
 * `newWH_0629` share `fitText` and differ in how they round and in the quality they name.
 */
import { longestSide, PASSES, SMALL } from '@/pictures/compress'
import { fitEvenInto, fitInto, scaleTo } from '@/pictures/sizes'
import { isIOS } from '@/platform/device'

/** How pictures are made smaller, value by value: sides in pixels, as texts; sizes in bytes. */

const [first, second, third] = PASSES

export const newWH___W = () => String(longestSide())
export const newWH___H = () => '1280'
export const newWH___size = () => SMALL

const sideOf = ({ ios, android }: (typeof PASSES)[number]) => String((isIOS() ? ios : android).side)
export const newWH___first__compress = () => sideOf(first)
export const newWH___second__compress = () => sideOf(second)
export const newWH___third__compress = () => sideOf(third)

export const gap_size_of_first_compress = () => SMALL
/**
 * Each later pass takes as its gap the size that was enough for the pass before it.
 */
export const gap_size_of_second_compress = () => first.enough
export const gap_size_of_third_compress = () => second.enough
export const get_max_compressedOrClipedSize = () => 310 * 1024

export const canvasQuality = () => first.android.draw
export const second_canvasQuality = () => second.android.draw
export const third_canvasQuality = () => third.android.draw
export const bmpSaveQuality = () => first.android.save
export const second_bmpSaveQuality = () => second.android.save
export const third_bmpSaveQuality = () => third.android.save
export const zipCompressQuality = () => first.ios.zip
export const second_zipCompressQuality = () => second.ios.zip
export const third_zipCompressQuality = () => third.ios.zip

type Side = number | string

/** "width:height:quality:scale", the fit as a text. */
export const newWH = (width: Side, height: Side, boxWidth: Side, boxHeight: Side) =>
  fitText(fitInto, isIOS() ? 99 : 98, [width, height, boxWidth, boxHeight])

/**
 * Both sides come out even, except that a side of 1 stays 1. The quality is 80 on either system.
 */
export const newWH_0629 = (width: Side, height: Side, boxWidth: Side, boxHeight: Side) =>
  fitText(fitEvenInto, 80, [width, height, boxWidth, boxHeight])

function fitText(fit: typeof fitInto, quality: number, sides: [Side, Side, Side, Side]) {
  // The sides may be texts, as `newWH___W` gives them, and have to be numbers before anything is
  // calculated.
  const [width, height, boxWidth, boxHeight] = sides.map(Number) as [number, number, number, number]
  const fitted = fit({ width, height }, boxWidth, boxHeight)
  // The scale comes from the original sides and the box's width alone: 4000 × 3000 in a box 1024
  // wide gives 26.
  return [fitted.width, fitted.height, quality, scaleTo({ width, height }, boxWidth)].join(':')
}
