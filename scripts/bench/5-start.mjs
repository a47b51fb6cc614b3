/** Slow 4G as browsers' own tools have it, in bytes and milliseconds. */
const SLOW_4G = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }
const RUNS = 5

/** What a reseller waits for every morning: the first card after the start, and after the first tap on the feed. */
export default async function start({ phone, signedIn }) {
  const known = await signedIn()
  const storageState = await known.page.context().storageState()
  await known.page.context().close()

  const starts = []
  const taps = []
  for (let run = 0; run < RUNS; run++) {
    const { page, devtools } = await phone({ storageState })
    await devtools.send('Network.emulateNetworkConditions', SLOW_4G)
    await page.addInitScript(() => {
      window.firstCard = (screen) =>
        new Promise((resolve) => {
          const look = () => {
            if (document.querySelector(`[data-screen=${screen}] article`)) resolve(performance.now())
            else requestAnimationFrame(look)
          }
          look()
        })
      window.started = window.firstCard('tab-dianpu')
    })
    await page.goto('/', { waitUntil: 'commit' })
    starts.push(await page.evaluate(() => window.started))
    await page.waitForLoadState('networkidle')
    taps.push(
      await page.locator('#defaultTab').evaluate(async (tab) => {
        const tapped = performance.now()
        tab.click()
        return (await window.firstCard('tab-kanxinkuan')) - tapped
      }),
    )
    await page.context().close()
  }
  const median = (times) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)]
  return [
    { what: 'First card after the start, on slow 4G', value: median(starts), unit: 'ms', limit: 2000 },
    { what: 'First card after the first tap on the feed, on slow 4G', value: median(taps), unit: 'ms', limit: 900 },
  ]
}
