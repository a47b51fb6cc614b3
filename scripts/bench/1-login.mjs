/** What a first visitor waits for: the login screen, ready to be typed into. */
export default async function login({ phone }) {
  const { page, devtools } = await phone()
  const types = new Map()
  const packed = { Script: 0, Stylesheet: 0 }
  await devtools.send('Network.enable')
  devtools.on('Network.responseReceived', ({ requestId, type }) => types.set(requestId, type))
  devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const type = types.get(requestId)
    if (type in packed) packed[type] += encodedDataLength
  })

  const start = Date.now()
  await page.goto('/', { waitUntil: 'commit' })
  await page.locator('#account').fill('13800000003')
  const time = Date.now() - start
  await page.context().close()
  return [
    { what: 'Script before the login screen', value: packed.Script / 1024, unit: 'KB', limit: 70 },
    { what: 'Style before the login screen', value: packed.Stylesheet / 1024, unit: 'KB', limit: 15 },
    { what: 'Time until the login screen can be used', value: time, unit: 'ms' },
  ]
}
