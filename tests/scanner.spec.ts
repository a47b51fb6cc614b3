/*
 * Reads QR and bar codes in a real browser page through `scanCode`, which watches a camera, and
 * `readCode`, which takes a picture. The camera is a canvas stream put in place of `getUserMedia`,
 * so a test decides when a code comes into view. `provideCamera` and the detector changes are init
 * scripts, which run as a document opens; they therefore have to be registered before `load`.
 */
import type { Page } from '@playwright/test'
import { toDataURL } from 'qrcode'
import sharp from 'sharp'
import { expect, test } from './modules'

const CODE = 'follow\nnanhu 南湖'

/** The bar code 96385074: how wide its bars and gaps are. */
const BARS = '1 1 1 3 1 1 2 1 1 1 4 1 4 1 1 1 2 1 3 1 1 1 1 1 1 2 3 1 3 2 1 1 1 3 1 2 1 1 3 2 1 1 1'
/**
 * The widths add up to 67, the length of the black path, and there are 43 of them, so the pattern
 * runs once and both begins and ends with a bar. That leaves 10 units of white on either side of
 * the 87, and 348 / 87 draws each unit 4 pixels wide.
 */
const barCode = sharp(
  Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="348" height="200" viewBox="0 0 87 50">
    <path d="M0 25h87" stroke="#fff" stroke-width="50" />
    <path d="M10 25h67" stroke="#000" stroke-width="40" stroke-dasharray="${BARS}" />
  </svg>`),
)

/** A camera that sees nothing at first; `show` holds a picture in front of it. */
async function provideCamera(page: Page) {
  await page.addInitScript(() => {
    const view = Object.assign(document.createElement('canvas'), { width: 720, height: 1280 })
    const surface = view.getContext('2d')!
    const camera = view.captureStream(30)
    let seen: CanvasImageSource | undefined
    setInterval(() => {
      // A canvas stream gives a new frame when the canvas has been painted; the changing hue keeps
      // the frames different even while nothing is shown.
      surface.fillStyle = `hsl(${Date.now() % 360} 30% 80%)`
      surface.fillRect(0, 0, 720, 1280)
      if (seen) surface.drawImage(seen, 200, 300)
    }, 30)
    const show = async (address: string) => {
      const picture = Object.assign(new Image(), { src: address })
      await picture.decode()
      // Set after `decode`, so the interval draws no picture that is still loading.
      seen = picture
    }
    Object.assign(window, { show, camera })
    navigator.mediaDevices.getUserMedia = async () => camera
  })
  return {
    show: (address: string) => page.evaluate((address) => window.show(address), address),
    isOff: () => page.evaluate(() => window.camera.getTracks().every((track) => track.readyState === 'ended')),
  }
}

declare global {
  interface Window {
    show: (address: string) => Promise<void>
    camera: MediaStream
  }
}

/** What some phones have in place of a working detector. */
const detectors = {
  'no detector': () => Reflect.deleteProperty(window, 'BarcodeDetector'),
  'a detector that always fails': () =>
    Object.assign(window, {
      BarcodeDetector: class {
        static async getSupportedFormats() {
          return ['qr_code']
        }
        /**
         * The formats are promised above and it is this call that fails, so asking for them
         * beforehand isn't enough to find out.
         */
        async detect() {
          throw new DOMException('service unavailable', 'NotSupportedError')
        }
      },
    }),
}

for (const [phone, prepare] of Object.entries(detectors))
  test(`a code is read from the camera and from a picture on a phone with ${phone}`, async ({ page, load }) => {
    await page.addInitScript(prepare)
    const camera = await provideCamera(page)
    const scanner = await load('scanner')
    // Not awaited here: the promise stays open until a code is shown below.
    const scanned = scanner.evaluate(({ scanCode }) => {
      const video = document.body.appendChild(document.createElement('video'))
      return scanCode(video, new AbortController().signal)
    })
    await page.waitForTimeout(500)
    await camera.show(await toDataURL(CODE))
    expect(await scanned).toBe(CODE)
    expect(await camera.isOff()).toBe(true)

    const read = (address: string) =>
      scanner.evaluate(async ({ readCode }, address) => readCode(await (await fetch(address)).blob()), address)
    expect(await read(await toDataURL(CODE, { width: 2500, margin: 20 }))).toBe(CODE)
    expect(await read(`data:image/png;base64,${(await barCode.png().toBuffer()).toString('base64')}`)).toBe('96385074')
    // A picture without a code gives undefined, not an error.
    const blank = await page.evaluate(() => document.createElement('canvas').toDataURL())
    expect(await read(blank)).toBeUndefined()
  })

test('leaving the scanner turns the camera off', async ({ page, load }) => {
  const camera = await provideCamera(page)
  const scanner = await load('scanner')
  const scanned = scanner.evaluate(({ scanCode }) => {
    const leaving = new AbortController()
    // A signal can't be handed into the page, so it is made and aborted there.
    setTimeout(() => leaving.abort(), 300)
    return scanCode(document.createElement('video'), leaving.signal)
  })
  expect(await scanned).toBeUndefined()
  expect(await camera.isOff()).toBe(true)
})
