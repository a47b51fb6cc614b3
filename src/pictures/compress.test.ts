/*
 * Checks the sizes, qualities and byte limits that the passes give, without drawing anything.
 * `drawn` calls each pass's `fit` with plain dimensions, so the file's content is irrelevant and
 * only its byte count decides whether a pass without `fit` comes first. Unless the user agent says
 * iPhone, the Android figures are expected.
 */
import { expect, test, vi } from 'vitest'
import type { Pass } from '@/platform/pictures'
import { forwardPasses, publishPasses } from './compress'

const KB = 1024
const picture = (size: number) => new File([new Uint8Array(size)], 'IMG_1.jpg')

/** What the passes make of a picture of that size. */
const drawn = (passes: Pass[], width: number, height: number) =>
  passes.map(({ fit, enough }) => fit && [...Object.values(fit({ width, height })), enough])

test('a picture to publish is drawn until it is small enough, a small one only if it can’t stay as it is', () => {
  expect(drawn(publishPasses(picture(350 * KB)), 3000, 4000)).toMatchObject([
    undefined,
    [960, 1280, 0.92, 350 * KB],
    {},
    {},
  ])
  // One byte more, and the untouched pass is gone. The 1280 box shrinks 4000 by 0.32, which makes
  // 3000 into 960.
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

test.each([
  [1080, 15000, 720, 10000],
  [12000, 600, 12000, 600],
  // Not that long.
  [1000, 3000, 426, 1280],
  // More than an iPhone draws.
  [750, 30000, 642, 25690],
])('a chart of %i × %i becomes %i × %i: it loses quality before it can’t be read', (width, height, ...size) => {
  // 1000 × 3000 is exactly 1 to 3 and so not long: 426.67 rounds to 427, then drops to the even
  // 426. For 750 × 30000 the pixel limit shrinks more than 720 / 750 would.
  const [first, , last] = drawn(publishPasses(picture(9e6)), width, height)
  expect(first!.slice(0, 2)).toEqual(size)
  expect(last![2]).toBeLessThan(first![2]!)
})

test('a picture for a forward is scaled by whole percents, unless it is there to be read', () => {
  // 1024 / 2000 is 51.2 %, rounded to 51 before scaling, hence 1020 and not 1024.
  expect(drawn(forwardPasses(), 2000, 1500)).toEqual([[1020, 765, 0.98, undefined]])
  expect(drawn(forwardPasses(), 1080, 15000)).toEqual([[720, 10000, 0.8, undefined]])
})
