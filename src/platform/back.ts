/**
 * The phone's back key, which is the browser's back button or gesture.
 *
 * Whatever wants to hear it (a screen, a dialog) holds a level. The browser's history is kept as deep as there are
 * levels, so that a press always has an entry to consume; only the press with no level left leaves the app.
 */
type Action = () => void

const levels: Action[] = []
let depth = 0
let travelling = false
let planned = false

/** Calls `action` on a back press while no newer level is held. Ends with the returned function. */
export function holdBack(action: Action): () => void {
  const level = () => action()
  levels.push(level)
  plan()
  return () => {
    const index = levels.indexOf(level)
    if (index < 0) return
    levels.splice(index, 1)
    plan()
  }
}

export function listenForBack() {
  // After a reload the entries of the former page life are still there, without anybody behind them.
  const left = history.state?.depth ?? 0
  if (left > 0) travel(-left)
  addEventListener('popstate', ({ state }) => {
    const before = depth
    depth = state?.depth ?? 0
    if (travelling) travelling = false
    else if (depth < before) levels.at(-1)?.()
    plan()
  })
}

/** Bundles the changes of one tap: closing one screen and opening the next leaves the history as it is. */
function plan() {
  if (planned) return
  planned = true
  setTimeout(() => {
    planned = false
    if (travelling) return
    while (depth < levels.length) history.pushState({ depth: ++depth }, '')
    if (depth > levels.length) travel(levels.length - depth)
  })
}

function travel(steps: number) {
  travelling = true
  history.go(steps)
}
