/*
 * Exercises items through a test server: lists, the owner's actions, forwards, uploads and shared
 * pictures. The tests share that server's data, so order matters: the fixed counts come first,
 * before later tests delete an item and log a forward. The last two call the drawing code
 * directly, with pictures made up on the spot.
 */
import sharp, { type Sharp } from 'sharp'
import { expect, test } from 'vitest'
import { type Article, drawArticle, hasChineseFont } from './articles'
import { readCode } from './readCode'
import type { Service } from './service'
import { testServer } from './testServer'
import { drawMark } from './watermark'

/**
 * One server for the whole file: what a test changes stays changed for those after it.
 */
const server = testServer()
const { ask, login } = server

type Fields = Record<string, string | number>
/**
 * These values filter nothing: kind and category '0' add no condition, and an empty search has no
 * words.
 */
const LIST = {
  dt: 'getXinKuanFromAuser_ALL_GUANZHU',
  dw: 'zuixin',
  doc_type: '0',
  currentShowFenLeiId: '0',
  searchStr: '',
}

/**
 * Asks for page after page until one is empty, and gathers the records from sp0, sp1 and so on.
 * The empty page has to carry the same code as the others.
 */
async function all(fields: Fields) {
  const records = []
  for (let page = 0; ; page++) {
    const reply = await ask('at_get_20161129', { ...LIST, ...fields, page })
    expect(reply.code).toBe('017')
    if (!reply.c) return records
    for (let index = 0; index < reply.c; index++) records.push(reply[`sp${index}`])
  }
}

test('every scope, kind and search shows its own items, each once, page by page', async () => {
  const viewer = { userId: 3, viewUserId: 3 }
  const followed = await all({ ...viewer, dw1: 'guanzhu' })
  // The seeded items of the two followed shops, 98 in all. The set of ids shows that no item came
  // twice across pages.
  expect(followed).toHaveLength(48 + 10 + 4 + 30 + 6)
  expect(new Set(followed.map(({ sp_id }) => sp_id)).size).toBe(followed.length)
  expect(new Set(followed.map(({ userId }) => userId))).toEqual(new Set([1, 2]))

  // 'guanzhu' goes by userId and 'wode' by viewUserId, so the cases replace different fields. A
  // search for '%' finds nothing because it is taken as a plain character, not as a wildcard.
  const cases: [Fields, number][] = [
    [{ dw1: 'wode', viewUserId: 1, doc_type: '4' }, 4],
    [{ dw1: 'wode' }, 5],
    [{ dw1: 'shoucang' }, 3],
    [{ dw1: 'zhuanfa' }, 2],
    [{ dw1: 'guanzhu', searchStr: 'NH1003' }, 1],
    [{ dw1: 'guanzhu', searchStr: '%' }, 0],
    [{ dw1: 'guanzhu', userId: 4 }, 0],
  ]
  for (const [fields, count] of cases)
    expect(await all({ ...viewer, ...fields }), JSON.stringify(fields)).toHaveLength(count)
})

test('only the owner deletes, refreshes to the top and reads the private note', async () => {
  const owner = await login('yipin')
  const other = await login('nanhu')
  const own = { dw1: 'wode', viewUserId: 1, dwm: 'memo' }
  const items = await all({ ...own, userId: 1 })
  // The last item is the one refreshed longest ago, so its move to the front can be seen.
  const last = items.at(-1)
  expect(last.sp_owner_memo).toContain('进货价')
  // The same shop is listed, but asked for by user 3: the note isn't blank then, it is missing.
  expect((await all({ ...own, userId: 3 })).at(-1)).not.toHaveProperty('sp_owner_memo')

  // Both calls say userId 1 and differ in the token alone: the refresh goes by who is signed in.
  const refresh = { dt: 'shuaxin_zhiding_sp', spId: last.sp_id, userId: 1 }
  expect(await ask('at_0217', { ...refresh, userToken: other.userToken })).toMatchObject({ code: '0001' })
  expect(await ask('at_0217', { ...refresh, userToken: owner.userToken })).toMatchObject({ code: '0000' })
  expect((await all({ ...own, userId: 1 }))[0].sp_id).toBe(last.sp_id)

  expect(await ask('at_new', { dt: 'doDelIt', spId: last.sp_id, userId: 2 })).toMatchObject({ code: '0001' })
  expect(await ask('at_new', { dt: 'doDelIt', spId: last.sp_id, userId: 1 })).toMatchObject({ code: '0000' })
  expect(await all({ ...own, userId: 1 })).toHaveLength(items.length - 1)
  // The row of a deleted item still answers with success, but with sp_id 0, while the request for
  // the whole item is refused.
  const line = { dt: 'getSpSingleLine_0321', spId: last.sp_id, userId: 1 }
  expect(await ask('at_get', line)).toMatchObject({ code: '017', sp0: { sp_id: 0 } })
  expect(await ask('at_new', { dt: 'getShangPin', sp_id: last.sp_id })).toMatchObject({ code: '0001' })
})

test('a forward gets marked pictures at full size, and stands in the list once it is logged', async () => {
  // The item is fetched as user 3, because its s and ss vouch for the viewer it was shown to. That
  // is why user 4 can't use them below.
  const [item] = await all({ dw1: 'wode', viewUserId: 1, userId: 3 })
  const request = {
    dt: 'get_sp_shuiyin_pic',
    userId: 3,
    spId: item.sp_id,
    sp_user_id: 1,
    s: item.s,
    ss: item.ss,
    addZfLog: 'no',
  }
  expect(await ask('at_get_sp_shuiyin', { ...request, userId: 4 })).toMatchObject({ code: '0001' })

  const addresses = (await ask('at_get_sp_shuiyin', request)).sp_pic_720_arr.split('||')
  expect(addresses).toHaveLength(Number(item.spImgCount))
  // Measures the picture that really arrives, whatever its address promises.
  const size = async (address: string) => sharp((await server.get(address)).rawPayload).metadata()
  expect(await size(addresses[0])).toMatchObject({ width: 675, format: 'jpeg' })
  // Without its query, the address leads to the stored picture at its full 675 by 900.
  expect(await size(addresses[0].split('?')[0])).toMatchObject({ width: 675, height: 900 })
  expect(await size(item.sp_detail_pic1)).toMatchObject({ width: 240, height: 240 })
  // Both addresses lose their query, so the bytes compared are those of the stored files, and a
  // mere difference in size can't pass for a mark.
  const marked = (await server.get(addresses[0].split('?')[0])).rawPayload
  const plain = (await server.get(item.sp_detail_pic1.split('?')[0])).rawPayload
  expect(marked.equals(plain)).toBe(false)

  const forwards = () => all({ dw1: 'zhuanfa', userId: 3 })
  // Counted just before, since the list already holds seeded forwards.
  const before = (await forwards()).length
  await ask('at_get_sp_shuiyin', { dt: 'addZfLog', userId: 3, spId: item.sp_id, sp_user_id: 1 })
  expect(await forwards()).toHaveLength(before + 1)
})

test('an upload grant takes one picture, and nothing but a picture', async () => {
  const { userToken } = await login('zhuanzhuan')
  const grant = await ask('at_7', { dt: 'getTokenX_7', userId: 3, userToken })
  const fields = { key: grant.key_name_, dttype: 'tx', token: grant.token }
  const picture = await sharp({ create: { width: 300, height: 200, channels: 3, background: 'red' } })
    .jpeg()
    .toBuffer()
  const image = new Blob([new Uint8Array(picture)], { type: 'image/jpeg' })

  // A wrong key and a file that is no picture are refused without using up the grant: the same
  // token still works for the two uploads that follow.
  expect(await server.upload({ ...fields, key: '../../secret' }, image)).toMatchObject({ status: 400 })
  expect(await server.upload(fields, new Blob(['<script>'], { type: 'image/jpeg' }))).toMatchObject({ status: 400 })
  // The second picture has other bytes, so that the stored one tells which upload won.
  const other = await sharp(picture).negate().jpeg().toBuffer()
  // Both go out at once, and either may come first. Sorting the statuses leaves the one thing that
  // matters: one is taken, one refused.
  const both = await Promise.all([image, new Blob([new Uint8Array(other)])].map((file) => server.upload(fields, file)))
  expect(both.map(({ status }) => status).sort()).toEqual([200, 400])
  const taken = both[0]!.status === 200 ? picture : other

  const { user_tx } = await ask('at_get', { dt: 'getMyDetail_1208', userId: 3, userToken })
  // The bytes are as uploaded, since this picture carries no metadata to be taken out.
  expect((await server.get(user_tx.split('?')[0])).rawPayload.equals(taken)).toBe(true)
  // Whoever only looks at it gets no more than that.
  expect(await sharp((await server.get(user_tx)).rawPayload).metadata()).toMatchObject({ width: 240, height: 240 })
})

test('a stored picture tells nothing of where it was taken, and has no end of pixels', async () => {
  const { userToken } = await login('zhuanzhuan')
  // Gets a new grant for every picture, as each takes just one, and gives the reply along with
  // what the server then holds under that key.
  async function upload(picture: Sharp) {
    const grant = await ask('at_7', { dt: 'getTokenX_7', userId: 3, userToken })
    const file = new Blob([new Uint8Array(await picture.toBuffer())])
    const reply = await server.upload({ key: grant.key_name_, dttype: 'tx', token: grant.token }, file)
    return { ...reply, stored: (await server.get(`/ruv/file/${grant.key_name_}`)).rawPayload }
  }
  const create = { width: 60, height: 40, channels: 3, background: '#f80' } as const
  for (const format of ['jpeg', 'png', 'webp', 'avif'] as const) {
    // Orientation 6 is a quarter turn, so 60 by 40 pixels are seen as 40 by 60. This has to
    // survive while the place goes: fewer than 40 bytes of EXIF can hold the orientation, but not
    // the coordinates as well.
    const photo = sharp({ create })
      .withMetadata({ orientation: 6 })
      .withExif({ IFD3: { GPSLatitude: '23/1 7/1 0/1' } })
    const { status, stored } = await upload(photo.toFormat(format))
    expect(status).toBe(200)
    const { autoOrient, exif = [] } = await sharp(stored).metadata()
    expect([autoOrient, exif.length < 40], format).toEqual([{ width: 40, height: 60 }, true])
  }

  // With nothing to take out, the file has to be stored byte for byte, not encoded anew with a
  // loss.
  const plain = sharp({ create }).avif()
  expect((await upload(plain)).stored).toEqual(await plain.toBuffer())

  // 81 million pixels of one colour make a small PNG, so it is the number of pixels that is
  // refused here, not the size of the file.
  const endless = sharp({ create: { ...create, width: 9000, height: 9000 } }).png()
  expect(await upload(endless)).toMatchObject({ status: 400, body: { msg: '图片太大了，请选择小一点的图片' } })
})

// Skipped on a machine without a Chinese font, where the text couldn't be drawn.
test.runIf(await hasChineseFont())(
  'an article is shared as one picture, with the card of whoever shares it',
  async () => {
    const { userToken } = await login('zhuanzhuan')
    const [article] = await all({ dw1: 'wode', viewUserId: 1, userId: 3, doc_type: '4' })
    // Asks for the article's picture, with or without the card. The defaults are the signed-in
    // user and the seeded article; the refusals below replace one of them at a time.
    const picture = (dai_erweima: string, user_token = userToken, sp_id = article.sp_id) =>
      server.get(
        `/ruv/ruv_at_qrcode_20180724.php?dt=spQrCode_zhuantuiwen&dw=returnImgUrl&${new URLSearchParams({ sp_id, dai_erweima, user_token })}`,
      )

    const { userId_qr_md5 } = await ask('at_get', { dt: 'getMyDetail_1208', userToken })
    const shared = (await picture('yes')).rawPayload
    // The article is user 1's, but the code on the card has to be that of user 3, who shares it.
    expect(await readCode(shared)).toBe(userId_qr_md5)
    const { height } = await sharp(shared).metadata()
    const plain = await sharp((await picture('no')).rawPayload).metadata()
    // The card adds to the height, which is how the plain picture is told from the shared one.
    expect(height).toBeGreaterThan(plain.height)

    expect((await picture('yes', 'toReg')).statusCode).toBe(403)
    expect((await picture('no', userToken, '1')).statusCode).toBe(404)
  },
)

test('the code of an item shows that item, and leads to whoever shares it', async () => {
  const { userToken } = await login('zhuanzhuan')
  const { userId_qr_md5 } = await ask('at_get', { dt: 'getMyDetail_1208', userToken })
  const codes = []
  for (const sp_id of [1, 2]) {
    const { barImg } = await ask('at_qrcode', { dt: 'spQrCode', sp_id, user_token: userToken })
    codes.push((await server.get(`/ruv/${barImg}`)).rawPayload)
  }
  // Both codes read the same, as they name the sharer; the pictures around them differ by item.
  expect(await Promise.all(codes.map(readCode))).toEqual([userId_qr_md5, userId_qr_md5])
  expect(codes[0]!.equals(codes[1]!)).toBe(false)
})

/** What the server has stored of a picture of that size. */
const stripe = (width: number, height: number) =>
  sharp({ create: { width, height, channels: 3, background: 'red' } })
    .jpeg()
    .toBuffer()

// Extremes of length, width and emptiness that could leave the drawing with a size it can't make.
// The blanks include a zero-width space, which isn't empty as a string but shows nothing.
test.runIf(await hasChineseFont()).each<[string, Article['parts'], string?]>([
  ['nine long pictures', Array(9).fill({ file: '750x6000' })],
  ['a picture of one pixel’s width', [{ file: '1x3000' }]],
  ['a text of 4,000 lines', [{ text: '新款\n'.repeat(4000) }]],
  ['a text without an end', [{ text: '新款'.repeat(20_000) }]],
  ['a title and a text of blanks', [{ text: ' \n\u200b' }], '  '],
])('an article with %s becomes a picture, too', async (_, parts, name = '新款') => {
  // Stands for the store: a file's name is its size, so '750x6000' gives a picture of 750 by 6000.
  const read = (file: string) => {
    const [width, height] = file.split('x').map(Number)
    return stripe(width!, height!)
  }
  // Has just the part of the service that drawing an article uses here; the cast hides that the
  // rest is absent.
  const service = { pictures: { read } } as unknown as Service
  const picture = await drawArticle(service, { id: 1, name, created_at: 0, parts })
  const { format, width } = await sharp(picture).metadata()
  expect(format).toBe('jpeg')
  // Holds for the picture one pixel wide, too: the article doesn't shrink to the width of what is
  // in it.
  expect(width).toBeGreaterThan(200)
})

// One pixel is too narrow for any digit. The picture has to come back at its height instead of the
// forward failing.
test('a picture that has no room for the forwarder’s number goes on without it', async () => {
  expect(await sharp(await drawMark(await stripe(1, 3000), '000001')).metadata()).toMatchObject({ height: 3000 })
})
