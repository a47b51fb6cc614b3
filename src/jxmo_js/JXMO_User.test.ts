/*
 * Checks which fields the user requests send, what their callbacks receive and when a failure is
 * shown. A stubbed `fetch` records the last form body in `sent` and answers with whatever `reply`
 * holds, so a test sets `reply`, makes the call, then compares. Most requests run through two
 * modules, one that shows failed requests and one that keeps quiet. Toasts are read from
 * `shown.notices`, which starts each test empty, as does `fn_callback`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as silent from '@/jxmo_js_ruv/JXMO_User'
import { shown } from '@/platform/dialogs'
import { store } from '@/platform/store'
import * as JXMO_User from './JXMO_User'

let sent: Record<string, string>
let reply: object

const log = vi.spyOn(console, 'log').mockImplementation(() => {})
const fn_callback = vi.fn()
const heard = () => fn_callback.mock.lastCall?.[0]

beforeEach(() => {
  fn_callback.mockReset()
  shown.notices.length = 0
  reply = { code: '0000', msg: '好的', c: 1 }
  for (const [key, value] of Object.entries({ userId: '7', userToken: 'secret', userSsid: '70' })) store.set(key, value)
  // `reply` is read when the request is made, so reassigning it in a test changes the next answer.
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: URLSearchParams }) => {
    sent = Object.fromEntries(body)
    return Response.json(reply)
  })
})

const toasts = () => shown.notices.map(({ text }) => text)

const address = {
  shr_xingming: '李雷',
  shr_dianhua: '138',
  you_bian: '310000',
  shr_sheng: '浙江省',
  shr_shi: '杭州市',
  shr_qu: '',
  shr_dizhi: '1号',
  is_mo_ren: '1',
  shr_jiedao: '',
}

// An id of '' or '0' adds an address and is sent as ''; '7' updates that one. With `showEdit_shr`
// the request is an update even when the id is empty.
test.each([
  ['', '', 'add_shouhuoren', ''],
  ['0', '', 'add_shouhuoren', ''],
  ['7', '', 'update_shouhuoren', '7'],
  ['', 'showEdit_shr', 'update_shouhuoren', ''],
])('an address with id %j, opened by %j, is sent as %s', async (G_update_id, G_dt, dt, update_shr_id) => {
  const asked = { G_update_id, G_dt, dw: '', ...address, fn_callback }
  await JXMO_User.fn_save_shou_huo_ren(asked)
  const session = { s99: '70', s1: '7', s2: 'secret', s3: expect.any(String), s4: expect.any(String) }
  // The strict comparison also proves that `G_update_id`, `G_dt` and `fn_callback` stay out of the
  // request.
  expect(sent).toStrictEqual({ dt, dw: '', update_shr_id, ...address, userToken: 'secret', ...session })
  expect(heard()).toEqual(reply)
  await silent.fn_save_shou_huo_ren(asked)
  expect(sent).toMatchObject({ dt, ...address, userToken: 'secret' })
  // An undefined field is left out rather than sent as the text 'undefined'.
  await silent.fn_save_shou_huo_ren({ ...asked, you_bian: undefined! })
  expect(sent).not.toHaveProperty('you_bian')
})

const item = { spId: 9, s: 'a', ss: 'b' }
const list = { dt: 'own', dw: '', dw1: 'wode', searchStr: '裙', dw1_tag_id: '', doc_type: '1', page: 2, viewUserId: 3 }
const tags = { currentShowFenLeiId: 4, tid: 5, showTagSp: '', showTuiJianHuoyuan: '', showTuijianShouye: '' }
const row = { a: 'row' }

// A row holds the function, its arguments, some of the fields sent and what the callback gets
// beside the reply. Where that last part is undefined, the callback gets the bare reply.
test.each([
  ['fn_del_my_shou_huo_ren', { shr_id: 5, dw: '', li__: row }, { dt: 'del_shouhuoren', shr_id: '5' }, { li__: row }],
  ['fn_get_my_shou_huo_ren', { dw: '' }, { dt: 'getAllShouHuoRen' }, undefined],
  ['fn_btn_shangjiadaixiao', { ...item, dw: '' }, { dt: 'ShangJiaDaiXiao', spId: '9', ss: 'b' }, undefined],
  [
    'fn_btn_shoucang',
    { ...item, dw: 'addLikeIt' },
    { dt: 'doLikeIt_20160531', beiLikeSpid: '9', dw: 'addLikeIt' },
    { lastDw: 'addLikeIt', dwId: 9 },
  ],
  ['fn_get_shangpin_list', list, { dt: 'own', dw1_tag_id: '', viewUserId: '3' }, { dw1: 'wode', page: 2 }],
  ['fn_get_tag_goods_list', { ...list, ...tags }, { dt: 'own', page: '2', tid: '5' }, { dw1: 'wode', page: 2 }],
  ['fn_get_Shop_SpDetail', { spId: 9, dw: '' }, { dt: 'getSpDetail', userId: '7', quanxian: 'pass' }, undefined],
] as const)(
  '%s calls back once it has succeeded, and otherwise says so, or is silent',
  async (name, asked, fields, told) => {
    for (const module of [JXMO_User, silent]) {
      const call = module[name] as (asked: object) => Promise<void>
      reply = { code: '0000', msg: '好的', c: 1 }
      await call({ ...asked, fn_callback })
      expect(sent).toMatchObject(fields)
      expect(sent).not.toHaveProperty('fn_callback')
      expect(heard()).toStrictEqual(told ? { data: reply, ...told } : reply)

      // The success above has already called back; without clearing, the check after the refusal
      // would fail.
      fn_callback.mockClear()
      reply = { code: '9991', msg: '请重新登录' }
      await call({ ...asked, fn_callback })
      expect(fn_callback).not.toHaveBeenCalled()
      expect(toasts()).toEqual(module === silent ? [] : ['连接失败了,一会儿再试吧'])
      shown.notices.length = 0
    }
  },
)

/**
 * The parameters try one rule apiece: `dw` names itself and so becomes 'x' from `params_post`,
 * `page` keeps the literal 'dw', `s4` names itself but isn't in `params_post` and gives undefined,
 * the marker drops `line_tagid`, and `data` gives way to the reply. The forged `s2` loses because
 * the signed fields are spread last.
 */
const common = (if_show_tip = { tip_0000: false, tip_9999: true, tip_connect_error: true }) =>
  JXMO_User.fn_common_post({
    fn_callback,
    params_post: { dt: 'getAllShouHuoRen', dw: 'x', s2: 'forged' },
    ajax_url: 'http://server/ruv/at_shouhuoren.php',
    fn_callback_params: { dw: 'dw', page: 'dw', s4: 's4', line_tagid: '-999999999-', data: 'mine' },
    if_show_tip,
  })

test('the common post signs the request and answers with what the caller wants back', async () => {
  await common()
  expect(sent).toMatchObject({ dt: 'getAllShouHuoRen', dw: 'x', s2: 'secret' })
  expect(heard()).toStrictEqual({ dw: 'x', page: 'dw', s4: undefined, data: reply })
  expect(JSON.stringify(log.mock.calls)).not.toMatch(/secret|forged/)
})

test('the common post says only what its caller lets it say', async () => {
  await common({ tip_0000: true, tip_9999: false, tip_connect_error: false })
  expect(toasts()).toEqual(['好的'])
  reply = { code: '9991', msg: '请重新登录' }
  await common()
  expect(fn_callback).toHaveBeenCalledTimes(1)
  // The list isn't emptied before this, so the check also needs the new toast to have replaced
  // '好的'.
  expect(toasts()).toEqual(['请求失败了'])
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await common()
  expect(toasts()).toEqual(['连接失败了,一会儿再试吧'])
  shown.notices.length = 0
  await common({ tip_0000: true, tip_9999: true, tip_connect_error: false })
  expect(toasts()).toEqual([])
})

test('an outdated session ends here when the server says so, and only then', async () => {
  // '9999' comes last because it clears the session, while each round first expects the token to
  // be 'secret'. '0001' settles nothing, so the callback isn't called at all.
  for (const [code, isOver] of [
    ['0001', undefined],
    ['0000', false],
    ['9999', true],
  ] as const) {
    reply = { code }
    expect(store.get('userToken')).toBe('secret')
    fn_callback.mockClear()
    await JXMO_User.fn_checkLoginByToken({ dt: 'own' }, fn_callback, row)
    expect(sent.dt).toBe('own')
    expect(fn_callback.mock.calls).toEqual(isOver === undefined ? [] : [[isOver, row]])
  }
  expect(store.get('userToken')).toBe('toReg')
})
