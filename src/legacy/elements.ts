/** How scripts find and change elements; a page's own have `:class`, `.stop` and refs. */
import { screensInFront } from '@/platform/front'

/** Finds it on the screen in front, where others may have the same, or anywhere in a page without screens. */
export function ownElement<Found extends HTMLElement>(selector: string): Found | null {
  const screen = document.querySelector(`[data-screen="${screensInFront().at(-1)?.id}"]`)
  return screen?.querySelector<Found>(selector) ?? document.querySelector<Found>(selector)
}

export const hasClass = (element: Element, name: string) => element.classList.contains(name)

export const myChangeClass = (element: Element, classes: string) => {
  element.className = classes
}

/** Without an event, it is the one that is being handled. */
export const stopBubble_owner = (event = window.event) => event?.stopPropagation()

/** Scrolls what the user sees: the list in the middle of the phone, or the page. */
export function scroll_to(x: number, y: number) {
  const isList = (element: Element) =>
    /auto|scroll/.test(getComputedStyle(element).overflowY) && element.scrollHeight > element.clientHeight
  let element = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  while (element && !isList(element)) element = element.parentElement
  ;(element ?? window).scrollTo(x, y)
}
