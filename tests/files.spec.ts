import { expect, test } from './modules'

test('downloads go after a few days, other files stay', async ({ load, page }) => {
  const before = await load('files')
  await before.evaluate(async ({ files }) => {
    for (const path of ['_downloads/picture.jpg', '_doc/avatar.jpg']) await files.write(path, new Blob(['some']))
  })
  const kept = async () => {
    const now = await load('files')
    await now.evaluate(({ files }) => files.write('_doc/other.jpg', new Blob(['some'])))
    await page.waitForTimeout(200)
    const paths = ['_downloads/picture.jpg', '_doc/avatar.jpg']
    return now.evaluate(
      ({ files }, paths) => Promise.all(paths.map(async (path) => (await files.read(path))?.size)),
      paths,
    )
  }

  await page.clock.setFixedTime(Date.now() + 2 * 86_400_000)
  expect(await kept()).toEqual([4, 4])
  await page.clock.setFixedTime(Date.now() + 4 * 86_400_000)
  expect(await kept()).toEqual([undefined, 4])
})
