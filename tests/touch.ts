import type { Locator, Page } from '@playwright/test'

type Point = [x: number, y: number]

/** Fingers on the screen, as the browser's own input and not as made-up events. */
export async function fingersOn(page: Page) {
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) })

  return {
    /** Moves each finger from its first to its second point. */
    async drag(...ways: [from: Point, to: Point][]) {
      const STEPS = 8
      await touch(
        'touchStart',
        ways.map(([from]) => from),
      )
      for (let step = 1; step <= STEPS; step++) {
        const part = ([from, to]: [Point, Point]): Point => [
          from[0] + ((to[0] - from[0]) * step) / STEPS,
          from[1] + ((to[1] - from[1]) * step) / STEPS,
        ]
        await touch('touchMove', ways.map(part))
        await page.waitForTimeout(12)
      }
      await touch('touchEnd', [])
    },
  }
}

/**
 * Taps where the test has tapped only just now. No user finds their way so fast: the client drops such a tap when the one
 * before has changed what lies there. Keys come through.
 */
export const tapAgain = (button: Locator) => button.press('Enter')

/** Two quick taps of one finger at the middle of an element. On a busy machine, too, they come `gap` ms apart. */
export async function tapTwice(target: Locator, gap = 180) {
  const page = target.page()
  const session = await page.context().newCDPSession(page)
  await target.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await target.boundingBox())!
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
  const start = Date.now()
  for (const at of [start, start + gap]) {
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp: at / 1000 })
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: (at + 20) / 1000 })
    await page.waitForTimeout(gap)
  }
}
