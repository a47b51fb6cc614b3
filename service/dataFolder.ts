import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'

/** Why the server can't work in its data folder, in words for whoever starts it. */
export class DataFolderError extends Error {}

/** Makes the folder this server's own. Two servers on one folder would spoil it. Gives the way to let go of it. */
export function takeFolder(folder: string): () => void {
  const place = resolve(folder)
  try {
    mkdirSync(place, { recursive: true })
    accessSync(place, constants.W_OK)
  } catch {
    throw new DataFolderError(`The data folder ${place} can't be written. Choose another one with DATA_DIR.`)
  }
  const lock = join(place, 'in-use-by')
  const holder = existsSync(lock) ? Number(readFileSync(lock, 'utf8')) : 0
  if (holder && isRunning(holder)) {
    throw new DataFolderError(
      `Another server (process ${holder}) works in ${place}. Stop it, or choose another folder with DATA_DIR.`,
    )
  }
  writeFileSync(lock, String(process.pid))
  return () => rmSync(lock, { force: true })
}

function isRunning(pid: number) {
  try {
    process.kill(pid, 0)
    return true
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}
