import { isIOS } from '@/platform/device'
import type { Pass } from '@/platform/pictures'
import { fitEvenInto, fitToRead, isLong, scaled, scaleTo } from './sizes'

const KB = 1024

/** A picked picture up to this size is taken as it is. */
export const SMALL = 350 * KB

/**
 * A picture to publish goes through them until it is small enough. Android draws it into a square box at a quality of 0
 * to 1 and saves the drawing at one of 1 to 100; iOS compresses it at one of 1 to 100. A long one only loses quality.
 */
export const PASSES = [
  { android: { side: 1280, draw: 1, save: 92 }, ios: { side: 1280, zip: 99 }, long: 0.92, enough: 350 * KB },
  { android: { side: 960, draw: 1, save: 92 }, ios: { side: 1280, zip: 90 }, long: 0.8, enough: 370 * KB },
  { android: { side: 960, draw: 0.8, save: 92 }, ios: { side: 1024, zip: 80 }, long: 0.6 },
] as const

/** The longer side of a picture that goes through one pass only. */
export const longestSide = () => (isIOS() ? 1280 : 1024)

const AS_IT_IS: Pass = {}

/** For a picture that is published: a small one goes as it is, where it can. */
export function publishPasses({ size }: File): Pass[] {
  const drawn = PASSES.map(({ android, ios, long, ...pass }): Pass => {
    const side = isIOS() ? ios.side : android.side
    const quality = isIOS() ? ios.zip / 100 : Math.min(android.draw, android.save / 100)
    return {
      ...pass,
      fit: (picture) =>
        isLong(picture) ? { ...fitToRead(picture), quality: long } : { ...fitEvenInto(picture, side), quality },
    }
  })
  return size <= SMALL ? [AS_IT_IS, ...drawn] : drawn
}

/** For a picture that goes along with a forward, or in a chat. */
export const forwardPasses = (): Pass[] => [
  {
    fit: (picture) =>
      isLong(picture)
        ? { ...fitToRead(picture), quality: 0.8 }
        : { ...scaled(picture, scaleTo(picture, longestSide())), quality: isIOS() ? 0.99 : 0.98 },
  },
]

/** For a picture that only has to fit a width. */
export const noWiderThan = (widest: number, quality: number): Pass => ({
  fit: ({ width, height }) =>
    width > widest
      ? { width: widest, height: Math.max(1, Math.floor((height * widest) / width)), quality }
      : { width, height, quality },
})
