/*
 * Makes nine large photos, hands them to the editor's file chooser and watches the page's frames
 * until the ninth is shown, then times the saving. The picking runs on the slowed processor that
 * the page was opened with, the saving at full speed on a slowed network. The saving time is
 * divided by the time its requests took, which leaves what the client adds around them.
 */
import sharp from 'sharp'

/** A product with nine photos as phones take them: picked, and saved. */
export default async function publish({ signedIn, MOBILE, dataDir }) {
  const { page, devtools } = await signedIn()
  await page.evaluate(() => void window.client.openPage('fabu_shangpin', 'newSp', { dw: 'sp' }))
  await page.getByLabel('描述').fill('羊毛大衣')
  await page.getByRole('button', { name: '添加图片' }).click()
  // Waits for the event before the tap that causes it, and is awaited further down: awaiting it
  // here would never get to that tap.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从相册中选择' }).click()

  // The photos are finished before the frames are recorded, so that making them does not slow what
  // is measured.
  const photos = await Promise.all(Array.from({ length: 9 }, (_, at) => photo(at, dataDir)))
  // Not awaited yet: it ends with the ninth picture, which comes after setFiles. A blocked page
  // draws no frame, so the largest gap is the longest standstill.
  const frames = page.evaluate(
    () =>
      new Promise((resolve) => {
        const times = []
        let last = performance.now()
        const next = (now) => {
          times.push(now - last)
          last = now
          if (document.querySelector('img[alt="图片 9"]')) resolve(times)
          else requestAnimationFrame(next)
        }
        requestAnimationFrame(next)
      }),
  )
  await (await chooser).setFiles(photos)
  const picking = await frames

  // It is the waiting between the answers that counts here, not the phone's processor.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await devtools.send('Network.emulateNetworkConditions', MOBILE)
  const answers = []
  page.on('requestfinished', (request) => {
    // Here responseEnd counts from the request's own start, so it is a duration. With 10 seconds
    // of requests, a saving of 12 gives 1.2 and stays within the limit.
    if (request.method() === 'POST') answers.push(request.timing().responseEnd)
  })
  const saving = await page.getByRole('button', { name: '完成' }).evaluate(
    (button) =>
      new Promise((resolve) => {
        const start = performance.now()
        const look = () => {
          if (document.body.textContent.includes('发布成功')) resolve(performance.now() - start)
          else requestAnimationFrame(look)
        }
        button.click()
        look()
      }),
  )
  await page.context().close()
  return [
    { what: 'Longest standstill while nine photos are picked', value: Math.max(...picking), unit: 'ms', limit: 100 },
    {
      what: 'Saving them, against its requests alone',
      value: saving / answers.reduce((sum, time) => sum + time, 0),
      unit: 'times',
      limit: 1.3,
    },
  ]
}

/** 12 megapixels, with something to see at every place. */
async function photo(seed, folder) {
  const [width, height] = [4000, 3000]
  // The seeds 0 to 8 give a mean from 100 to 180, so the nine photos differ.
  const noise = { type: 'gaussian', mean: 100 + seed * 10, sigma: 40 }
  const grain = await sharp({ create: { width: 400, height: 300, channels: 3, background: '#000', noise } })
    .png()
    .toBuffer()
  const path = `${folder}/${seed}.jpg`
  await sharp(grain).resize(width, height).jpeg({ quality: 90 }).toFile(path)
  return path
}
