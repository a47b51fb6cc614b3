/** A picture that hasn't arrived leaves its place empty, without the browser's own sign for it. */
export function hideBrokenPictures() {
  const look = ({ type, target }: Event) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', type === 'error')
  }
  // Neither event bubbles.
  for (const type of ['error', 'load']) document.addEventListener(type, look, { capture: true })
}

/** Asks once more for the pictures in there that haven't arrived. */
export function reloadBrokenPictures(place: Element) {
  for (const picture of place.querySelectorAll<HTMLImageElement>('img[data-broken]')) picture.src = picture.src
}
