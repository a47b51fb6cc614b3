import type { Page } from '@playwright/test'

/** Gives the page, before it loads, a keyboard that lies over it, as on most phones. */
export const bringKeyboard = (page: Page) =>
  page.addInitScript(() => {
    const view = Object.assign(new EventTarget(), { height: 844, pageTop: 0, scale: 1 })
    Object.defineProperty(window, 'visualViewport', { value: view })
  })

/** Slides the keyboard in. What it leaves begins at `pageTop`, to which the phone has pushed the page. */
export const openKeyboard = (page: Page, left: { height: number; pageTop?: number }) =>
  page.evaluate((left) => {
    Object.assign(window.visualViewport!, left)
    window.visualViewport!.dispatchEvent(new Event('resize'))
  }, left)
