import type { Pass } from '@/platform/pictures'
import { isIOS } from '@/server/settings'
import {
  bmpSaveQuality,
  canvasQuality,
  fitEvenInto,
  gap_size_of_second_compress,
  gap_size_of_third_compress,
  newWH___first__compress,
  newWH___second__compress,
  newWH___size,
  newWH___third__compress,
  newWH___W,
  scaled,
  scaleTo,
  second_bmpSaveQuality,
  second_canvasQuality,
  second_zipCompressQuality,
  third_bmpSaveQuality,
  third_canvasQuality,
  third_zipCompressQuality,
  zipCompressQuality,
} from './sizes'

/** For a picture that goes along with a forward, or in a chat. */
export const forwardPasses = (): Pass[] => [
  {
    size: (picture) => scaled(picture, scaleTo(picture, newWH___W())),
    quality: isIOS() ? 0.99 : 0.98,
  },
]

/** For a picture that is published: none for a small one, which goes as it is. */
export function publishPasses({ size }: File): Pass[] {
  if (size <= newWH___size()) return []
  const quality = (canvas: number, bitmap: number, zip: number) =>
    (isIOS() ? zip : Math.min(canvas * 100, bitmap)) / 100
  const pass = (side: number, quality: number, enough?: number): Pass => ({
    size: (picture) => fitEvenInto(picture, side),
    quality,
    enough,
  })
  return [
    pass(
      newWH___first__compress(),
      quality(canvasQuality(), bmpSaveQuality(), zipCompressQuality()),
      gap_size_of_second_compress(),
    ),
    pass(
      newWH___second__compress(),
      quality(second_canvasQuality(), second_bmpSaveQuality(), second_zipCompressQuality()),
      gap_size_of_third_compress(),
    ),
    pass(newWH___third__compress(), quality(third_canvasQuality(), third_bmpSaveQuality(), third_zipCompressQuality())),
  ]
}

/** For a picture that only has to fit a width. */
export const noWiderThan = (widest: number, quality: number): Pass => ({
  size: ({ width, height }) =>
    width > widest ? { width: widest, height: Math.max(1, Math.floor((height * widest) / width)) } : { width, height },
  quality,
})
