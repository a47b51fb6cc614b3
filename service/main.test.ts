import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as { port: number }
  server.close()
  return String(port)
}

test('an empty setting is none: the server keeps to this machine, and no empty code resets a password', async () => {
  const DATA_DIR = await mkdtemp(join(tmpdir(), 'hezhan-main-'))
  const PORT = await freePort()
  const env = { ...process.env, DATA_DIR, PORT, HOST: '', SMS_CODE: '', PUBLIC_URL: '' }
  const server = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], { env })
  const ended = once(server, 'exit')
  try {
    const [started] = await once(server.stdout, 'data')
    expect(String(started)).toContain(`http://localhost:${PORT}`)
    const ask = async (fields: Record<string, string>) => {
      const body = new URLSearchParams({ userMobile: '13800000001', ...fields })
      return (await fetch(`http://127.0.0.1:${PORT}/ruv/at_0217.php`, { method: 'POST', body })).json()
    }
    expect(await ask({ dt: 'getYzm_0217' })).toMatchObject({ code: '000' })
    const password = { userPwd1: 'taken123', userPwd2: 'taken123' }
    expect(await ask({ dt: 'userResetPwd', yzm: '', ...password })).toMatchObject({ msg: '验证码不对' })
  } finally {
    server.kill()
    await ended
    await rm(DATA_DIR, { recursive: true })
  }
})
