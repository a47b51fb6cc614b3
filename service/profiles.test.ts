/*
 * Sends profile and text-post requests to a test server and reads back what they left behind. Each
 * test logs a user in, posts its fields with `upload` or `ask`, then asks for the profile or the
 * list of posts again, so stored state is checked as well as the direct answer. Pictures travel
 * inside the fields as data addresses. The steps of a test build on each other: a later save is
 * judged by what an earlier one stored, so their order matters.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const { ask, login, upload, get } = testServer()

/**
 * Draws a plain 900 by 900 JPEG in the given colour and encodes it as base64 text, so a picture
 * can be sent as an ordinary field without a file part.
 */
async function dataAddress(background: string) {
  const bytes = await sharp({ create: { width: 900, height: 900, channels: 3, background } })
    .jpeg()
    .toBuffer()
  return `data:image/jpeg;base64,${bytes.toString('base64')}`
}

test('a shop profile keeps the pictures that a save leaves alone, and takes nothing but pictures', async () => {
  const { userId, userToken } = await login('yipin')
  // Asks afresh at each call, so every use sees what is stored at that moment. Visitor 3 is passed
  // because `isMyGuanZhu` depends on who is looking.
  const profile = () => ask('at_new', { dt: 'getUserDetail', userId, visitorUserId: 3, userToken })
  // Name and services go along with every save, and `fields` comes last in the object, so a step
  // can add to them or override them.
  const save = (fields: Record<string, string>) =>
    upload(
      { dt: 'updateMeDpInfo', dw: 'updateOthers', userToken, dp_name: '衣品', dp_fuwu: '1|3', ...fields },
      undefined,
      'at_new',
    )

  await save({ sp_detail_pic1: await dataAddress('teal'), sp_detail_pic1_update: 'yes' })
  // The address is kept as the reference for the next step: an unchanged address there means that
  // the picture was left alone.
  const { dp_pic1_720 } = await profile()
  expect((await get(dp_pic1_720)).headers['content-type']).toBe('image/jpeg')
  // The picture field is there but empty, and the flag is 'no'. The flag has to win, or this save
  // of the introduction would wipe the picture.
  await save({ sp_detail_pic1: '', sp_detail_pic1_update: 'no', dp_jieshao: '自有工厂' })
  expect(await profile()).toMatchObject({ dp_pic1_720, dp_jieshao: '自有工厂', dp_fuwu: '1|3', isMyGuanZhu: 1 })
  // The flag asks for a replacement, but the data is not a usable picture in spite of its JPEG
  // label, so the whole save must be refused.
  expect(await save({ sp_detail_pic1: 'data:image/jpeg;base64,AAAA', sp_detail_pic1_update: 'yes' })).toMatchObject({
    status: 400,
  })
  // The flag is 'yes' and no picture field is sent at all, which is how a picture is removed. The
  // profile then gives an empty text in place of an address.
  await save({ sp_detail_pic1_update: 'yes' })
  expect((await profile()).dp_pic1_720).toBe('')
})

test('an application for verification is noted, and leaves the shop profile alone', async () => {
  const { userId, userToken } = await login('yipin')
  const profile = () => ask('at_new', { dt: 'getUserDetail', userId })
  // These three values are compared again at the end. Contact and address are filled in so that
  // the empty ones in the application would show up if they were written.
  const shop = { dp_name: '衣品', dp_lxfs: '020-1234', dp_address: '布市路18号' }
  await upload({ dt: 'updateMeDpInfo', userToken, ...shop }, undefined, 'at_new')
  // The name differs from the shop's and two fields are empty: had the application been saved like
  // a profile, all three would have changed.
  const application = { dp_name: '衣品服饰有限公司', dp_lxfs: '', dp_address: '', user_type: '2' }
  expect(await ask('at_new', { dt: 'userRenZheng', userToken, ...application })).toMatchObject({ code: '918' })
  // The shop's own texts are still there, and only `dp_renzheng` has gone to 1.
  expect(await profile()).toMatchObject({ ...shop, dp_renzheng: 1 })
})

test('an older screen publishes a text post with its picture in one step, and changes it', async () => {
  const { userId, userToken } = await login('nanhu')
  const picture = await dataAddress('navy')
  // The picture goes into the second slot with the first left out, so the count of 1 below also
  // shows that a gap before it does no harm.
  const post = { dt: 'addWenzhang', wz: 'wenan', sp_desc: '早安', sp_detail_pic2: picture, userToken }
  const { body } = await upload(post, undefined, 'at_new')
  // `sp0` is the first entry of page 0, and the post just published is expected there.
  const posts = () => ask('at_new', { dt: 'getWenAnHTML', page: 0, dw: 'wenan', userId, viewUserId: userId })
  expect((await posts()).sp0).toMatchObject({ sp_id: body.spId, sp_desc: '早安', spImgCount: 1 })
  // The post is named by the id from the publishing answer. With 'no' for slot 2 and no picture
  // sent, the new text must come through while the count stays at 1.
  const edit = { dt: 'updateWenzhang', dealSpId: body.spId, sp_desc: '晚安', sp_detail_pic2_update: 'no', userToken }
  await upload(edit, undefined, 'at_new')
  expect((await posts()).sp0).toMatchObject({ sp_desc: '晚安', spImgCount: 1 })
})
