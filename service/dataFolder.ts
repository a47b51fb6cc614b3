import Database from 'libsql'
import { mkdirSync, rmSync } from 'node:fs'
import { join, resolve } from 'node:path'

/** Why the server can't work in its data folder, in words for whoever starts it. */
export class DataFolderError extends Error {}

/** Makes the folder this server's own. Two servers on one folder would spoil it. Gives the way to let go of it. */
export function takeFolder(folder: string): () => void {
  const place = resolve(folder)
  const path = join(place, 'lock')
  let lock: Database.Database | undefined
  try {
    mkdirSync(place, { recursive: true })
    lock = new Database(path, { timeout: 0 })
    // However this process ends, the system lets go of it.
    lock.exec('begin exclusive')
  } catch (error) {
    lock?.close()
    const { code, message } = error as NodeJS.ErrnoException
    throw new DataFolderError(
      code === 'SQLITE_BUSY'
        ? `Another server works in ${place}. Stop it, or choose another folder and port: DATA_DIR=data2 PORT=8081 npm start`
        : `The data folder ${place} can't be written (${message}). Choose another one with DATA_DIR.`,
    )
  }
  return () => {
    lock.exec('rollback')
    lock.close()
    rmSync(path, { force: true })
  }
}
