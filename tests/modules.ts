/*
 * Extends Playwright's `test` with a `load` fixture that hands out a live source module from
 * inside a browser page. Once per worker, the listed modules are built with Vite into a temporary
 * folder and served from there; the server's address becomes `baseURL`, which is why `load` can go
 * to `/` and import by name. A module's key ties everything together: its type in `Modules`, its
 * entry in `paths` and its served file name.
 */
import { expect, type JSHandle, test as base } from '@playwright/test'
import vue from '@vitejs/plugin-vue'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'
import client from '../vite.config'

export { expect }

interface Modules {
  a_js: typeof import('../src/a_js')
  audio: typeof import('../src/platform/audio')
  files: typeof import('../src/platform/files')
  gallery: typeof import('../src/platform/gallery')
  gestures: typeof import('../src/legacy/scripts/gestures')
  orientation: typeof import('../src/legacy/scripts/orientation')
  pictures: typeof import('../src/platform/pictures')
  scanner: typeof import('../src/platform/scanner')
  transfer: typeof import('../src/platform/transfer')
}
/**
 * Keys become entry names and, through `[name].js`, the files that `load` imports: `audio` is
 * served as `/audio.js`.
 */
const paths: Record<keyof Modules, string> = {
  a_js: 'src/a_js.ts',
  audio: 'src/platform/audio.ts',
  files: 'src/platform/files.ts',
  gallery: 'src/platform/gallery.ts',
  gestures: 'src/legacy/scripts/gestures.ts',
  orientation: 'src/legacy/scripts/orientation.ts',
  pictures: 'src/platform/pictures.ts',
  scanner: 'src/platform/scanner.ts',
  transfer: 'src/platform/transfer.ts',
}

interface Fixtures {
  /** Imports a module into an empty page. */
  load: <Name extends keyof Modules>(name: Name) => Promise<JSHandle<Modules[Name]>>
}

/**
 * For modules that need a real browser but no screen: they are built the way the client is, workers and
 * wasm files included, and each is served under its own name.
 */
export const test = base.extend<Fixtures, { modules: string }>({
  modules: [
    async ({}, use) => {
      const outDir = await mkdtemp(join(tmpdir(), 'hezhan-modules-'))
      // Strict entry signatures keep each module's exports as written; the tests reach them
      // through the handle.
      await build({
        configFile: false,
        logLevel: 'warn',
        plugins: [vue()],
        resolve: client.resolve,
        build: {
          outDir,
          copyPublicDir: false,
          emptyOutDir: true,
          target: client.build?.target,
          rolldownOptions: {
            input: paths,
            preserveEntrySignatures: 'strict',
            output: { entryFileNames: '[name].js' },
          },
        },
      })
      await writeFile(join(outDir, 'index.html'), '<!doctype html>')
      // Port 0 takes any free port, so parallel workers don't collide; the real one is read from
      // `resolvedUrls`.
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
      // Going to the page again drops module state, and handles from an earlier `load` on this
      // page with it.
      await page.goto('/')
      return (await page.evaluateHandle((name) => import(`/${name}.js`), name)) as JSHandle
    })
  },
})
