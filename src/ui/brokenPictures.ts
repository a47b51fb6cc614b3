import { wayAround } from '@/platform/transfer'

/** A picture that hasn't arrived leaves its place empty, without the browser's own sign for it. */
export function hideBrokenPictures() {
  const look = (event: Event) => {
    const { type, target } = event
    if (!(target instanceof HTMLImageElement)) return
    const way = type === 'error' && wayAround(target.src)
    if (!way) return void target.toggleAttribute('data-broken', type === 'error')
    target.src = way
    // Its screen hears of a failure only when there is one.
    event.stopPropagation()
  }
  // Neither event bubbles.
  for (const type of ['error', 'load']) document.addEventListener(type, look, { capture: true })
}

/** Asks once more for the pictures in there that haven't arrived. */
export function reloadBrokenPictures(place: Element) {
  for (const picture of place.querySelectorAll<HTMLImageElement>('img[data-broken]')) picture.src = picture.src
}
