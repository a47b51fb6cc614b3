import { expect, test, vi } from 'vitest'
import type { MyDetailRecord } from '@/server/records'
import { useOwnRecord } from './useOwnRecord'

test('an answer from before a change brings nothing older back', async () => {
  const answers = ['10001', '10086'].map((kefu_qq) => ({ kefu_qq, userNickName: '小店' }) as MyDetailRecord)
  const { me, change, load } = useOwnRecord(async () => answers.shift())
  const loading = load()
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
  await useOwnRecord(async () => mine).load()
  const nobody = async () => undefined
  expect(useOwnRecord(nobody).me.value).toMatchObject(mine)
  session.clear()
  expect(useOwnRecord(nobody).me.value).toMatchObject({ kefu_qq: '' })
  expect(useOwnRecord(nobody).me.value).not.toHaveProperty('morvel_name')
  vi.unstubAllGlobals()
})
