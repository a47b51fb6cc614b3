import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium } from './chromium.mjs'
import { buildClient, installPackages, stop } from './setup.mjs'

installPackages()
buildClient()

const { register } = await import('tsx/esm/api')
register()
const { chromium } = await import('@playwright/test')
const { createApp } = await import('../service/app.ts')

const browser = await chromium
  .launch({ executablePath: findChromium() })
  .catch(() => stop('This needs Chromium. npm test installs it; the setting CHROMIUM names another one.'))
const dataDir = mkdtempSync(join(tmpdir(), 'hezhan-bench-'))
const app = await createApp({ dataDir, clientDir: 'build/client' })
const server = await app.listen({ port: 0, host: '127.0.0.1' })

/** A phone-size page on a phone's processor. */
async function phone(options) {
  const context = await browser.newContext({
    ...options,
    baseURL: server,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    serviceWorkers: 'block',
  })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, devtools }
}

/** The same, with `zhuanzhuan` signed in and the shop in view. */
async function signedIn() {
  const opened = await phone()
  const { page } = opened
  await page.goto('/')
  await page.locator('#account').fill('zhuanzhuan')
  await page.locator('#password').fill('demo123')
  await page.evaluate(() => localStorage.setItem('is_shown_diyici', 'yes'))
  await page.locator('#login').click()
  await page.locator('[data-screen=tab-dianpu] article').first().waitFor()
  return opened
}

/** Changes the server's data while it runs. */
async function fill(change) {
  const { Store } = await import('../service/database.ts')
  const store = new Store(`${dataDir}/hezhan.db`)
  change(store)
  store.close()
}

/** What the page holds on to, in MB. */
async function memory(devtools) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
}

/** Scrolls a list from its beginning to its end at the speed of a quick thumb: what the frames took. */
async function fling(list, content) {
  const times = await list.evaluate(
    (element) =>
      new Promise((resolve) => {
        const times = []
        let last = 0
        element.scrollTo(0, 0)
        const next = (now) => {
          if (last) times.push(now - last)
          last = now
          const before = element.scrollTop
          element.scrollTop += 120
          if (element.scrollTop > before || times.length < 10) requestAnimationFrame(next)
          else resolve(times)
        }
        setTimeout(() => requestAnimationFrame(next), 1000)
      }),
  )
  times.sort((a, b) => a - b)
  // A frame takes whole sixtieths of a second; what is beside them is the clock.
  const usual = times[Math.floor(times.length * 0.95)]
  return [
    { what: `Longest frame while scrolling ${content}`, value: Math.round(times.at(-1)), unit: 'ms', limit: 50 },
    { what: '95 in 100 frames took', value: usual, unit: 'ms', limit: 17 },
  ]
}

/** 8 Mbit/s, and a quarter of that for what is sent, in bytes and milliseconds. */
const MOBILE = { offline: false, latency: 40, downloadThroughput: 1_000_000, uploadThroughput: 250_000 }

const tools = { phone, signedIn, fill, memory, fling, MOBILE, dataDir }
let isGood = true
const only = process.argv[2] ?? ''
for (const name of readdirSync('scripts/bench').sort()) {
  if (!name.includes(only)) continue
  const { default: measure } = await import(`./bench/${name}`)
  for (const { what, value, unit, limit } of await measure(tools)) {
    const isOver = limit !== undefined && value > limit
    if (isOver) isGood = false
    const bound = limit === undefined ? '' : `  (at most ${limit} ${unit})${isOver ? '  OVER' : ''}`
    console.log(`${what}: ${Math.round(value * 100) / 100} ${unit}${bound}`)
  }
}

await browser.close()
await app.close()
rmSync(dataDir, { recursive: true, force: true })
process.exit(isGood ? 0 : 1)
