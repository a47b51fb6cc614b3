/*
 * Leads an old Chromium through one long visit: sign-in, feed, forwarding an item and sending a
 * profile form. Playwright supplies the server, the output folder and `expect`, while the page
 * itself is driven through Puppeteer's API, with `find` and `tap` as the waiting helpers. The
 * steps depend on each other, as each begins on the screen that the one before left open.
 */
import { readdir } from 'node:fs/promises'
import { isMadeForThisMachine, openOldChromium } from '../scripts/old-chromium.mjs'
import { expect, PHONES, test } from './fixtures'

test('a phone of 2021 signs in, shows the feed, forwards an item and sends a form', async ({ server }, info) => {
  test.skip(!isMadeForThisMachine, 'There is no browser of that year for this machine.')
  test.setTimeout(90_000)
  const browser = await openOldChromium()
  try {
    const page = await browser.newPage()
    await page.emulate({ viewport: { width: 390, height: 844, isMobile: true, hasTouch: true }, userAgent: '' })
    const downloads = info.outputPath('downloads')
    // Saved pictures arrive as downloads; the folder belongs to this test, so any file in it
    // proves a save.
    await page._client.send('Page.setDownloadBehavior', { behavior: 'allow', downloadPath: downloads })
    const find = (path: string) => page.waitForXPath(path, { visible: true })
    const tap = async (path: string) => {
      const target = await find(path)
      await target.evaluate((element: Element) => element.scrollIntoView({ block: 'center' }))
      // The tap aims at where the element is at that moment, so scrolling has to come to rest
      // first.
      await page.waitForTimeout(500)
      await target.tap()
    }

    await page.goto(server)
    await (await find('//input[@id="account"]')).type(PHONES.zhuanzhuan)
    await (await find('//input[@id="password"]')).type('demo123')
    await tap('//button[@id="login"]')
    await page.waitForXPath('//*[@data-screen="login"]', { hidden: true })
    await tap('//button[@id="defaultTab"]')
    await tap('//*[@data-screen="tab-kanxinkuan"]//article//button[contains(., "转发")]')
    await find('//*[@data-screen="tab-kanxinkuan_share"]//img[@alt="图片 1"]')
    const cross = await (await find('//button[@aria-label="移除图片 1"]')).boundingBox()
    expect(cross!.width, 'a thumb hits the cross').toBeGreaterThan(32)
    await tap('//button[contains(., "转发朋友圈")]')
    await find('//*[@role="dialog" and contains(., "图片已保存到相册")]')
    await expect.poll(() => readdir(downloads)).not.toEqual([])

    await page.evaluate(() => void window.client.openPage('meUpdate', 'update', { dw: 'userNickName' }))
    const name = await find('//*[@data-screen="meUpdate"]//input')
    // The field is filled after the screen appears; saving earlier would send an empty name.
    await page.waitForFunction((field: HTMLInputElement) => field.value !== '', {}, name)
    // No handler continues the intercepted requests, so the save stays on its way and the form
    // stays locked for the check below.
    await page.setRequestInterception(true)
    await tap('//*[@data-screen="meUpdate"]//button[contains(., "保存")]')
    await find('//button[contains(., "保存中")]')
    await name.tap()
    await page.keyboard.type('!')
    const typed = await name.evaluate((field: HTMLInputElement) => field.value)
    expect(typed, 'a form that is on its way takes no typing').not.toContain('!')
  } finally {
    await browser.close()
  }
})
