import { rm } from 'node:fs/promises'
import { createApp } from '../service/app'
import { SEED } from './fixtures'

/** Fills one data folder with the demo data; each test starts its server on a copy. */
export default async function prepare() {
  await rm(SEED, { recursive: true, force: true })
  const app = await createApp({ dataDir: SEED })
  await app.close()
}
