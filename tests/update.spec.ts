/*
 * Checks how the service worker's copy of the client is filled, replaced and done without. Most
 * tests run their own server on a copy of the seed data, so that they can swap the client or spoil
 * answers midway. Its origin must stay the same throughout a test, because workers and caches
 * belong to an origin. The browser's own cache is cleared where it could hide a file that the copy
 * lacks.
 */
import type { Page } from '@playwright/test'
import { cp, readdir, readFile, rename, writeFile } from 'node:fs/promises'
import { createApp } from '../service/app'
import { expect, test } from './fixtures'

test.use({ serviceWorkers: 'allow' })

/** To the phone, another revision of the start page is another client. */
const withNewStartPage = (worker: string) => worker.replace(/\w+(?=","url":"index.html")/, 'new')

/** Puts a client there whose files all have other names, as after a build of other sources. */
async function makeNewClient(folder: string) {
  // The compressed .br files stay behind: the rewriting below doesn't reach them, so they would
  // still hold the old names.
  await cp('build/client', folder, { recursive: true, filter: (path) => !path.endsWith('.br') })
  const names = await readdir(`${folder}/assets`)
  // One pattern for all names, with the dots escaped. A mention of reg-a.js, for example, becomes
  // new-reg-a.js, just as the file itself is renamed.
  const anyName = new RegExp(names.join('|').replaceAll('.', '\\.'), 'g')
  for (const name of names) await rename(`${folder}/assets/${name}`, `${folder}/assets/new-${name}`)
  for (const path of ['index.html', 'sw.js', ...names.map((name) => `assets/new-${name}`)]) {
    // Pictures and the like are only renamed. Reading them as UTF-8 and writing them back would
    // damage them.
    if (!/\.(html|js|css)$/.test(path)) continue
    const text = (await readFile(`${folder}/${path}`, 'utf8')).replace(anyName, 'new-$&')
    await writeFile(`${folder}/${path}`, path === 'sw.js' ? withNewStartPage(text) : text)
  }
}

const scriptOf = (page: Page) => page.locator('script[type=module]').getAttribute('src')

test('a reload brings the new client that the server has got; other open tabs keep their own pages', async ({
  context,
  page,
}, info) => {
  const dataDir = info.outputPath('data')
  await cp(process.env.SEED!, dataDir, { recursive: true })
  const first = await createApp({ dataDir, clientDir: 'build/client' })
  const address = await first.listen({ port: 0, host: '127.0.0.1' })
  await page.goto(address)
  const old = await scriptOf(page)
  // Unless the worker controls this page, the old files couldn't come from its copy later on.
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  const other = await context.newPage()
  await other.goto(address)
  await first.close()

  const clientDir = info.outputPath('client')
  await makeNewClient(clientDir)
  const second = await createApp({ dataDir, clientDir })
  // The port of the first server, which had to be closed for this. With another port the origin
  // would differ, and the tabs would know nothing of the new client.
  await second.listen({ port: Number(new URL(address).port), host: '127.0.0.1' })
  await other.evaluate(async () => {
    // Listening starts before the update is asked for, or the change could be over before anyone
    // waits for it.
    const changed = new Promise((resolve) => navigator.serviceWorker.addEventListener('controllerchange', resolve))
    await (await navigator.serviceWorker.getRegistration())!.update()
    await changed
  })
  await other.reload()
  expect(await scriptOf(other)).not.toBe(old)

  // Kept there or not, the browser's own cache is no help to rely on.
  await (await context.newCDPSession(page)).send('Network.clearBrowserCache')
  // This tab still runs the old client, and the server has the script for this screen only under
  // its new name. It has to come from the copy kept on the phone.
  await page.getByRole('button', { name: '注册账号' }).tap()
  await expect(page.getByRole('heading', { name: '注册' })).toBeVisible()

  // Nobody needs the old files any more.
  await page.goto('about:blank')
  await other.reload()
  // With the last old page gone, one cache must remain. It is polled because the clearing up may
  // end after the reload.
  await expect.poll(() => other.evaluate(async () => (await caches.keys()).length)).toBe(1)
  await other.getByRole('button', { name: '注册账号' }).tap()
  await expect(other.getByRole('heading', { name: '注册' })).toBeVisible()
  await second.close()
})

test('a network that answers everything with its login page leaves none of it in the copy on the phone', async ({
  page,
}, info) => {
  const dataDir = info.outputPath('data')
  await cp(process.env.SEED!, dataDir, { recursive: true })
  const app = await createApp({ dataDir, clientDir: 'build/client' })
  let isElsewhere = false
  app.addHook('onRequest', async ({ url }, reply) => {
    // The worker's script gets through, so that its installation begins and meets the login page
    // in place of the client's files.
    if (isElsewhere && url !== '/sw.js') return reply.type('text/html').send('<title>Hotel</title>')
  })
  await page.goto(await app.listen({ port: 0, host: '127.0.0.1' }))
  isElsewhere = true
  const keepsIt = () =>
    page.evaluate(async () => {
      const { installing } = await navigator.serviceWorker.register('/sw.js')
      // The first change of state decides: a worker whose installation fails turns 'redundant',
      // any other state means that it has been installed.
      await new Promise((resolve) => (installing!.onstatechange = resolve))
      return installing!.state !== 'redundant'
    })
  expect(await keepsIt()).toBe(false)
  isElsewhere = false
  // The failed worker is gone, so registering again starts a new installation, this time with the
  // real files.
  expect(await keepsIt()).toBe(true)
  await page.reload()
  await expect(page.locator('#account')).toBeVisible()
  await app.close()
})

test('a start whose kept copy has lost its script does without the copy at the next try', async ({ page }) => {
  await page.goto('/')
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/sw.js')
    await navigator.serviceWorker.ready
    const [name] = await caches.keys()
    const script = document.querySelector<HTMLScriptElement>('script[type=module]')!
    // Browsers refuse to run a module that is served as text/html, so this entry makes the start
    // fail although the copy has an answer for the script.
    await (await caches.open(name!)).put(script.src, new Response('', { headers: { 'content-type': 'text/html' } }))
  })
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache')
  await page.reload()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.locator('#account')).toBeVisible()
})

test('a phone that is full starts with what the server has, and keeps it once there is room', async ({
  page,
  server: origin,
}) => {
  const devtools = await page.context().newCDPSession(page)
  const isKept = () => page.evaluate(async () => (await caches.match('/index.html')) !== undefined)
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 100_000 })
  await page.goto('/')
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/sw.js')
    await navigator.serviceWorker.ready
  })
  await page.reload()
  await expect(page.locator('#account')).toBeVisible()
  expect(await isKept()).toBe(false)
  // Without a quotaSize the override is lifted, and there is room again.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin })
  await page.reload()
  await expect.poll(isKept).toBe(true)
})

test('a phone that has no room for a new client starts the former one without a network, and the new one with it', async ({
  page,
}, info) => {
  const dataDir = info.outputPath('data')
  await cp(process.env.SEED!, dataDir, { recursive: true })
  const app = await createApp({ dataDir, clientDir: 'build/client' })
  const worker = await readFile('build/client/sw.js', 'utf8')
  let isNew = false
  let network: 'good' | 'cut' | 'hotel' = 'good'
  app.addHook('onRequest', async ({ url }, reply) => {
    // Checked first, so that the new worker arrives whatever the network is set to.
    if (isNew && url === '/sw.js') return reply.type('text/javascript').send(withNewStartPage(worker))
    // It is back as soon as the start has failed.
    if (network === 'cut' && url === '/') reply.hijack().raw.destroy()
    if (network === 'hotel') return reply.type('text/html').send('<title>Hotel</title>')
  })
  const origin = await app.listen({ port: 0, host: '127.0.0.1' })
  // One entry for each cache, true for the new client's. [false, true] means that the former
  // client is still there beside it.
  const kept = () => page.evaluate(async () => (await caches.keys()).map((name) => name === 'client-new'))
  await page.goto(origin)
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/sw.js')
    await navigator.serviceWorker.ready
  })
  const { usage } = await page.evaluate(() => navigator.storage.estimate())
  const devtools = await page.context().newCDPSession(page)
  // Room for what is stored already and 100,000 bytes more, too little for a second client.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: usage! + 100_000 })
  isNew = true
  await page.evaluate(async () => {
    const changed = new Promise((resolve) => navigator.serviceWorker.addEventListener('controllerchange', resolve))
    await (await navigator.serviceWorker.ready).update()
    await changed
  })

  // The loop assigns the outer variable that the server's hook reads, so each round changes the
  // network before its reload.
  for (network of ['cut', 'hotel', 'cut'] as const) {
    await page.reload()
    if (network === 'cut') await expect(page.locator('#account')).toBeVisible()
    else await expect(page).toHaveTitle('Hotel')
    // What would remove the former client does so now.
    await page.waitForTimeout(500)
  }
  expect(await kept()).toEqual([false, true])
  network = 'good'
  await page.reload()
  // Only a start with a good network may remove the former client, since by then the new one can
  // be fetched and kept.
  await expect.poll(kept).toEqual([true])
  await expect.poll(() => page.evaluate(async () => (await caches.match('/index.html')) !== undefined)).toBe(true)
  await app.close()
})
