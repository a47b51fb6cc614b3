import { beforeEach, expect, test, vi } from 'vitest'
import { shown } from '@/platform/dialogs'
import { store } from '@/platform/store'
import * as JXMO_User from './JXMO_User'

let sent: Record<string, string>
let reply: object

const log = vi.spyOn(console, 'log').mockImplementation(() => {})

beforeEach(() => {
  shown.notices.length = 0
  reply = { code: '0000', msg: '好的', c: 1 }
  for (const [key, value] of Object.entries({ userId: '7', userToken: 'secret', userSsid: '70' })) store.set(key, value)
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: URLSearchParams }) => {
    sent = Object.fromEntries(body)
    return Response.json(reply)
  })
})

const toasts = () => shown.notices.map(({ text }) => text)

const address = {
  shr_xingming: '李雷',
  shr_dianhua: '138',
  you_bian: '',
  shr_sheng: '浙江省',
  shr_shi: '杭州市',
  shr_qu: '',
  shr_dizhi: '1号',
  is_mo_ren: '1',
  shr_jiedao: '',
}

test.each([
  ['', '', 'add_shouhuoren', ''],
  ['0', '', 'add_shouhuoren', ''],
  ['7', '', 'update_shouhuoren', '7'],
  ['', 'showEdit_shr', 'update_shouhuoren', ''],
])('an address with id %j, opened by %j, is sent as %s', async (G_update_id, G_dt, dt, update_shr_id) => {
  await JXMO_User.fn_save_shou_huo_ren({ G_update_id, G_dt, dw: '', ...address })
  expect(sent).toMatchObject({ dt, update_shr_id, ...address, userToken: 'secret', s99: '70', s1: '7', s2: 'secret' })
  expect(sent).not.toHaveProperty('G_dt')
})

test('a refused save says so and gives nothing', async () => {
  reply = { code: '9991', msg: '请重新登录' }
  expect(await JXMO_User.fn_save_shou_huo_ren({ G_update_id: '', G_dt: '', dw: '', ...address })).toBeUndefined()
  expect(toasts()).toEqual(['连接失败了,一会儿再试吧'])
})

const common = (if_show_tip = { tip_0000: false, tip_9999: true, tip_connect_error: true }) =>
  JXMO_User.fn_common_post({
    params_post: { dt: 'getAllShouHuoRen', dw: 'x', s2: 'forged' },
    ajax_url: 'http://server/ruv/at_shouhuoren.php',
    fn_callback_params: { dw: 'dw', page: 'dw', s4: 's4', line_tagid: '-999999999-', data: 'mine' },
    if_show_tip,
  })

test('the common post signs the request and answers with what the caller wants back', async () => {
  const answer = await common()
  expect(sent).toMatchObject({ dt: 'getAllShouHuoRen', dw: 'x', s2: 'secret' })
  expect(answer).toStrictEqual({ dw: 'x', page: 'dw', s4: undefined, data: reply })
  expect(JSON.stringify(log.mock.calls)).not.toMatch(/secret|forged/)
})

test('the common post says only what its caller lets it say', async () => {
  await common({ tip_0000: true, tip_9999: false, tip_connect_error: false })
  expect(toasts()).toEqual(['好的'])
  reply = { code: '9991', msg: '请重新登录' }
  expect(await common()).toBeUndefined()
  expect(toasts()).toEqual(['请求失败了'])
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await common()
  expect(toasts()).toEqual(['连接失败了,一会儿再试吧'])
  shown.notices.length = 0
  await common({ tip_0000: true, tip_9999: true, tip_connect_error: false })
  expect(toasts()).toEqual([])
})

test('an outdated session ends here when the server says so, and only then', async () => {
  for (const [code, isOver] of [
    ['0001', undefined],
    ['0000', false],
    ['9999', true],
  ] as const) {
    reply = { code }
    expect(store.get('userToken')).toBe('secret')
    expect(await JXMO_User.fn_checkLoginByToken({ dt: 'own' })).toBe(isOver)
    expect(sent.dt).toBe('own')
  }
  expect(store.get('userToken')).toBe('toReg')
})
