import type { Page } from '@playwright/test'

declare global {
  interface Window {
    shared: ShareData[]
  }
}

/** Gives the phone a share sheet, in which the user picks an app or, after `refuse`, leaves. */
export async function provideShareSheet(page: Page) {
  await page.addInitScript(() => {
    window.shared = []
    const share = async (content: ShareData) => void window.shared.push(content)
    Object.assign(navigator, { canShare: () => true, share })
  })
  return {
    shared: () => page.evaluate(() => window.shared.splice(0)),
    refuse: () =>
      page.evaluate(() => {
        navigator.share = () => Promise.reject(new DOMException('', 'AbortError'))
      }),
  }
}
