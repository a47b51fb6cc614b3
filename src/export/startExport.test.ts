/*
 * Runs the same export three times with pages, dialogs and server mocked, changing the server's
 * replies in between. Just the calls of openPage are compared: the first two runs make one each,
 * the third none.
 */
import { expect, test, vi } from 'vitest'
import type { Screen } from '@/platform/screens'
import { startExport } from './startExport'

/**
 * Vitest moves vi.mock above the imports, so what the factories close over is hoisted with it.
 */
const opened = vi.hoisted((): unknown[] => [])
const replies = vi.hoisted((): Record<string, object> => ({}))
vi.mock('@/openPage', () => ({ openPage: (...call: unknown[]) => opened.push(call) }))
vi.mock('@/platform/dialogs', () => ({ toast() {}, waiting: () => ({ close() {} }) }))
vi.mock('@/platform/front', () => ({ whileAwaited() {} }))
vi.mock('@/server/send', () => ({ send: async (name: string) => replies[name] }))

test('an export begins with the user’s permission, unless the server has kept it, and of nothing that is gone', async () => {
  const detail = { code: '017', sp0: { sp_id: 7 } }
  Object.assign(replies, { getUserWeidianToken_1210: { ifReAuth: 'yes' }, getSpDetail_0111: detail })
  const start = () => startExport({ sp_id: 7, s: 's7' }, { id: 'tab-dianpu' } as Screen)

  await start()
  replies.getUserWeidianToken_1210 = { ifReAuth: 'no', userWeidian_access_token: 'kept' }
  await start()
  // With sp0 null the run ends in a toast, and opened keeps its two entries.
  replies.getSpDetail_0111 = { code: '017', sp0: null }
  await start()
  expect(opened).toEqual([
    ['toWeidian', '', { sp_id: '7', s: 's7', from_page: 'tab-dianpu' }],
    ['fabu_shangpin_toweidian', 'showEditSp', { spId: 7, spDataJson: detail, weidian_token: 'kept' }],
  ])
})
