/** For what no template holds; a page's own elements have `:class`, `.stop` and refs. */
export const hasClass = (element: Element, name: string) => element.classList.contains(name)

export const myChangeClass = (element: Element, classes: string) => {
  element.className = classes
}

export const stopBubble_owner = (event: Event) => event.stopPropagation()

/** Scrolls the list or page that `element` is. */
export const scroll_to = (element: Element, x: number, y: number) => element.scrollTo(x, y)
