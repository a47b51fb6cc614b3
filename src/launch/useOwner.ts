import { forgetOthersUnsent } from '@/messaging/forgetUnsent'
import { screens, useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { forgetOldTries, forgetOthersTries } from '@/server/tries'

/** What is being written in them belongs to whoever saves it. */
const EDITORS = ['fabu_shangpin', 'fabu_tuiwen']

/** Keeps what one user has had on the phone from the next. */
export function useOwner() {
  const launch = useScreen()
  /** Whose screens are open. */
  let owner = store.get('userId')
  forgetOldTries()

  /** Makes it the phone of that user, or of nobody: what others have left on it goes. */
  function handTo(user: string | null) {
    owner = user
    forgetOthersUnsent(owner)
    forgetOthersTries(owner)
  }

  /**
   * Makes it the phone of whoever has signed in. After a session that has merely ended its user goes on where they were.
   * For anybody else, what the former user had open closes. Gives whether it is somebody else.
   */
  function takeOver(): boolean {
    const former = owner
    handTo(store.get('userId'))
    if (!former || former === owner) return false
    for (const screen of [...screens.open]) if (screen !== launch && !EDITORS.includes(screen.page)) screen.close()
    return true
  }

  /** The user has logged out. */
  const leave = () => handTo(null)

  return { takeOver, leave }
}
