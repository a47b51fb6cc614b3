import { toast, waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { useScreen } from '@/platform/screens'
import type { CommandName } from '@/server/commands'
import { PATIENCE, sendForm, UploadRefused } from '@/server/upload'
import { oneAtATime } from './oneAtATime'

interface Save {
  command: CommandName
  fields: () => Promise<Record<string, string>>
  /**
   * Whether the server has it already, nothing when it doesn't say. Asked before a second try where two would make a twin:
   * the answer to the first may have got lost.
   */
  isThere?: () => Promise<boolean | undefined>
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
  let isUnanswered = false

  /** Sends it, unless an earlier try has arrived without its answer. */
  async function sendOnce({ command, fields, isThere }: Save) {
    if (isUnanswered && isThere) {
      const isStored = await isThere()
      if (isStored) return
      if (isStored === undefined) throw new RequestFailed('nobody says whether it is there')
    }
    await sendForm(command, await fields(), { signal, patience: PATIENCE })
  }

  return oneAtATime(async () => {
    const save = prepare()
    if (!save) return
    const wait = waiting('', signal)
    try {
      await sendOnce(save)
      toast(save.done)
      screen.back()
    } catch (error) {
      isUnanswered = !(error instanceof UploadRefused)
      if (!signal.aborted) toast(error instanceof UploadRefused ? error.message : save.failed)
    } finally {
      wait.close()
    }
  })
}
