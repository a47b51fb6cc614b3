import { watch } from 'vue'
import { isUnasked, shown } from './dialogs'
import { typedInto } from './keyboard'
import { type Screen, screens, useScreen } from './screens'

/** A strip or a hint leaves the rest of what lies below to be seen and tapped. */
const fillsPhone = ({ style: { top, bottom, left, width, height, pointerEvents } }: Screen) =>
  [top, bottom, left, width, height, pointerEvents].every((value) => value === undefined)

/** Whether the user sees the screen: no other one covers it. */
export const isUncovered = ({ look }: Screen) =>
  look.visible &&
  !screens.open.some((other) => other.look.visible && other.look.order > look.order && fillsPhone(other))

/** Whether the user is writing something, though they may be choosing a part of it on another screen. */
export const isWriting = () => [...typedInto].some(({ screen }) => screen === undefined || screen.look.visible)

/**
 * Does that each time that the user comes to see the component's screen, be it a tab or a screen of its own. Gives whether
 * they see it at this moment.
 */
export function onSeen(work: () => unknown) {
  const screen = useScreen()
  const isSeen = () => screen.look.visible && isUncovered(screen.parent ?? screen)
  // A moment later: the tap that leads here may also tell the screen to load everything.
  watch(isSeen, () => setTimeout(() => isSeen() && work()))
  return isSeen
}

/**
 * Work that only matters to who sees it, such as loading a list anew. While the screen is seen it is done at once; out of
 * sight it is noted, and done once when the user comes back. Work that gives `false` has failed: it is noted again.
 */
export function useWhenSeen(work: () => unknown) {
  let isWaiting = false

  async function doNow() {
    isWaiting = false
    if ((await work()) === false) isWaiting = true
  }

  const isSeen = onSeen(() => isWaiting && doNow())
  return () => (isSeen() ? doNow() : void (isWaiting = true))
}

/** Whether nothing on the screen can be tapped: something lies over all of it, or it is on its way out. */
export function isOutOfReach(screen: Screen) {
  if (!screen.look.visible || screen.look.mask !== 'none') return true
  // What covers a tab covers the screen that it stands in.
  if (screen.parent) return false
  return shown.questions.length + shown.waits.length > 0 || !isUncovered(screen)
}

/** The screen in front, and the tab that it shows. Behind it, tabs come and go without a tap. */
export function screensInFront(): Screen[] {
  const [front] = screens.open
    .filter(({ look, style }) => look.visible && style.pointerEvents !== 'none')
    .sort((a, b) => b.look.order - a.look.order)
  return front ? [front, ...front.children.filter(({ look }) => look.visible)] : []
}

/** Names what takes the taps in front. */
export const frontmost = () => [...screensInFront(), ...shown.questions, ...shown.waits].map(({ key }) => key).join()

let newest = new AbortController()

/**
 * For what opens a screen with a late answer. The signal ends when the user turns to anything else, and when they ask for
 * another screen: this one would come over it.
 */
export function whileAwaited(): AbortSignal {
  newest.abort()
  const own = (newest = new AbortController())
  const before = frontmost()
  const stop = watch(frontmost, (now) => isUnasked || now === before || own.abort(), { flush: 'sync' })
  own.signal.addEventListener('abort', stop)
  return own.signal
}
