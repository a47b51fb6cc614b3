/*
 * Signs in once, keeps that browser state, and starts the client from it in a new context for each
 * run. Within a run the order matters: the first visit finds an empty browser cache, and the later
 * start, the feed and the editor build on what it left there. The result gives the median of each
 * figure over the runs.
 */
import { readdirSync } from 'node:fs'

/** Slow 4G as browsers' own tools have it, in bytes and milliseconds. */
const SLOW_4G = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }
const RUNS = 5

/** What a reseller waits for every morning: the first card after the start, then what they open first. */
export default async function start({ phone, signedIn }) {
  const known = await signedIn()
  // A start keeps what the next one asks ahead.
  await known.page.reload({ waitUntil: 'networkidle' })
  // Cookies and local storage go along to the runs, the browser's file cache does not.
  const storageState = await known.page.context().storageState()
  await known.page.context().close()

  const runs = []
  for (let run = 0; run < RUNS; run++) {
    const { page, devtools } = await phone({ storageState })
    await devtools.send('Network.emulateNetworkConditions', SLOW_4G)
    await page.addInitScript(() => {
      window.seen = (selector) =>
        new Promise((resolve) => {
          const look = () => {
            if (document.querySelector(selector)) resolve(performance.now())
            else requestAnimationFrame(look)
          }
          look()
        })
      // The search begins with the document, so the time does not depend on when the test asks for
      // it. The script runs anew at each navigation, and performance.now() counts from there.
      window.started = window.seen('[data-screen=tab-dianpu] article')
    })
    const firstCard = async () => {
      // Returns as soon as the new document is in place; the wait for a quiet network comes after
      // the time is taken, so that the next start finds the caches filled.
      await page.goto('/', { waitUntil: 'commit' })
      const time = await page.evaluate(() => window.started)
      await page.waitForLoadState('networkidle')
      return time
    }
    const first = await firstCard()
    const later = await firstCard()
    const feed = await page.locator('#defaultTab').evaluate(async (tab) => {
      const tapped = performance.now()
      tab.click()
      return (await window.seen('[data-screen=tab-kanxinkuan] article')) - tapped
    })
    // Loads the page afresh, so that the editor is opened from the start screen and not from the
    // feed.
    await firstCard()
    const editor = await page.evaluate(async () => {
      // Leaves in the list just the files asked for from the tap on.
      performance.clearResourceTimings()
      const tapped = performance.now()
      window.client.openPage('fabu_shangpin', 'newSp', { dw: 'sp' })
      const time = (await window.seen('[data-screen=fabu_shangpin_] textarea')) - tapped
      const files = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/assets/'))
      return { time, files: files.length }
    })
    runs.push({ first, later, feed, editor: editor.time, files: editor.files })
    await page.context().close()
  }

  // With five runs this is index 2: 900, 950, 1000, 1400 and 3000 give 1000, so one slow run does
  // not count. Each figure is sorted by itself, and two medians may come from different runs.
  const median = (figure) => runs.map((run) => run[figure]).sort((a, b) => a - b)[Math.floor(RUNS / 2)]
  const files = readdirSync('build/client/assets').filter((name) => !name.endsWith('.br'))
  return [
    { what: 'First card at the first visit, on slow 4G', value: median('first'), unit: 'ms', limit: 2000 },
    { what: 'First card at every later start', value: median('later'), unit: 'ms' },
    { what: 'First card after the first tap on the feed', value: median('feed'), unit: 'ms', limit: 900 },
    { what: 'The item editor, opened for the first time', value: median('editor'), unit: 'ms' },
    { what: 'Files that it needs', value: median('files'), unit: 'files' },
    { what: 'Files of the whole client', value: files.length, unit: 'files' },
  ]
}
