import { readdir, rm, rmdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import type { Pictures } from './pictures'

const DAY = 24 * 3_600_000
const KEPT = 7 * DAY

/** Removes, now and every day, what was drawn long ago: whoever asks for it gets it drawn anew. */
export async function keepTidy(folder: string, pictures: Pictures, signal: AbortSignal) {
  do {
    // The folder may hold what others have put there.
    for (const { key, isMarked } of pictures.all()) {
      if (signal.aborted) return
      // What can't be removed today is there tomorrow.
      await tidy(join(folder, key), isMarked).catch(() => {})
    }
  } while (await setTimeout(DAY, true, { signal, ref: false }).catch(() => false))
}

/** Leaves the picture that all others are drawn from. */
async function tidy(folder: string, isMarked: 0 | 1) {
  for (const name of await readdir(folder)) {
    const path = join(folder, name)
    const isDrawn = isMarked || name !== 'original'
    if (isDrawn && (await stat(path)).mtimeMs < Date.now() - KEPT) await rm(path)
  }
  if (isMarked) await rmdir(folder)
}
