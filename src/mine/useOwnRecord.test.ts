import { expect, test } from 'vitest'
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
