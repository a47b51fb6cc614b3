/** What a first visitor waits for: the login screen, ready to be typed into. */
export default async function login({ phone }) {
  // The mark in the page and the two sums below share one clock, which starts with the navigation.
  const { page } = await phone()
  await page.addInitScript(() => {
    // Looks again at each frame, because this script runs before the page has any elements: `?.`
    // covers the time without the field. The mark is set once, at the first look that finds it
    // visible.
    const look = () => {
      if (document.querySelector('#account')?.checkVisibility()) performance.mark('login')
      else requestAnimationFrame(look)
    }
    look()
  })
  await page.goto('/')
  await page.locator('#account').fill('13800000003')

  const { time, script, style } = await page.evaluate(() => {
    const time = performance.getEntriesByName('login')[0].startTime
    // A file first asked for after the mark did not hold up the login screen and is left out.
    const loaded = performance.getEntriesByType('resource').filter((resource) => resource.startTime < time)
    const packed = (ending) =>
      loaded.filter(({ name }) => name.endsWith(ending)).reduce((sum, { transferSize }) => sum + transferSize, 0) / 1024
    return { time, script: packed('.js'), style: packed('.css') }
  })
  await page.context().close()
  return [
    { what: 'Script before the login screen', value: script, unit: 'KB', limit: 80 },
    { what: 'Style before the login screen', value: style, unit: 'KB', limit: 15 },
    { what: 'Time until the login screen can be used', value: time, unit: 'ms' },
  ]
}
