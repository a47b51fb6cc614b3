import { expect, test } from 'vitest'
import { commands } from '../src/server/commands'
import { testServer } from './testServer'

const server = testServer()

/** Their answer is a picture: they are asked for by address. */
const BY_ADDRESS = ['spQrCode_zhuantuiwen', 'userQrCode_dd']

test('the local server knows every command that the client can send', async () => {
  const unknown: string[] = []
  for (const [name, { script, dt = name }] of Object.entries(commands)) {
    if (BY_ADDRESS.includes(name)) continue
    if ((await server.ask(script, { dt })).msg?.includes('服务器不认识这个请求')) unknown.push(name)
  }
  expect(unknown).toEqual([])
})
