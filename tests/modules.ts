import { expect, type JSHandle, test as base } from '@playwright/test'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'

export { expect }

interface Platform {
  audio: typeof import('../src/platform/audio')
  files: typeof import('../src/platform/files')
  pictures: typeof import('../src/platform/pictures')
  scanner: typeof import('../src/platform/scanner')
}
const names: (keyof Platform)[] = ['audio', 'files', 'pictures', 'scanner']

interface Fixtures {
  /** Imports a module into an empty page. */
  load: <Name extends keyof Platform>(name: Name) => Promise<JSHandle<Platform[Name]>>
}

/**
 * For modules of the platform that need a real browser but no screen: they are built the way the client is, workers and
 * wasm files included, and each is served under its own name.
 */
export const test = base.extend<Fixtures, { modules: string }>({
  modules: [
    async ({}, use) => {
      const outDir = await mkdtemp(join(tmpdir(), 'hezhan-modules-'))
      await build({
        configFile: false,
        logLevel: 'warn',
        build: {
          outDir,
          copyPublicDir: false,
          emptyOutDir: true,
          target: 'es2022',
          rolldownOptions: {
            input: Object.fromEntries(names.map((name) => [name, `src/platform/${name}.ts`])),
            preserveEntrySignatures: 'strict',
            output: { entryFileNames: '[name].js' },
          },
        },
      })
      await writeFile(join(outDir, 'index.html'), '<!doctype html>')
      const server = await preview({ configFile: false, build: { outDir }, preview: { port: 0, host: '127.0.0.1' } })
      await use(server.resolvedUrls!.local[0]!)
      await server.close()
      await rm(outDir, { recursive: true })
    },
    { scope: 'worker' },
  ],

  baseURL: async ({ modules }, use) => use(modules),

  load: async ({ page }, use) => {
    await use(async (name) => {
      await page.goto('/')
      return (await page.evaluateHandle((name) => import(`/${name}.js`), name)) as JSHandle
    })
  },
})
