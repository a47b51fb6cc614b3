/*
 * Starts the server on a small made-up client in a temporary folder and checks how files, places
 * and missing paths are answered. The files are changed while the server runs, to show that
 * neither a 404 nor an old start page sticks.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { createApp } from './app'

test('the client comes packed; places inside it lead to its start page, what is missing does not', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'hezhan-client-'))
  const clientDir = join(folder, 'client')
  await mkdir(join(clientDir, 'assets'), { recursive: true })
  await writeFile(join(clientDir, 'index.html'), 'start page')
  await writeFile(join(clientDir, 'assets/main-1a2b.js'), 'a script '.repeat(99))
  const app = await createApp({ dataDir: join(folder, 'data'), clientDir })
  // The client accepts both packings, so the checks for `br` also show which one the server
  // prefers.
  const get = (url: string) => app.inject({ url, headers: { 'accept-encoding': 'gzip, br' } })

  const script = await get('/assets/main-1a2b.js')
  expect(script.headers).toMatchObject({
    'content-encoding': 'br',
    'cache-control': expect.stringContaining('immutable'),
  })
  expect(brotliDecompressSync(script.rawPayload).toString()).toBe('a script '.repeat(99))

  const start = await get('/')
  expect(start.headers['cache-control']).toBe('no-cache')
  expect((await get('/some/place')).rawPayload).toEqual(start.rawPayload)
  // In turn: a missing asset, two paths below `/ruv/`, which belong to the server, and an encoded
  // slash that would lead out of the client's folder to the data beside it.
  for (const missing of ['/assets/main-0000.js', '/ruv/place', '/ruv/at_0217.php', '/..%2fdata%2fhezhan.db']) {
    expect((await get(missing)).statusCode, missing).toBe(404)
  }

  // A path that led nowhere isn't remembered.
  await writeFile(join(clientDir, 'assets/main-0000.js'), 'late')
  expect((await get('/assets/main-0000.js')).statusCode).toBe(200)

  // Nor the start page of an earlier build, whose assets are gone.
  await writeFile(join(clientDir, 'index.html'), 'start page of today')
  expect(brotliDecompressSync((await get('/')).rawPayload).toString()).toBe('start page of today')

  // Closing the app closes its store too, which has to happen before the folder with the data is
  // removed.
  await app.close()
  await rm(folder, { recursive: true })
})
