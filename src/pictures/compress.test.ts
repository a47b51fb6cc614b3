import { beforeEach, expect, test, vi } from 'vitest'
import { type Size, toJpeg } from '@/platform/pictures'
import { compress, forwardPasses, publishPasses } from './compress'

const KB = 1024
const picture = (size: number) => new File([new Uint8Array(size)], 'IMG_1.jpg')

/** The decoded picture, and what its passes leave. */
let decoded: Size
let results: number[]
vi.mock('@/platform/pictures', () => ({
  decode: async () => ({ ...decoded, close() {} }),
  toJpeg: vi.fn(async () => new Blob([new Uint8Array(results.shift()!)])),
}))
const drawn = () => vi.mocked(toJpeg).mock.calls.map(([, { width, height }, quality]) => [width, height, quality])

beforeEach(() => {
  vi.clearAllMocks()
  vi.unstubAllGlobals()
  decoded = { width: 3000, height: 4000 }
})

test.each([
  { name: 'small enough as it is', size: 350 * KB, results: [], passes: [] },
  { name: 'enough after one pass', size: 350 * KB + 1, results: [350 * KB], passes: [[960, 1280, 0.92]] },
  {
    name: 'after two',
    size: 9e6,
    results: [350 * KB + 1, 370 * KB],
    passes: [
      [960, 1280, 0.92],
      [720, 960, 0.92],
    ],
  },
  {
    name: 'the third counts whatever it leaves',
    size: 9e6,
    results: [9e5, 9e5, 9e5],
    passes: [
      [960, 1280, 0.92],
      [720, 960, 0.92],
      [720, 960, 0.8],
    ],
  },
])('a picture to publish: $name', async ({ size, results: left, passes }) => {
  results = [...left]
  const file = picture(size)
  expect((await compress(file, publishPasses(file))).size).toBe(left.at(-1) ?? size)
  expect(drawn()).toEqual(passes)
})

test('an iPhone keeps more pixels and lowers the quality instead', async () => {
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  results = [9e5, 9e5, 9e5]
  await compress(picture(9e6), publishPasses(picture(9e6)))
  expect(drawn()).toEqual([
    [960, 1280, 0.99],
    [960, 1280, 0.9],
    [768, 1024, 0.8],
  ])
})

test('a picture for a forward is scaled by whole percents', async () => {
  decoded = { width: 2000, height: 1500 }
  results = [1]
  await compress(picture(1), forwardPasses())
  expect(drawn()).toEqual([[1020, 765, 0.98]])
})
