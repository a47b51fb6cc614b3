import { expect, test } from 'vitest'
import { commands } from '../src/server/commands'
import { testServer } from './testServer'

const server = testServer()

/** Their answer is a picture: they are asked for by address. */
const BY_ADDRESS = ['spQrCode_zhuantuiwen', 'userQrCode_dd']

/** This client's screens no longer send them, but other clients do. */
const OLDER = [
  ['at_new', 'getSpSingleLine'],
  ['at_new', 'doZanIt'],
  ['at_new', 'addToIm'],
  ['at_new', 'updateUserTx'],
  ['at_new', 'getUserWeidianToken'],
  ['at_update1', 'doGuanZhu0325'],
] as const

test('the local server knows every command that a client can send', async () => {
  const own = Object.entries(commands)
    .filter(([name]) => !BY_ADDRESS.includes(name))
    .map(([name, { script, dt = name }]) => [script, dt] as const)
  const unknown: string[] = []
  for (const [script, dt] of [...own, ...OLDER]) {
    if ((await server.ask(script, { dt })).msg?.includes('服务器不认识这个请求')) unknown.push(dt)
  }
  expect(unknown).toEqual([])
})
