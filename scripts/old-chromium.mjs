/*
 * Installs an old Chromium with a matching puppeteer-core into a folder of its own, and opens it
 * from there. The unpacked program is the sign that the work is done: while it is there, nothing
 * is installed again.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { resolve } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { run } from './setup.mjs'

/** The oldest browser that the client runs in, for one test. It takes 200 MB, so `npm test` alone installs it. */
const FOLDER = resolve('build/chromium-92')
const PROGRAM = `${FOLDER}/chromium`

export const isMadeForThisMachine = process.platform === 'linux' && process.arch === 'x64'

export function provideOldChromium() {
  if (!isMadeForThisMachine || existsSync(PROGRAM)) return
  mkdirSync(FOLDER, { recursive: true })
  const packages = ['@sparticuz/chromium@92.0.0', 'puppeteer-core@10.4.0']
  const options = ['--prefix', FOLDER, '--ignore-scripts', '--no-fund', '--no-audit', '--loglevel=error']
  // A failed installation leaves no program behind: the next call tries again, and opening throws
  // until then.
  if (!run('npm', ['install', ...options, ...packages])) return
  const packed = readFileSync(`${FOLDER}/node_modules/@sparticuz/chromium/bin/chromium.br`)
  writeFileSync(PROGRAM, brotliDecompressSync(packed), { mode: 0o755 })
}

export function openOldChromium() {
  if (!existsSync(PROGRAM)) throw new Error('The old browser is not there: npm test installs it.')
  // Resolves from the folder's own node_modules, so that the old browser gets the version
  // installed beside it.
  const puppeteer = createRequire(`${FOLDER}/`)('puppeteer-core')
  return puppeteer.launch({ executablePath: PROGRAM, args: ['--no-sandbox', '--disable-gpu'] })
}
