/** Enough to read an item's text before it goes on. */
const LOOK = 5000

/** From the tap on "转发朋友圈", with all nine pictures in view, to the last one in the gallery. */
export default async function save({ signedIn, MOBILE }) {
  const { page, devtools } = await signedIn()
  await page.locator('#defaultTab').click()
  // Set after the sign-in and the tap on the feed, and kept for both runs.
  await devtools.send('Network.emulateNetworkConditions', MOBILE)
  const cards = page
    .locator('[data-screen=tab-kanxinkuan] article')
    .filter({ has: page.getByRole('button', { name: '图片 9', exact: true }) })
  const scroller = page.locator('[data-screen=tab-kanxinkuan] .paged-scroller')

  // Opens the card's forward screen, stays there for `look` milliseconds after the ninth picture
  // shows, and times the saving. It ends on the feed again, where the next run has to begin.
  async function run(card, look) {
    await card.getByRole('button', { name: '转发' }).click()
    await page.getByRole('img', { name: '图片 9' }).waitFor()
    await page.waitForTimeout(look)
    let saved = 0
    // Listens before the tap, so that no download is missed, and resolves at the ninth.
    const last = new Promise((resolve) => page.on('download', () => ++saved === 9 && resolve()))
    const start = performance.now()
    await page.getByRole('button', { name: '转发朋友圈' }).click()
    await last
    const time = performance.now() - start
    // Both runs share the page: this run's counter must not go on into the next.
    page.removeAllListeners('download')
    await page.getByRole('button', { name: '取消' }).click()
    await page.goBack()
    await page.locator('[data-screen=tab-kanxinkuan_share]').waitFor({ state: 'detached' })
    return time
  }

  const seen = await run(cards.first(), LOOK)
  const first = await cards.first().getAttribute('id')
  // Scrolls until the last matching card is another one than the first, whose pictures the run
  // above has already loaded.
  while ((await cards.last().getAttribute('id')) === first) await scroller.evaluate((list) => list.scrollBy(0, 400))
  const atOnce = await run(cards.last(), 0)
  await page.context().close()
  return [
    { what: 'Saving nine pictures after a look at them, at 8 Mbit/s', value: seen, unit: 'ms', limit: 500 },
    { what: 'The same at once', value: atOnce, unit: 'ms' },
  ]
}
