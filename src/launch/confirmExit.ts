import { toast } from '@/platform/dialogs'
import type { Screen } from '@/platform/screens'

const WINDOW = 1000

/** Lets back leave the app only when it is pressed twice. */
export function confirmExit(screen: Screen) {
  screen.onBack(() => {
    toast('再按一次退出应用')
    screen.onBack()
    screen.after(WINDOW, () => confirmExit(screen))
  })
}
