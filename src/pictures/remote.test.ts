/*
 * Checks what `loadPicture` returns and what it leaves in the cache, with a map in place of the
 * stored files. `serve` replaces image decoding and `fetch`, and both the image element and
 * `fetch` note their use in `requests`. The address is returned before the cache is filled, so
 * tests that look at the kept file have to wait for it first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { cachePath } from './cache'
import { loadPicture } from './remote'

/**
 * `vi.mock` is moved above the imports, so the map its factory uses has to be hoisted as well.
 */
const kept = vi.hoisted(() => new Map<string, Blob>())
vi.mock('@/platform/files', () => ({
  files: {
    read: async (path: string) => kept.get(path),
    write: async (path: string, file: Blob) => kept.set(path, file),
  },
}))

const ADDRESS = 'http://pictures/1.jpg'
const PICTURE = 'GIF89a'
let requests: string[]

/** A server that shows the picture, and one that then also hands out its file. */
function serve({ shows, gives }: { shows: boolean; gives: boolean }) {
  const decoded = (isPicture: boolean) => (isPicture ? Promise.resolve({ close() {} }) : Promise.reject(new Error()))
  // Only a file with exactly this text decodes; any other content counts as a broken picture.
  vi.stubGlobal('createImageBitmap', async (file: Blob) => decoded((await file.text()) === PICTURE))
  vi.stubGlobal(
    'Image',
    class {
      decode() {
        requests.push('shown')
        return decoded(shows)
      }
    },
  )
  vi.stubGlobal('fetch', async () => {
    requests.push('fetched')
    return new Response(PICTURE, { status: gives ? 200 : 500 })
  })
}

beforeEach(() => {
  // Emptied rather than replaced, because the mocked `files` holds on to this one map.
  kept.clear()
  requests = []
  vi.stubGlobal('location', { protocol: 'http:' })
  vi.spyOn(console, 'log').mockImplementation(() => {})
})

test('a kept picture is shown without a request', async () => {
  serve({ shows: true, gives: true })
  kept.set(cachePath(ADDRESS), new Blob([PICTURE]))
  expect(await loadPicture(ADDRESS)).toMatch(/^blob:/)
  expect(requests).toEqual([])
})

test.each([
  ['is kept for the next time', { shows: true, gives: true }, ADDRESS, PICTURE],
  [
    'that can’t be fetched is shown all the same, and leaves nothing',
    { shows: true, gives: false },
    ADDRESS,
    undefined,
  ],
  ['that doesn’t exist shows nothing and leaves nothing', { shows: false, gives: true }, undefined, undefined],
])('a new picture %s', async (_, server, shown, file) => {
  serve(server)
  expect(await loadPicture(ADDRESS)).toBe(shown)
  // The download runs on unawaited after the address is returned; a timer turn lets its promises
  // finish before the cache is read.
  await new Promise((resolve) => setTimeout(resolve))
  expect(await kept.get(cachePath(ADDRESS))?.text()).toBe(file)
})

test('a kept file that is no picture is fetched anew', async () => {
  serve({ shows: true, gives: true })
  // The file is there but doesn't decode, so the result is the address instead of a blob URL, and
  // the download overwrites the entry.
  kept.set(cachePath(ADDRESS), new Blob(['<html>']))
  expect(await loadPicture(ADDRESS)).toBe(ADDRESS)
  await vi.waitFor(async () => expect(await kept.get(cachePath(ADDRESS))?.text()).toBe(PICTURE))
})
