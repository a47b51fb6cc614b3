/*
 * Browser tests that load one client module at a time and call it inside the page through
 * `evaluate`. Two drive the file store, with the page's clock moved by hand to reach expiry and
 * timeouts; the last follows saved files out as browser downloads.
 */
import { expect, test } from './modules'

test('downloads go after a few days, also while the client stays open; other files stay', async ({ load, page }) => {
  const client = await load('files')
  await client.evaluate(async ({ files }) => {
    for (const path of ['_downloads/picture.jpg', '_doc/avatar.jpg']) await files.write(path, new Blob(['some']))
  })
  // Writes an unrelated file first, so the store is used after each change of the clock, then
  // gives both sizes; a file that is gone gives undefined.
  const kept = async () => {
    await client.evaluate(({ files }) => files.write('_doc/other.jpg', new Blob(['some'])))
    await page.waitForTimeout(200)
    const paths = ['_downloads/picture.jpg', '_doc/avatar.jpg']
    return client.evaluate(
      ({ files }, paths) => Promise.all(paths.map(async (path) => (await files.read(path))?.size)),
      paths,
    )
  }

  await page.clock.setFixedTime(Date.now() + 2 * 86_400_000)
  // 'some' is 4 bytes, so 4 means still there: after two days both are, after four only the
  // avatar.
  expect(await kept()).toEqual([4, 4])
  await page.clock.setFixedTime(Date.now() + 4 * 86_400_000)
  await expect.poll(kept).toEqual([undefined, 4])
})

test('a database that doesn’t answer holds nobody up for long, and is used again once it does', async ({
  load,
  page,
}) => {
  const path = '_doc/avatar.jpg'
  await (await load('files')).evaluate(({ files }, path) => files.write(path, new Blob(['some'])), path)

  // Init scripts run from the next page load on, so the write above still reached the real
  // database.
  await page.addInitScript(() => {
    const open = indexedDB.open.bind(indexedDB)
    // Stays without a result until `answer` opens the real database, copies its result here and
    // calls the handler the client has set.
    const late = {} as IDBOpenDBRequest
    const answer = () => {
      const request = open('files')
      request.onsuccess = (event) => {
        Object.assign(late, { result: request.result })
        late.onsuccess!(event)
      }
    }
    Object.assign(window, { answer })
    indexedDB.open = () => late
  })
  await page.clock.install()
  const client = await load('files')
  const read = () => client.evaluate(async ({ files }, path) => (await files.read(path))?.size, path)
  const first = read()
  await page.clock.runFor(3000)
  expect(await first).toBe(undefined)
  // The limit is for all nine writes together, so they can't each wait out the silent database.
  const waited = await client.evaluate(async ({ files }) => {
    const start = Date.now()
    for (const name of '123456789') await files.write(name, new Blob([name]))
    return Date.now() - start
  })
  expect(waited).toBeLessThan(3000)
  expect(await client.evaluate(async ({ files }) => (await files.read('9'))?.size)).toBe(1)

  // The 4 bytes stored before the reload can only come from the real database.
  await page.evaluate('answer()')
  await expect.poll(read).toBe(4)
})

test('all that is saved for the phone’s gallery gets there, in order, however much at once', async ({ load, page }) => {
  const saved: string[] = []
  page.on('download', (file) => saved.push(file.suggestedFilename()))
  const names = Array.from({ length: 21 }, (_, index) => `${index}.jpg`)
  const gallery = await load('gallery')
  await gallery.evaluate(
    ({ saveFile }, names) => Promise.all(names.map((name) => saveFile(new File([name], name)))),
    names,
  )
  await expect.poll(() => saved).toEqual(names)
})
