/*
 * Checks what `send` makes of a server's reply: numbers turned into texts, an empty list told from
 * a refusal, a payment order left alone, and a request stopped when the stored user has changed.
 * `answer` puts a canned reply in place of `fetch`, and the command's name then decides how `send`
 * reads it. A refusal shows as `undefined`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { store } from '@/platform/store'
import { takeUser } from './identity'
import { send } from './send'

/**
 * Builds a new response for each call, since a body can be read only once and some tests send
 * several times after one `answer`.
 */
const answer = (reply: object) => vi.stubGlobal('fetch', async () => Response.json(reply))
afterEach(() => void vi.unstubAllGlobals())

test('what people have typed is a text, though the server takes it for a number', async () => {
  const im0 = { id: 7, msg_content: 138, spPrice: 9.5, spDesc: '羊毛\r\n现货' }
  answer({ code: '0000', c: 1, im0 })
  const reply = await send('getWoDeIM_x__1011', {})
  const texts = { id: '7', msg_content: '138', spPrice: '9.5', spDesc: '羊毛\n现货' }
  expect(reply).toEqual({ code: '0000', c: '1', im0: texts })
})

test('what a user has never said of themselves is no text; whoever writes “null” in a chat has', async () => {
  answer({ code: '0000', user_qianming: 'null', kefu_qq: null, im0: { msg_content: 'null', spDesc: false } })
  expect(await send('getUserDetail_1208', { userId: 1 })).toMatchObject({ user_qianming: null, kefu_qq: null })
  // Here 'null' stays: only commands marked `isUser` have that word turned into null, while
  // `false` becomes null for either kind.
  expect(await send('getWoDeIM_x__1011', {})).toMatchObject({ im0: { msg_content: 'null', spDesc: null } })
})

test.each([
  ['no records at all', { code: '998' }, true],
  ['the number of none', { code: '0001', msg: '', c: 0 }, true],
  ['another command’s yes, and words', { code: '918', msg: '操作成功' }, true],
  ['a refusal in words', { code: '0001', msg: '系统繁忙' }, false],
  ['a session that has ended', { code: '9991' }, false],
  ['another network, which has no code', { c: 0 }, false],
])('asked for a list, the server answers with %s: whether it is an empty one', async (_, reply, isEmpty) => {
  answer(reply)
  const quietly = { refused: false, failed: false } as const
  expect((await send('getSysMsg', {}, quietly)) !== undefined).toBe(isEmpty)
  // Where no code is promised, that is all there is to tell by.
  const asked = { wode_im_id: 1, last_refresh_detail_id: 0, senderUserId: 2 }
  expect((await send('getWoDeIMdetail_OnlyIReceived__0129', asked, quietly)) !== undefined).toBe(isEmpty)
  // Whatever else is asked for has not been done.
  expect(await send('getMyYaoqingUrl', {}, { refused: false, failed: false })).toBeUndefined()
})

test('where no code of success is promised, the number of none may come with words', async () => {
  answer({ code: '0001', msg: '没有新消息', c: 0 })
  const quietly = { refused: false, failed: false } as const
  expect(await send('getWode_fenSi', { page: 0 }, quietly)).toBeDefined()
  // This command does promise a code, so `c: 0` can't outweigh the words.
  expect(await send('getWode_guanZhu_0127', { page: 0, pageSizeU: '', str: '' }, quietly)).toBeUndefined()
})

test('a payment order reaches the payment service as the server wrote it', async () => {
  const order = { r: { timestamp: 1798081202, noncestr: '17' } }
  answer(order)
  // `timestamp` must still be a number: `inTexts` would make it '1798081202'.
  expect(await send('reqPayChartWx____chongzhi___v20180725', { chwho: 'jxrd', dt_w: '1' })).toEqual(order)
})

test('what one user has begun is never sent for another, who has signed in in another tab', async () => {
  const fetch = vi.fn()
  const reload = vi.fn()
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('location', { reload })
  store.set('userId', '1')
  // Has to run while '1' is stored: the later change to '2' stands for the other tab.
  takeUser()
  store.set('userId', '2')
  await expect(send('newLeiBie', { fenlei_name: '女装' })).rejects.toThrow('Somebody else')
  expect(fetch).not.toBeCalled()
  expect(reload).toBeCalled()
})
