/*
 * Checks fetching through the cache and saving to the gallery, with files, album, dialogs and
 * server all replaced by plain maps and arrays. A picture here is any text that begins with "GIF".
 * The tests read the outcome from `kept`, `saved` and `asked`, which are emptied before each one.
 * The last test runs on fake timers, as it depends on how fetches, answers and the one-minute
 * limit overlap.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { cachePath, fetchPicture, jpegRendition } from './cache'
import { savePictures, saveToGallery } from './savePictures'

const kept = new Map<string, File>()
const saved: string[] = []
// The factories run before the constants of this module are set, so they may touch `kept`, `saved`
// and `answers` only inside functions that are called later.
vi.mock('@/platform/files', () => ({
  files: {
    read: async (path: string) => kept.get(path),
    write: async (path: string, content: Blob) => {
      const file = new File([content], path)
      kept.set(path, file)
      return file
    },
    remove: async (path: string) => kept.delete(path),
  },
}))
vi.mock('@/platform/isPicture', () => ({ isPicture: async (file: File) => (await file.text()).startsWith('GIF') }))
vi.mock('@/platform/gallery', () => ({
  openAlbum: () => ({ add: async (file: File) => saved.push(await file.text()), close: async () => true }),
}))
vi.mock('@/platform/dialogs', () => ({
  waiting: () => ({ title() {}, close() {}, end: async () => {} }),
  showUnasked: (show: () => unknown) => show(),
  // The answer takes 90 seconds, longer than the minute after which the next item may begin, so
  // the last test notices if the limit still runs during the question. With no answer left it is
  // 0, which cancels.
  confirm: () => new Promise((resolve) => setTimeout(() => resolve(answers.pop() ?? 0), 90_000)),
}))

/** What the user says when they are asked whether to try again. */
const answers: number[] = []

/** What the server answers by address; everything else is not there. */
let server: Record<string, string> = {}
const asked: string[] = []
beforeEach(() => {
  kept.clear()
  // Shortened in place, since the mocks keep pushing into these same arrays.
  saved.length = asked.length = 0
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address)
    return new Response(server[address], { status: address in server ? 200 : 404 })
  })
})

test('a picture is fetched once', async () => {
  server = { 'http://s/a?w': 'GIF8 a' }
  await fetchPicture('http://s/a?w')
  expect(await (await fetchPicture('http://s/a?w')).text()).toBe('GIF8 a')
  expect(asked).toEqual(['http://s/a?w'])
})

test('what the browser cannot read comes as JPEG, with its watermark', async () => {
  const rendition = 'http://s/a?imageView2/3/w/2000/h/2000/format/jpg/q/100|w'
  server = { 'http://s/a?w': '1234ftypheic', [rendition]: 'GIF8 a' }
  expect(await (await fetchPicture('http://s/a?w')).text()).toBe('GIF8 a')
  expect(jpegRendition('http://s/a')).toBe('http://s/a?imageView2/3/w/2000/h/2000/format/jpg/q/100')
  expect(jpegRendition('http://s/a?NaN')).toBe(jpegRendition('http://s/a'))
})

test('a failed picture leaves nothing, and neither does a page that answers in its place', async () => {
  server = {}
  await expect(fetchPicture('http://s/a')).rejects.toThrow('404')
  // Every address that could be tried answers with status 200, so only the content can make the
  // fetch fail.
  server = Object.fromEntries(
    ['http://s/a', jpegRendition('http://s/a'), jpegRendition(jpegRendition('http://s/a'))].map((address) => [
      address,
      'Log in',
    ]),
  )
  await expect(fetchPicture('http://s/a')).rejects.toThrow()
  expect([...kept.keys()]).toEqual([])
})

test('saving goes on past a failure, keeps the numbers, and tells what is missing', async () => {
  server = { 'http://s/1': 'GIF8 1', 'http://s/3': '<html>Log in', 'http://s/4': 'GIF8 4' }
  const told: string[] = []
  const lost = await savePictures(['http://s/1', '', 'http://s/3', 'http://s/4', ''], {
    tell: (title) => told.push(title),
  })
  // Numbers count from 1 and include the empty addresses, so the picture at index 2 is 3; the
  // empty ones are neither told nor lost.
  expect(lost).toEqual([3])
  expect(told).toEqual(['图片 1 已保存至相册', '图片 3 保存至相册失败', '图片 4 已保存至相册'])
  expect(saved).toEqual(['GIF8 1', 'GIF8 4'])
  // Without a `fetch` of its own, saving leaves nothing in the cache.
  expect(kept.has(cachePath('http://s/1'))).toBe(false)
})

test('the next item’s pictures wait for all of the one before, unless none of those has come for a minute', async () => {
  vi.useFakeTimers()
  const begun: string[] = []
  const save = (pictures: string, comes: boolean) =>
    saveToGallery(pictures.split(' '), {
      title: '',
      async fetch(picture) {
        // Noted before the wait, so `begun` holds the order in which fetches start, not end.
        begun.push(picture)
        await new Promise((resolve) => setTimeout(resolve, 40_000))
        if (!comes) throw new Error('lost')
        return new File([picture], picture)
      },
    })
  answers.push(1)
  const items = [
    save('again', false),
    save('slow1 slow2 slow3', true),
    save('lost1 lost2 lost3', false),
    save('next', true),
  ]
  // "again" fails at 40 s, is retried at 130 s, and the second question ends at 260 s. The slow
  // ones take until 380 s, each arrival starting the minute anew. "lost1" and "lost2" begin at 380
  // s and 420 s; at 440 s the minute is over and "next" starts, before "lost3" at 460 s. The last
  // question ends at 590 s, just inside these 600.
  await vi.advanceTimersByTimeAsync(600_000)
  expect(begun).toEqual(['again', 'again', 'slow1', 'slow2', 'slow3', 'lost1', 'lost2', 'next', 'lost3'])
  expect(await Promise.all(items)).toEqual([[1], [], [1, 2, 3], []])
  vi.useRealTimers()
})
