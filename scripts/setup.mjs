import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { brotliCompressSync } from 'node:zlib'

const root = fileURLToPath(new URL('..', import.meta.url))
process.chdir(root)

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  stop(`Node.js 20.19 or newer is needed, this is ${process.versions.node}.`)
}

export function stop(message) {
  console.error(message)
  process.exit(1)
}

/** Gives whether it has worked. On Windows npm needs a shell; Node doesn't, and a shell would part its path at a blank. */
export function run(command, args, options = {}) {
  const shell = process.platform === 'win32' && command !== process.execPath
  return spawnSync(command, args, { stdio: 'inherit', shell, ...options }).status === 0
}

/** Installs what package-lock.json names, unless that has been done. */
export function installPackages() {
  const wanted = digest(['package-lock.json'])
  // A start where NODE_ENV was "production" may have left out what builds the client.
  if (read('node_modules/.installed') === wanted && existsSync('node_modules/vite')) return
  console.log('Installing packages …')
  if (!run('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'])) stop('The packages could not be installed.')
  writeFileSync('node_modules/.installed', wanted)
}

/** Builds the client, unless the build that is there was made of the same sources and settings. */
export function buildClient() {
  const settings = Object.entries(process.env)
    .filter(([name]) => name.startsWith('VITE_'))
    .sort()
  const wanted = digest(
    ['src', 'public', 'index.html', 'vite.config.ts', 'package-lock.json'],
    JSON.stringify(settings),
  )
  // Every build empties its folder: the note never outlives the build that it speaks of.
  const note = 'build/client/made-of'
  if (read(note) === wanted) return
  console.log('Building the client …')
  if (!run(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'])) {
    stop('The client could not be built.')
  }
  packClient('build/client')
  writeFileSync(note, wanted)
}

/** As small as can be, once and for all: the server sends these in place of the files. */
function packClient(folder) {
  for (const entry of readdirSync(folder, { recursive: true })) {
    const path = join(folder, String(entry))
    if (/\.(html|js|css|svg|webmanifest|wasm)$/.test(path))
      writeFileSync(`${path}.br`, brotliCompressSync(readFileSync(path)))
  }
}

function digest(paths, more = '') {
  const hash = createHash('sha256').update(more)
  const add = (path) => {
    if (statSync(path).isDirectory()) {
      for (const name of readdirSync(path).sort()) add(join(path, name))
    } else {
      hash.update(path).update(readFileSync(path))
    }
  }
  paths.forEach(add)
  return hash.digest('hex')
}

function read(path) {
  return existsSync(path) ? readFileSync(path, 'utf8') : ''
}
