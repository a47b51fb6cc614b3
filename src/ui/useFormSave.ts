import { toast, waiting } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { CommandName } from '@/server/commands'
import { PATIENCE, sendForm, UploadRefused } from '@/server/upload'
import { oneAtATime } from './oneAtATime'

interface Save {
  command: CommandName
  fields: () => Promise<Record<string, string>>
  /** What the user reads afterwards. The server's own words come before `failed`. */
  done: string
  failed: string
}

/**
 * Saves a form whose pictures go within it, and leaves the screen; after a failure the form stays as typed. `prepare`
 * gives nothing when something is missing, and has told the user. Gives the save, and whether it is running.
 */
export function useFormSave(prepare: () => Save | undefined) {
  const screen = useScreen()
  const { signal } = screen

  return oneAtATime(async () => {
    const save = prepare()
    if (!save) return
    const wait = waiting('', signal)
    try {
      await sendForm(save.command, await save.fields(), { signal, patience: PATIENCE })
      toast(save.done)
      screen.back()
    } catch (error) {
      if (!signal.aborted) toast(error instanceof UploadRefused ? error.message : save.failed)
    } finally {
      wait.close()
    }
  })
}
