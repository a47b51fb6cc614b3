import { expect, test } from './modules'

test('downloads go after a few days, also while the client stays open; other files stay', async ({ load, page }) => {
  const client = await load('files')
  await client.evaluate(async ({ files }) => {
    for (const path of ['_downloads/picture.jpg', '_doc/avatar.jpg']) await files.write(path, new Blob(['some']))
  })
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
  expect(await kept()).toEqual([4, 4])
  await page.clock.setFixedTime(Date.now() + 4 * 86_400_000)
  await expect.poll(kept).toEqual([undefined, 4])
})
