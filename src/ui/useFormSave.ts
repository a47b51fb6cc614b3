import { promiseTimeout } from '@vueuse/core'
import { toast, waiting } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { Upload } from '@/platform/transfer'
import { PATIENCE, UploadRefused } from '@/server/upload'
import { oneAtATime } from './oneAtATime'

interface Save {
  /** Sends the form; fails as `sendForm` does. */
  send: (options: Upload) => Promise<unknown>
  /** What the user reads afterwards. The server's own words come before `failed`. */
  done: string
  failed: string
}

/**
 * Saves a form whose pictures go within it, and leaves the screen; after a failure, and when back has stopped it, the form
 * stays as typed. `prepare` gives nothing when something is missing, and has told the user. Gives the save, and whether it
 * is running.
 */
export function useFormSave(prepare: () => Save | undefined) {
  const screen = useScreen()
  const { signal } = screen

  return oneAtATime(async () => {
    const save = prepare()
    if (!save) return
    // What is typed meanwhile would be lost.
    const cover = waiting('', signal, { backCloses: false })
    // Back stops the save, whatever that is waiting for at the moment.
    const wait = waiting('', signal)
    const stopped = new Promise((_, reject) => wait.signal.addEventListener('abort', reject))
    try {
      await Promise.race([save.send({ signal: wait.signal, patience: PATIENCE }), stopped])
      screen.back()
      // Last, since a list below may say that its search has ended.
      toast(save.done)
    } catch (error) {
      if (signal.aborted) return
      toast(error instanceof UploadRefused ? error.message : save.failed)
      // A second press of back is meant for the save, too: the form stays.
      if (wait.signal.aborted) await promiseTimeout(400)
    } finally {
      wait.close()
      cover.close()
    }
  })
}
