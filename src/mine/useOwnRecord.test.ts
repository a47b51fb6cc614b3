/*
 * Checks two rules of the shared record: an answer overtaken by a change is asked for again, and a
 * loaded record passes to the next screen only within one session. The record lives in the module,
 * so the tests share it as well.
 */
import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { Screen, screenKey } from '@/platform/screens'
import type { MyDetailRecord } from '@/server/records'
import { useOwnRecord } from './useOwnRecord'

/** The record as a new screen shows it. */
const onScreen = (ask: Parameters<typeof useOwnRecord>[0]) =>
  createApp({})
    .provide(screenKey, new Screen('me', 'me', {}, {}))
    .runWithContext(() => useOwnRecord(ask))

test('an answer from before a change brings nothing older back', async () => {
  const answers = ['10001', '10086'].map((kefu_qq) => ({ kefu_qq, userNickName: '小店' }) as MyDetailRecord)
  // The first request takes 10001, the repeated one 10086.
  const { me, change, load } = onScreen(async () => answers.shift())
  const loading = load()
  // `load` is still waiting for its first answer here, so the change counter no longer matches
  // when that arrives.
  change({ kefu_qq: '10086' })
  await loading
  expect(me.value).toMatchObject({ kefu_qq: '10086', userNickName: '小店' })
})

test('a screen begins with what another one has loaded, but never with another user’s', async () => {
  const session = new Map([['userToken', 'mine']])
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => session.get(key) ?? null,
    setItem: (key: string, value: string) => session.set(key, value),
  })
  const mine = { userId: '3', morvel_name: 'zhuanzhuan', kefu_qq: '10086' } as MyDetailRecord
  await onScreen(async () => mine).load()
  const nobody = async () => undefined
  expect(onScreen(nobody).me.value).toMatchObject(mine)
  session.clear()
  expect(onScreen(nobody).me.value).toMatchObject({ kefu_qq: '' })
  // The old record must be replaced, not merged into, or this field would survive.
  expect(onScreen(nobody).me.value).not.toHaveProperty('morvel_name')
  vi.unstubAllGlobals()
})
