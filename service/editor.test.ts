/*
 * Exercises the item editor through the same commands that a client sends, and reads the results
 * back with `detail` instead of looking into the database. All tests share one server and log in
 * as the users of the demo data. What one test writes is still there for the next, so they look up
 * ids as they go, apart from a few low ones that the seed makes first.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const server = testServer()
const { ask, login, upload } = server

/**
 * The value of `dt` alone decides between a new item and an edit; both forms go to the same
 * command.
 */
const NEW = 'addShangPin_0120_0407_061122'
const EDIT = 'updateShangPin_0120_0407_061112'
/**
 * Sends fields without a file. Picture uploads below do the opposite: they pass a file and name no
 * command.
 */
const save = (fields: Record<string, string | number>) => upload(fields, undefined, 'at_update_sp061122')

const detail = async (spId: number, userId: number) =>
  (await ask('at_get_detail_20161122', { dt: 'getSpDetail_0111_061122', spId, userId, dwm: 'memo' })).sp0

/**
 * Fetches the three keys that go into the form of a new product. The first test shows that they
 * may be used twice, but that a changed `canKeyT` is refused.
 */
const permission = async (userToken: string) => {
  const { canKeyT, canKeyS, canKeyG } = await ask('at_get', { dt: 'checkIfCanAdd', userToken })
  return { canKeyT, canKeyS, canKeyG }
}

/**
 * The height is fixed at 900, so the width tells pictures apart: the one of 800 is found again as
 * '800x900'.
 */
async function photo(width: number) {
  const bytes = await sharp({ create: { width, height: 900, channels: 3, background: 'teal' } })
    .jpeg()
    .toBuffer()
  return new Blob([new Uint8Array(bytes)], { type: 'image/jpeg' })
}

/**
 * A combination with a single entry, percent-encoded as the form expects it. The ids are the same
 * each time; only the name differs.
 */
const choice = (name: string) =>
  encodeURIComponent(
    JSON.stringify({ c: 1, gg_list: [{ gg_id: '1', gg_name: '颜色', gg_zhi_id: '7', gg_zhi_name: name }] }),
  )

test('a product is published with its rows and pictures; the same form once more makes another one', async () => {
  const { userToken, userId } = await login('xinshou')
  // The fields for an item without rows hold '-', so the price and stock checked later can only
  // come from the two rows. Their stock is 5 and '1,000件', which has to be read as 1000 and gives
  // 1005.
  const form = {
    dt: NEW,
    doc_type: '1',
    userToken,
    ...(await permission(userToken)),
    sp_name: '',
    sp_desc: '手工皂\n三块装',
    sp_owner_memo: '进价8',
    sp_bianhao: '171',
    sp_price_noXingHao: '-',
    sp_kucun_noXingHao: '-',
    sp_price: '19.9',
    sp_gui_ges_nums: 2,
    sp_price_0: '19.9',
    sp_kucun_0: '5',
    sp_xinghao_0: '白',
    sp_xinghao_new_0: choice('白'),
    sp_price_1: '25',
    sp_kucun_1: '1,000件',
    sp_xinghao_1: '绿',
    sp_xinghao_new_1: choice('绿'),
  }
  const first = (await save(form)).body
  const { spId } = first
  // A higher id shows that the second save made another item and did not overwrite the first.
  expect((await save(form)).body.spId).toBeGreaterThan(spId)
  expect(await save({ ...form, canKeyT: 'made up' })).toMatchObject({ status: 400 })
  const { body } = await save({ ...form, dt: EDIT, dealSpId: spId })

  // Tokens and keys count from 0 but slots from 1, so slot 3 takes `token2` and `key_name_2`. The
  // grant is that of the edit unless another is passed.
  const picture = (slot: number, grant = body) => ({
    spId,
    token: grant[`token${slot - 1}`],
    key: grant[`key_name_${slot - 1}`],
    'x:imgOrder': slot,
  })
  // The edit has replaced the upload grant of the first save, so the old token no longer works.
  expect(await upload(picture(1, first), await photo(600))).toMatchObject({ status: 400 })
  expect(await upload(picture(1), await photo(700))).toMatchObject({ status: 200 })
  // Slot 2 stays empty on purpose. The checks below expect two pictures, an empty second address
  // and the size under slot 3, so the gap must not close up.
  expect(await upload(picture(3), await photo(800))).toMatchObject({ status: 200 })

  const item = await detail(spId, userId)
  expect(item).toMatchObject({
    sp_desc: '手工皂\r\n三块装',
    sp_owner_memo: '进价8',
    sp_price: '19.9',
    sp_kucun: '1005',
    spImgCount: 2,
    sp_detail_pic2: '',
    sp_pic_wh_3: '800x900',
  })
  // `sp_gui_ges` is JSON text within the answer. The combination was sent encoded but comes back
  // as an object.
  const { all_guige_c, all_guige_list } = JSON.parse(item.sp_gui_ges)
  expect(all_guige_c).toBe(2)
  expect(all_guige_list[1]).toMatchObject({
    sp_xinghao: '绿',
    sp_price: '25',
    sp_xinghao_new_json: { c: 1, gg_list: [{ gg_zhi_name: '绿' }] },
  })
})

test('an edit keeps the pictures it names in their new places, and a refused one changes nothing', async () => {
  const { userToken, userId } = await login('yipin')
  const list = { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId: userId, userId, doc_type: '1' }
  const { sp_id } = (await ask('at_get_20161129', list)).sp0
  const before = await detail(sp_id, userId)
  // Names the old third picture first and the old first one second, the latter by its 720 address.
  // The edit must recognise both, reorder them and drop the rest. The name is not sent, and is
  // expected to stay as it was.
  const form = {
    dt: EDIT,
    dealSpId: sp_id,
    doc_type: '1',
    userToken,
    sp_desc: '改过的描述',
    sp_gui_ges_nums: 0,
    sp_price_noXingHao: '66',
    sp_kucun_noXingHao: '9',
    oriPicUrl1: before.sp_detail_pic3,
    oriPicUrl2: before.sp_detail_pic1_720,
    sp_fenlei_DB: before.sp_fenlei_DB,
  }

  const other = await login('nanhu')
  // Each entry spoils the valid form in one way: another shop's user, no user, no description, an
  // address that is none of the item's pictures, and a combination that cannot be decoded, since a
  // lone '%' is no valid escape.
  const refused: Record<string, string | number>[] = [
    { userToken: other.userToken },
    { userToken: 'null' },
    { sp_desc: '' },
    { oriPicUrl3: 'http://elsewhere/ruv/file/../../etc' },
    { sp_gui_ges_nums: 1, sp_xinghao_0: '红', sp_xinghao_new_0: '%' },
  ]
  // The second argument of `expect` names the case that failed.
  for (const wrong of refused)
    expect(await save({ ...form, ...wrong }), JSON.stringify(wrong)).toMatchObject({ status: 400 })
  // Compares the whole detail, so a refused edit that had written even one field would show up.
  expect(await detail(sp_id, userId)).toEqual(before)

  expect(await save(form)).toMatchObject({ status: 200 })
  expect(await detail(sp_id, userId)).toMatchObject({
    sp_name: before.sp_name,
    sp_desc: '改过的描述',
    sp_price: '66',
    sp_kucun: '9',
    sp_gui_ges: '{"all_guige_c":0,"all_guige_list":[]}',
    spImgCount: 2,
    sp_detail_pic1: before.sp_detail_pic3,
    sp_detail_pic2: before.sp_detail_pic1,
    sp_fenlei_DB: before.sp_fenlei_DB,
  })

  // A model that is only words has an empty combination, which comes back with the next edit.
  const model = { sp_gui_ges_nums: 1, sp_xinghao_0: '均码', sp_price_0: '66', sp_kucun_0: '9' }
  await save({ ...form, ...model })
  const [{ sp_xinghao_new_json }] = JSON.parse((await detail(sp_id, userId)).sp_gui_ges).all_guige_list
  // Sends the combination back just as it was received, which is what an editor does with a row
  // that nobody touched.
  const same = { ...model, sp_xinghao_new_0: encodeURIComponent(JSON.stringify(sp_xinghao_new_json)) }
  expect(await save({ ...form, ...same })).toMatchObject({ status: 200 })
})

test("a copy leaves the other merchant's categories behind; a deleted category leaves its items", async () => {
  const { userToken, userId } = await login('zhuanzhuan')
  // User 1 is the first in the seed's list, the clothing shop.
  const list = { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId: 1, userId, doc_type: '1' }
  const { sp_id } = (await ask('at_get_20161129', list)).sp0
  const source = await detail(sp_id, userId)
  // Without a category at the source, the check for its absence in the copy would prove nothing.
  expect(source.sp_fenlei_DB).not.toBe('')
  const { fenlei_id } = await ask('at_new', { dt: 'newLeiBie', userToken, fenlei_name: '自留款' })

  // The category field joins ids with '|'. It names the source's categories and the user's own
  // one, and only the latter may arrive in the copy.
  const { body } = await save({
    dt: NEW,
    doc_type: '1',
    userToken,
    canKeyT: '',
    sp_desc: source.sp_desc,
    addToMy: 'yes',
    addToMy_yuantou_spid: sp_id,
    sp_gui_ges_nums: 0,
    sp_price_noXingHao: '99',
    oriPicUrl1: source.sp_detail_pic1,
    sp_fenlei_DB: `${source.sp_fenlei_DB}|${fenlei_id}`,
  })
  const copy = await detail(body.spId, userId)
  expect(copy).toMatchObject({
    userId,
    sp_price: '99',
    sp_detail_pic1: source.sp_detail_pic1,
    sp_fenlei_DB: String(fenlei_id),
  })

  // An older editor sends the whole item at once.
  const older = { dt: 'addShangPin', userToken, sp_desc: '大衣', sp_leibie: '5', sp_fenlei_DB: `1|${fenlei_id}` }
  const { spId } = (await upload(older, undefined, 'at_new')).body
  expect(await detail(spId, userId)).toMatchObject({ sp_leibie: '5', sp_fenlei_DB: String(fenlei_id) })

  const { userToken: stranger } = await login('xinshou')
  // Another user's attempt comes first, while the category still exists; otherwise its failure
  // would say nothing about ownership.
  expect(await ask('at_new', { dt: 'delLeiBie', userToken: stranger, fenlei_id })).toMatchObject({ code: '0001' })
  expect(await ask('at_new', { dt: 'delLeiBie', userToken, fenlei_id })).toMatchObject({ code: '918' })
  // The item itself must still be found; only its category field is empty now.
  expect(await detail(body.spId, userId)).toMatchObject({ sp_fenlei_DB: '' })
})

test('an article keeps each text with its picture, and the server copies it whole', async () => {
  const { userToken, userId } = await login('yipin')
  const { body } = await save({
    dt: NEW,
    doc_type: '4',
    isTuiWen: 'yes',
    userToken,
    sp_name: '开学清单',
    sp_desc: '',
    sp_desc_1: '<b>书包</b>',
    sp_desc_2: '',
    sp_desc_3: '文具',
  })
  // `token1` belongs to slot 2, whose text is empty. So slots 1 and 3 have words without a picture
  // and slot 2 a picture without words, and the copy must keep all three in place.
  await upload({ spId: body.spId, token: body.token1, key: body.key_name_1, 'x:imgOrder': 2 }, await photo(500))

  const buyer = await login('zhuanzhuan')
  const copy = { dt: 'getSpDetail_0111', spId: body.spId, dwxxx: 'tw', dwyyy: 'addToWode', afterAuth: 'no' }
  // Copying needs a login, so the same request is sent first without and then with a user's token.
  expect(await ask('at_get_detail', copy)).toMatchObject({ code: '9991' })
  expect(await ask('at_get_detail', { ...copy, userToken: buyer.userToken })).toMatchObject({
    code: '017',
    msg: expect.stringMatching(/./),
  })
  const list = {
    dt: 'getXinKuanFromAuser_ALL_GUANZHU',
    dw1: 'wode',
    viewUserId: buyer.userId,
    userId: buyer.userId,
    doc_type: '4',
  }
  // The answer to a copy shows the original, so the copy has to be looked up in the buyer's own
  // list.
  const { sp0 } = await ask('at_get_20161129', list)
  const original = await detail(body.spId, userId)
  const { sp_desc_1, sp_desc_2, sp_desc_3, sp_detail_pic2 } = original
  expect(await detail(sp0.sp_id, buyer.userId)).toMatchObject({
    sp_name: '开学清单',
    sp_desc_1,
    sp_desc_2,
    sp_desc_3,
    sp_detail_pic2,
  })

  const page = (await server.get(sp0.tw_url)).body
  expect(page).toContain(`src="${new URL(sp_detail_pic2).pathname}?`)
  // The first text contains markup, which must reach the page as text and not as a tag.
  expect(page).not.toContain('<b>书包')
})

test('an export keeps the platform token for the one whom the item was shown to', async () => {
  // `s` is the token that came with the item for user 3. It contains that id between hyphens, and
  // putting 1 in its place below has to make it invalid.
  const { sp0 } = await ask('at_get', { dt: 'getSpSingleLine_0321', spId: 1, userId: 3 })
  const request = { dt: 'getSpDetail_0111', spId: 1, u_token: sp0.s, res: 'allowed', afterAuth: 'yes' }
  expect(await ask('at_get_detail', request)).toMatchObject({ code: '017', c: 1, userWeidian_access_token: 'allowed' })
  expect(await ask('at_get_detail', { ...request, u_token: sp0.s.replace('-3-', '-1-') })).toMatchObject({
    code: '0001',
  })
  expect(await ask('at_get_detail', { ...request, afterAuth: 'no' })).not.toHaveProperty('userWeidian_access_token')

  const { userToken, userId } = await login('zhuanzhuan')
  // Called before and after the reset, as the same question must get the opposite answer.
  const kept = () => ask('at_get', { dt: 'getUserWeidianToken_1210', userId })
  expect(await kept()).toMatchObject({ ifReAuth: 'no', userWeidian_access_token: 'allowed' })
  await ask('at_update1', { dt: 'resetWeidianToken', userToken, userId })
  expect(await kept()).toMatchObject({ ifReAuth: 'yes', userWeidian_access_token: '' })
})

test('an item may have hundreds of rows', async () => {
  const { userToken } = await login('xinshou')
  // 300 rows of four fields make 1200 form fields, so a limit on their number has to lie above
  // that. The row number in each name keeps the fields apart when they are merged into one form.
  const rows = Array.from({ length: 300 }, (_, row) => ({
    [`sp_price_${row}`]: '9',
    [`sp_kucun_${row}`]: '1',
    [`sp_xinghao_${row}`]: `色${row}`,
    [`sp_xinghao_new_${row}`]: choice(`色${row}`),
  }))
  const form = {
    dt: NEW,
    doc_type: '1',
    userToken,
    ...(await permission(userToken)),
    sp_desc: '线',
    sp_gui_ges_nums: 300,
  }
  expect(await save(Object.assign({}, form, ...rows))).toMatchObject({ status: 200 })
})
