import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createApp } from '../service/app'

/** Fills one data folder with the demo data; each test starts its server on a copy. */
export default async function prepare() {
  const seed = await mkdtemp(join(tmpdir(), 'hezhan-seed-'))
  const app = await createApp({ dataDir: seed })
  await app.close()
  process.env.SEED = seed
  return () => rm(seed, { recursive: true, force: true })
}
