import { expect, test, vi } from 'vitest'
import { send } from './send'

test('what people have typed is a text, though the server takes it for a number', async () => {
  const im0 = { id: 7, msg_content: 138, spPrice: 9.5 }
  vi.stubGlobal('fetch', async () => Response.json({ code: '0000', c: 1, im0 }))
  const reply = await send('getWoDeIM_x__1011', {})
  expect(reply).toEqual({ code: '0000', c: '1', im0: { id: '7', msg_content: '138', spPrice: '9.5' } })
  vi.unstubAllGlobals()
})
