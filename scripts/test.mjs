/*
 * Runs the whole test suite and reports one verdict. The logic tests start in a child process
 * while types, lint and formatting are checked; after that come the client build, the browsers and
 * the screen tests. Failed steps gather by name in `failures`, which alone decides the exit code.
 * The totals printed at the end come from the JSON reports that the two test runners write into
 * `build`.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { findChromium } from './chromium.mjs'
import { provideOldChromium } from './old-chromium.mjs'
import { buildClient, installPackages, run, stop } from './setup.mjs'

installPackages()

const failures = []
const check = (name, isGood) => isGood || failures.push(name)

const vitest = ['node_modules/vitest/vitest.mjs', 'run', '--reporter=default', '--reporter=json']
/**
 * `once` listens from here on, so the exit isn't missed if the logic tests end before the `await`
 * further down.
 */
const logicTests = once(
  spawn(process.execPath, [...vitest, '--outputFile=build/logic.json'], { stdio: 'inherit' }),
  'exit',
)
check('types, lint and formatting', run('npm', ['run', '--silent', 'check']))
check('logic tests', (await logicTests)[0] === 0)
// What comes before needs no browser.
buildClient()
provideChromium()
provideOldChromium()
check(
  'screen tests',
  run(process.execPath, ['node_modules/@playwright/test/cli.js', 'test', '--reporter=list,json'], {
    env: { ...process.env, PLAYWRIGHT_JSON_OUTPUT_NAME: 'build/screens.json' },
  }),
)

const logic = result('build/logic.json')
const screens = result('build/screens.json')?.stats
/**
 * A flaky test passed on a retry, so it counts as passed: 40 logic tests, 10 expected and 1 flaky
 * give 51.
 */
const passed = (logic?.numPassedTests ?? 0) + (screens?.expected ?? 0) + (screens?.flaky ?? 0)
const failed = (logic?.numFailedTests ?? 0) + (screens?.unexpected ?? 0)
if (failures.length) console.log(`Not in order: ${failures.join(', ')}`)
console.log(`${passed} passed, ${failed} failed`)
process.exit(failures.length ? 1 : 0)

/**
 * A report that is missing or isn't JSON gives undefined, and its counts become 0. The run can
 * therefore print "0 failed" and still exit with 1.
 */
function result(file) {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}

function provideChromium() {
  if (findChromium()) return
  const isDebianRoot = process.getuid?.() === 0 && run('apt-get', ['--version'], { stdio: 'ignore' })
  const install = (name) => run('apt-get', ['install', '-y', '-qq', name])
  const isThere = isDebianRoot
    ? run('apt-get', ['update', '-qq']) && install('chromium')
    : run('npx', ['playwright', 'install', 'chromium'])
  // Saves a minute; not every Debian has it.
  if (isDebianRoot && isThere) install('chromium-headless-shell')
  if (!isThere) stop('The screen tests need Chromium: install it, or name it in the setting CHROMIUM.')
}
