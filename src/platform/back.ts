/**
 * The phone's back key, which is the browser's back button or gesture.
 *
 * Whatever wants to hear it (a screen, a dialog) holds a level. The browser's history is kept as deep as there are
 * levels, so that a press always has an entry to consume; only the press with no level left leaves the app.
 */
interface Level {
  action: () => void
  height: number
}

/** The highest last; among equals the newest. */
const levels: Level[] = []
let depth = 0
let travelling = false
let planned = false
/** Whether nothing has closed since the start. */
let isFresh = true
let silence: ReturnType<typeof setTimeout> | undefined

/**
 * Calls `action` on a back press while nothing higher is there to hear it. Screens stand as high as they lie on the
 * phone, dialogs above them all. Ends with the returned function.
 */
export function holdBack(action: () => void, height = Infinity): () => void {
  const level = { action, height }
  const above = levels.findIndex((other) => other.height > height)
  levels.splice(above < 0 ? levels.length : above, 0, level)
  // At once: a press may come before the phone has drawn what was opened.
  deepen()
  return () => {
    const index = levels.indexOf(level)
    if (index < 0) return
    levels.splice(index, 1)
    isFresh = false
    plan()
  }
}

export function listenForBack() {
  // After a reload the entries of the former page life are still there. The new one uses them, and leaves those that it
  // doesn't need until something closes: a second reload on the way back through them would lead out of the app.
  depth = history.state?.depth ?? 0
  addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
    if (hasUAVisualTransition) skipMotion()
    const before = depth
    depth = state?.depth ?? 0
    if (travelling) arrive()
    else if (depth < before) {
      isFresh = false
      levels.at(-1)?.action()
    }
    plan()
  })
  addEventListener('keydown', ({ keyCode, repeat }) => {
    // An Escape for an input method has another code. The lowest level stays: it is the way out of the app.
    if (keyCode === 27 && !repeat && levels.length > 1) history.back()
  })
}

/** After a swipe the phone has moved the screen out itself: it must not come back to leave once more. */
function skipMotion() {
  document.body.classList.add('still')
  setTimeout(() => document.body.classList.remove('still'), 100)
}

function deepen() {
  while (!travelling && depth < levels.length) history.pushState({ depth: ++depth }, '')
}

/** Waits for the end of the tap: closing one screen and opening the next leaves the history as it is. */
function plan() {
  if (planned) return
  planned = true
  setTimeout(() => {
    planned = false
    deepen()
    if (!travelling && depth > levels.length && !isFresh) travel(levels.length - depth)
  })
}

function travel(steps: number) {
  travelling = true
  history.go(steps)
  // A link followed in a web page inside a screen has left an entry, too, and no event tells of going over that one.
  silence = setTimeout(() => {
    arrive()
    plan()
  }, 1000)
}

function arrive() {
  clearTimeout(silence)
  travelling = false
}
