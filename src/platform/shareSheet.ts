import { alert } from './dialogs'

/**
 * Opens the phone's share sheet. Gives false when the user left it, and undefined where the browser has none for this.
 * `button` names what the sheet is for: it opens only out of a tap, so that one is asked for when the last is long past.
 */
export async function openShareSheet(content: ShareData, button: string): Promise<boolean | undefined> {
  if (!navigator.canShare?.(content)) return undefined
  const open = () => navigator.share(content).then(() => true)
  try {
    return await open().catch(async (error: DOMException) => {
      if (error.name !== 'NotAllowedError') throw error
      return (await alert('图片已准备好', { button })) && open()
    })
  } catch {
    return false
  }
}
