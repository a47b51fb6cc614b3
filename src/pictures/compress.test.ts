import { expect, test, vi } from 'vitest'
import type { Pass } from '@/platform/pictures'
import { forwardPasses, publishPasses } from './compress'

const KB = 1024
const picture = (size: number) => new File([new Uint8Array(size)], 'IMG_1.jpg')

/** What the passes make of a picture of that size. */
const drawn = (passes: Pass[], width: number, height: number) =>
  passes.map(({ size, quality, enough }) => [...Object.values(size({ width, height })), quality, enough])

test('a picture to publish is drawn until it is small enough, a small one not at all', () => {
  expect(publishPasses(picture(350 * KB))).toEqual([])
  expect(drawn(publishPasses(picture(350 * KB + 1)), 3000, 4000)).toEqual([
    [960, 1280, 0.92, 350 * KB],
    [720, 960, 0.92, 370 * KB],
    [720, 960, 0.8, undefined],
  ])
})

test('an iPhone keeps more pixels and lowers the quality instead', () => {
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  expect(drawn(publishPasses(picture(9e6)), 3000, 4000)).toEqual([
    [960, 1280, 0.99, 350 * KB],
    [960, 1280, 0.9, 370 * KB],
    [768, 1024, 0.8, undefined],
  ])
  vi.unstubAllGlobals()
})

test('a picture for a forward is scaled by whole percents', () => {
  expect(drawn(forwardPasses(), 2000, 1500)).toEqual([[1020, 765, 0.98, undefined]])
})
