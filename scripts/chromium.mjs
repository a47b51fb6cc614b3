import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const WHOLE = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome']

/**
 * The browser that the checks run in: the setting CHROMIUM, else the first one found on PATH. One that needs no sound
 * gets the browser without its own window and buttons, where there is such a one: it takes half the time.
 */
export function findChromium({ hasSound = true } = {}) {
  const names = hasSound ? WHOLE : ['chromium-headless-shell', ...WHOLE]
  const folders = (process.env.PATH ?? '').split(delimiter)
  const candidates = names.flatMap((name) => folders.map((folder) => join(folder, name)))
  return [process.env.CHROMIUM, ...candidates].find((path) => {
    try {
      accessSync(path, constants.X_OK)
      return true
    } catch {
      return false
    }
  })
}
