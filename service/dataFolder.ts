import Database from 'libsql'
import { accessSync, constants, mkdirSync, rmSync } from 'node:fs'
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
  const path = join(place, 'lock')
  const lock = new Database(path, { timeout: 0 })
  try {
    // However this process ends, the system lets go of it.
    lock.exec('begin exclusive')
  } catch {
    lock.close()
    throw new DataFolderError(`Another server works in ${place}. Stop it, or choose another folder with DATA_DIR.`)
  }
  return () => {
    lock.exec('rollback')
    lock.close()
    rmSync(path, { force: true })
  }
}
