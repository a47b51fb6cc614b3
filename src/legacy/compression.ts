import { longestSide, PASSES, SMALL } from '@/pictures/compress'
import { fitEvenInto, fitInto, scaleTo } from '@/pictures/sizes'
import { isIOS } from '@/platform/device'
import type { Size } from '@/platform/pictures'

/** How pictures are made smaller, value by value: sides in pixels, sizes in bytes. */

const [first, second, third] = PASSES

export const newWH___W = longestSide
export const newWH___H = () => 1280
export const newWH___size = () => SMALL

export const newWH___first__compress = () => (isIOS() ? first.ios : first.android).side
export const newWH___second__compress = () => (isIOS() ? second.ios : second.android).side
export const newWH___third__compress = () => (isIOS() ? third.ios : third.android).side

export const gap_size_of_first_compress = () => SMALL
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

/** "width:height:quality:scale", the fit as a text. */
export const newWH = (width: number, height: number, boxWidth: number, boxHeight: number) =>
  sizeText(fitInto({ width, height }, boxWidth, boxHeight), isIOS() ? 99 : 98, scaleTo({ width, height }, boxWidth))

export const newWH_0629 = (width: number, height: number, boxWidth: number, boxHeight: number) =>
  sizeText(fitEvenInto({ width, height }, boxWidth, boxHeight), 80, scaleTo({ width, height }, boxWidth))

const sizeText = ({ width, height }: Size, quality: number, scale: number) => [width, height, quality, scale].join(':')
