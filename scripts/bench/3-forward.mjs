/** From the tap on "转发" to the last of nine pictures, against what the server alone takes for them. */
export default async function forward({ signedIn, memory }) {
  const { page, devtools } = await signedIn()
  // It is the waiting between the answers that counts here, not the phone's processor.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await page.locator('#defaultTab').click()
  const cards = page
    .locator('[data-screen=tab-kanxinkuan] article')
    .filter({ has: page.getByRole('button', { name: '图片 9', exact: true }) })

  /** Milliseconds from the tap to the ninth picture, by the page's own clock. */
  const run = (card) =>
    card.getByRole('button', { name: '转发' }).evaluate(
      (button) =>
        new Promise((resolve) => {
          const start = performance.now()
          const look = () => {
            const last = document.querySelector('[data-screen=tab-kanxinkuan_share] img[alt="图片 9"]')
            if (last?.complete && last.naturalWidth) resolve(performance.now() - start)
            else requestAnimationFrame(look)
          }
          button.click()
          look()
        }),
    )
  const leave = async () => {
    await page.goBack()
    await page.locator('[data-screen=tab-kanxinkuan_share]').waitFor({ state: 'detached' })
  }

  const seen = cards.first()
  await seen.waitFor()
  await run(seen)
  await leave()

  // One that nobody has forwarded: the server has to mark its pictures first.
  const scroller = page.locator('[data-screen=tab-kanxinkuan] .paged-scroller')
  while ((await cards.count()) < 2) await scroller.evaluate((list) => list.scrollBy(0, 400))
  const fresh = cards.nth(1)
  await fresh.scrollIntoViewIfNeeded()
  await page.waitForTimeout(3000)
  const answers = []
  page.on('requestfinished', (request) => {
    if (request.url().includes('/ruv/file/') && request.resourceType() === 'fetch')
      answers.push(request.timing().responseEnd)
  })
  const whole = await run(fresh)
  await page.waitForTimeout(200)
  const alone = answers.slice(0, 9).reduce((sum, time) => sum + time, 0)
  await leave()

  for (let index = 0; index < 5; index++) {
    await run(fresh)
    await leave()
  }
  const before = await memory(devtools)
  for (let index = 0; index < 20; index++) {
    await run(fresh)
    await leave()
  }
  const after = await memory(devtools)
  await page.context().close()
  return [
    { what: 'Forwarding nine pictures', value: whole, unit: 'ms' },
    { what: 'The same, against the nine answers alone', value: whole / alone, unit: 'times', limit: 1.15 },
    { what: 'Memory after 20 more forwards', value: after - before, unit: 'MB', limit: 1 },
  ]
}
