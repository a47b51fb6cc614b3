/*
 * Starts the server as a process of its own and checks from outside what its settings do. Most
 * tests go through `start`, which gives the server a free port and an empty data folder, waits for
 * its address to be printed and cleans up when the test ends. Settings that have to be refused run
 * to their end with spawnSync instead. Paths are relative, so the tests have to run from the
 * project's folder.
 */
import { execSync, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { cp, mkdtemp, rm, symlink, writeFile } from 'node:fs/promises'
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { expect, onTestFinished, test } from 'vitest'

async function freePort() {
  // Port 0 lets the system choose; the port is given back at once, for the server to take.
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return String(port)
}

const START = ['--import', 'tsx', 'service/main.ts']

/** Starts the server, and gives what it has printed until now, and its address. */
async function start(settings: Record<string, string>, { options = START, cwd = '.' } = {}) {
  const DATA_DIR = await mkdtemp(join(tmpdir(), 'hezhan-main-'))
  const PORT = await freePort()
  // The folder and the port come last, so neither the settings nor the surrounding environment can
  // replace them.
  const env = { ...process.env, ...settings, DATA_DIR, PORT }
  const server = spawn(process.execPath, options, { cwd, env })
  // Listened for from the beginning: a server that ends before the test does would otherwise leave
  // the cleanup waiting for an exit already past.
  const ended = once(server, 'exit')
  onTestFinished(async () => {
    server.kill()
    // The folder goes only after the process has ended, as a running server may still use it.
    await ended
    await rm(DATA_DIR, { recursive: true })
  })
  let printed = ''
  server.stdout.on('data', (text) => (printed += text))
  // Under development Vite may have something to say first.
  while (!printed.includes('http://')) await once(server.stdout, 'data')
  // The output is given as a function, so that a test also sees what is printed after the start.
  return [() => printed, `http://localhost:${PORT}`] as const
}

test('an empty setting is none: the server keeps to this machine, and no empty code resets a password', async () => {
  const [printed, address] = await start({ HOST: '', SMS_CODE: '', PUBLIC_URL: '' })
  expect(printed()).toContain(address)
  const ask = async (fields: Record<string, string>) => {
    const body = new URLSearchParams({ userMobile: '13800000001', ...fields })
    return (await fetch(`${address}/ruv/at_0217.php`, { method: 'POST', body })).json()
  }
  expect(await ask({ dt: 'getYzm_0217' })).toMatchObject({ code: '000' })
  const password = { userPwd1: 'taken123', userPwd2: 'taken123' }
  expect(await ask({ dt: 'userResetPwd', yzm: '', ...password })).toMatchObject({ msg: '验证码不对' })
})

test('links for others lead to the address that was given, however it is typed; pictures are here, too', async () => {
  const [, address] = await start({ HOST: '', PUBLIC_URL: 'HTTPS://Shop.Example/ ' })
  const ask = async (script: string, fields: Record<string, string>, origin: string) => {
    const body = new URLSearchParams(fields)
    return (await fetch(`${address}/ruv/${script}.php`, { method: 'POST', body, headers: { origin } })).json()
  }
  // The picture's address follows the origin of the request, while the link to the shop keeps to
  // PUBLIC_URL from either origin.
  for (const origin of [address, 'https://shop.example']) {
    const account = { userMobile: '13800000001', userPwd: 'demo123' }
    const { userToken, user_tx } = await ask('at_0217', { dt: 'dtUserLogin_0329', ...account }, origin)
    expect(user_tx).toContain(`${origin}/ruv/file/`)
    const { shareMyDpUrl } = await ask('at_get', { dt: 'getMyDetail_1208', userToken }, origin)
    expect(shareMyDpUrl).toContain('https://shop.example/ruv/shop.php')
  }
})

test('an address that leads nowhere is refused: without https:// in front, or in a folder', () => {
  for (const [name, address, fault] of [
    ['PUBLIC_URL', 'shop.example', 'is a whole address'],
    ['PUBLIC_URL', 'https://shop.example/client/', 'without a folder'],
    ['UPDATE_URL', 'shop.example/app.apk', 'is a whole address'],
  ] as const) {
    // The addresses are checked before anything connects or listens, so a SERVER that can't be
    // reached does no harm here. Should the server start after all, the timeout ends it and the
    // status is null instead of 1.
    const env = { ...process.env, [name]: address, SERVER: 'http://127.0.0.1:1', PORT: '0' }
    const { status, stderr } = spawnSync(process.execPath, START, { env, timeout: 30_000, encoding: 'utf8' })
    expect([status, stderr]).toEqual([1, expect.stringMatching(`${name} .*${fault}`)])
  }
})

test('in front of a server that never answers it starts all the same, and FILES may be written in capitals', async () => {
  // Anything but a GET is left open without an answer. That `start` returns at all shows that the
  // start doesn't wait for one.
  const server = createServer(({ method }, response) => {
    if (method === 'GET') response.setHeader('content-type', 'image/jpeg').end('content')
  }).listen(0, '127.0.0.1')
  onTestFinished(() => void server.close())
  await once(server, 'listening')
  const host = `localhost:${(server.address() as AddressInfo).port}`
  // FILES holds LOCALHOST with the port, the request below the same host in small letters; they
  // match because the setting is lowered when it is read.
  const [, address] = await start({ HOST: '', SERVER: `http://${host}`, FILES: host.toUpperCase() })
  expect((await fetch(`${address}/elsewhere?address=http://${host}/picture`)).status).toBe(200)
})

test('where NODE_ENV is "production", the packages that build the client are installed, too', async () => {
  // Whoever started this test has handed on what npm was told.
  const env = { ...process.env, NODE_ENV: 'production', npm_config_include: '' }
  // npm ls exits with an error if the package is missing, and execSync throws on that.
  expect(execSync('npm ls vite', { env, encoding: 'utf8' })).toContain('vite@')

  // Also where a start has left them out before that was so.
  const cwd = await mkdtemp(join(tmpdir(), 'hezhan-install-'))
  onTestFinished(() => rm(cwd, { recursive: true }))
  await cp('scripts', join(cwd, 'scripts'), { recursive: true })
  await writeFile(join(cwd, 'scripts/package.json'), '{}')
  // Both packages are the same local folder, so nothing has to be fetched. Only vite is a
  // development dependency, which production leaves out.
  const packages = { dependencies: { server: 'file:scripts' }, devDependencies: { vite: 'file:scripts' } }
  await writeFile(join(cwd, 'package.json'), JSON.stringify(packages))
  // Writes the lock file alone; node_modules is left to the installs below.
  execSync('npm install --package-lock-only', { cwd, env })
  const work = "import('./scripts/setup.mjs').then((setup) => setup.installPackages())"
  const install = () => spawnSync(process.execPath, ['-e', work], { cwd, env })
  // The first run has no .npmrc and leaves vite out. The second finds that incomplete folder and
  // has to add what is missing, not take it as done.
  install()
  expect(existsSync(join(cwd, 'node_modules/vite'))).toBe(false)
  await cp('.npmrc', join(cwd, '.npmrc'))
  install()
  expect(existsSync(join(cwd, 'node_modules/vite'))).toBe(true)
})

/** A copy of the project, in a folder whose name means something to those who watch files. */
async function copyProject() {
  const parent = await mkdtemp(join(tmpdir(), 'hezhan-dev-'))
  onTestFinished(() => rm(parent, { recursive: true }))
  // Brackets have a meaning in glob patterns, so a watcher that takes the path for a pattern would
  // go wrong here.
  const folder = join(parent, 'project (1)')
  for (const name of ['index.html', 'package.json', 'service', 'src', 'tsconfig.json', 'vite.config.ts'])
    await cp(name, join(folder, name), { recursive: true })
  // Linked, as a copy would be large; the target has to be absolute, since a relative one would be
  // looked up from the new folder.
  await symlink(resolve('node_modules'), join(folder, 'node_modules'))
  return folder
}

test('under development the client alone is handed out, and a browser that keeps the built one lets go of it', async () => {
  // tsx watches the service files and restarts on a change, which the last check below relies on.
  const options = ['node_modules/tsx/dist/cli.mjs', 'watch', '--include', 'service/**/*.ts', 'service/main.ts', '--dev']
  const [printed, address] = await start({ HOST: '', VITE_VOICE_KEY: 'abc ' }, { options, cwd: await copyProject() })
  const get = (path: string) => fetch(address + path, { headers: { accept: '*/*' } })
  // The blank behind abc is gone by the time the client's code is handed out.
  expect(await (await get('/src/server/settings.ts')).text()).toMatch(/"VITE_VOICE_KEY": ?"abc"/)
  // The service folder isn't among those that Vite may serve.
  expect((await get('/service/main.ts')).status).toBe(403)
  // A phone may know the machine by its name.
  const [byName] = await once(request(address, { headers: { host: 'laptop.local' } }).end(), 'response')
  expect(byName.statusCode).toBe(200)
  // A browser accepts a worker only with a JavaScript type; the page that answers unknown paths
  // would come as HTML.
  expect((await get('/sw.js')).headers.get('content-type')).toContain('javascript')
  // Only a change starts it anew, and nothing that its own start does counts as one.
  await setTimeout(2000)
  expect(printed()).not.toContain('Restarting')
})
