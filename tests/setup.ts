import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildClient } from '../scripts/setup.mjs'
import { createApp } from '../service/app'

/** Builds what is to be tested, and fills one data folder with the demo data; each test starts its server on a copy. */
export default async function prepare() {
  buildClient()
  const seed = await mkdtemp(join(tmpdir(), 'hezhan-seed-'))
  const app = await createApp({ dataDir: seed })
  await app.close()
  process.env.SEED = seed
  return () => rm(seed, { recursive: true, force: true })
}
