/*
 * Starts whole apps on temporary folders to check who may take a data folder, what a stop leaves
 * in it, and which errors tell why a start failed. A fresh folder is made before each test and
 * removed after it.
 */
import { cp, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createApp } from './app'
import { DataFolderError } from './dataFolder'

let dataDir: string
beforeEach(async () => (dataDir = await mkdtemp(join(tmpdir(), 'hezhan-folder-'))))
afterEach(() => rm(dataDir, { recursive: true }))

test('a clean stop leaves one file with all data, and the folder free for the next start', async () => {
  const app = await createApp({ dataDir })
  await expect(createApp({ dataDir })).rejects.toThrow(DataFolderError)
  await app.close()
  // Neither the lock nor a write-ahead log is left beside the database.
  expect(await readdir(dataDir)).toEqual(['files', 'hezhan.db'])
  await (await createApp({ dataDir })).close()
})

test('what a crash leaves is no other server, though the new one has the old one’s process number', async () => {
  const app = await createApp({ dataDir: join(dataDir, 'data') })
  // Copied while the app runs, so the lock file comes along, but nobody holds a lock on the copy.
  await cp(join(dataDir, 'data'), join(dataDir, 'after'), { recursive: true })
  await (await createApp({ dataDir: join(dataDir, 'after') })).close()
  await app.close()
})

test('a folder that can’t be one and a damaged file are refused in plain words', async () => {
  const damaged = 'not a database, but long enough to look like one'.repeat(100)
  await writeFile(join(dataDir, 'file'), '')
  await expect(createApp({ dataDir: join(dataDir, 'file') })).rejects.toThrow(/can't be written/)
  // Whatever else keeps the folder from being taken, such as a full disk, is no other server.
  await writeFile(join(dataDir, 'lock'), damaged)
  await expect(createApp({ dataDir })).rejects.toThrow(/can't be written/)
  // The lock is taken before the database is opened, so a bad one would hide the error expected
  // next.
  await rm(join(dataDir, 'lock'))
  await writeFile(join(dataDir, 'hezhan.db'), damaged)
  await expect(createApp({ dataDir })).rejects.toThrow(/can't be read as a database/)
})
