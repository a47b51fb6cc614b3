/*
 * Plays two users who write to each other through the server's commands and checks what the other
 * side then gets to see. A helper logs both in, opens the conversation and hands back the calls of
 * one side, so a test usually builds two of them, one for each direction. One side sends, and the
 * other fetches, counts, marks or hides what came. The exact counts and the empty list expected
 * below hold only if a test starts without the messages of the tests before it.
 */
import { expect, test, vi } from 'vitest'
import { Store } from './database'
import { testServer } from './testServer'

const server = testServer()
const { ask, login, upload } = server

/**
 * Acts for `from` towards `to`. Following has to come before sending, because a text to someone
 * who isn't a contact is refused; `follows: false` leaves that step out. The conversation id
 * belongs to the side of `from`, so the chat in the opposite direction has another one.
 */
async function chat(from: string, to: string, { follows = true } = {}) {
  const [{ userId, userToken }, { userId: peer }] = [await login(from), await login(to)]
  if (follows) await ask('at_new', { dt: 'doGuanZhu', beiGzUserId: peer, userId, dw: 'addGuanzhu' })
  const { wode_im_id } = await ask('at_tongxunlu', { dt: 'addToIm_20160215', imUserId: peer, userId })
  const form = { dt: 'sendMsg__0129', senderUserId: userId, toUserId: peer, wode_im_id, userToken }
  // What is read was sent by the peer, hence `senderUserId: peer`. The given fields are spread
  // last and replace the defaults, such as the 0 that asks for everything from the start.
  const read = (dt: string, fields = {}) =>
    ask('at_xiaoxi', {
      dt,
      wode_im_id,
      last_refresh_detail_id: 0,
      userId,
      userToken,
      senderUserId: peer,
      ...fields,
    })
  return {
    // Goes out as an upload form and gives `{ status, body }`, while sendProduct gives the reply
    // itself. Fields passed in win over the valid ones of the form, so a test can spoil just one
    // of them.
    send: (fields: Record<string, string>) => upload({ ...form, ...fields }, undefined, 'at_xiaoxi'),
    sendProduct: (fields: Record<string, string>) => ask('at_xiaoxi', { ...form, msg_type: '4', ...fields }),
    newest: () => read('getWoDeIMdetail_latest__0129', { before_im_id: 'last10' }),
    before: (id: number) => read('getWoDeIMdetail_latest__0129', { before_im_id: id }),
    received: (after: number) => read('getWoDeIMdetail_OnlyIReceived__0129', { last_refresh_detail_id: after }),
    unread: async () => (await ask('at_xiaoxi', { dt: 'getWoDeIM_newMsg_0204', userId, userToken })).c,
    // In this command `userId` is the peer whose messages were read; the reader is known by the
    // token.
    markRead: () =>
      ask('at_xiaoxi', { dt: 'setZeroWoDeIM__0129', userId: peer, imUserId: userId, id: wode_im_id, userToken }),
    list: () => ask('at_xiaoxi', { dt: 'getWoDeIM_x__1011', userId, userToken }),
    remove: () => ask('at_xiaoxi', { dt: 'removeFromgImlist', imid: wode_im_id, userId, toUserId: peer, userToken }),
  }
}

test('messages reach the other side in order, unread until they are looked at', async () => {
  const [buyer, seller] = [await chat('xinshou', 'nanhu'), await chat('nanhu', 'xinshou')]
  const ids = []
  // Twelve texts and the product after them make 13 messages, three more than the ten of a page,
  // so there is an older page to ask for.
  for (let number = 1; number <= 12; number++)
    ids.push((await buyer.send({ msg_type: '1', msg_content: `${number}<br/>` })).body.lastImId)
  await buyer.sendProduct({ msg_content: '还有吗\n急', spId: '3', spImg: '', spDesc: '%u6BDB', spPrice: '9.9' })

  const newest = await seller.newest()
  // Newest first: im0 is the product, im1 is text 12, and im9 is text 4. The line break and the
  // `%u` sequence have to come back exactly as they were sent.
  expect(newest).toMatchObject({
    c: 10,
    im0: { msg_type: '4', msg_content: '还有吗\n急', spDesc: '%u6BDB', spPrice: '9.9', direction: '' },
    im1: { msg_content: '12<br/>' },
  })
  expect(newest.lastImId).toBe(newest.im0.id)
  // Before text 4 there are texts 3, 2 and 1, again newest first.
  expect(await seller.before(newest.im9.id)).toMatchObject({ c: 3, im0: { msg_content: '3<br/>' }, lastImId: 0 })
  // ids[9] belongs to text 10, so texts 11 and 12 and the product are left. This command gives the
  // oldest first, which makes im0 the message of ids[10].
  expect(await seller.received(ids[9])).toMatchObject({ c: 3, im0: { id: ids[10] }, lastImId: newest.lastImId })
  // Where there is nothing, no count says so.
  expect(await buyer.received(0)).toEqual({ code: '0001', msg: '' })

  // Three fetches have left all 13 unread: fetching moves `last_refresh_detail_id`, while marking
  // as read takes a call of its own. The older page hasn't set that position back.
  expect(await seller.unread()).toBe(13)
  expect(await seller.list()).toMatchObject({
    im0: { userNickName: '新手小店', new_msg_count: 13, last_refresh_detail_id: newest.lastImId },
  })
  await seller.markRead()
  expect(await seller.unread()).toBe(0)

  // The count is compared with an earlier one because the seller has other conversations as well.
  // If this were the last one, the reply would have no `c` at all, rather than 0.
  const before = (await seller.list()).c
  expect(await seller.remove()).toMatchObject({ code: '0000' })
  expect((await seller.list()).c).toBe(before - 1)
  // A new message brings the removed conversation back, and to the top, as the list goes by the
  // newest message.
  await buyer.send({ msg_type: '1', msg_content: '在吗' })
  expect(await seller.list()).toMatchObject({ c: before, im0: { im_last_msg_content: '在吗' } })
})

test('a voice is listed at once, and can be heard when its file is there', async () => {
  const [buyer, seller] = [await chat('xinshou', 'nanhu'), await chat('nanhu', 'xinshou')]
  const { body } = await buyer.send({ msg_type: '3', tmp_file_in: '_doc/audio/1.amr' })
  expect(body.tmp_file_in).toBe('_doc/audio/1.amr')
  const { im0 } = await seller.received(0)
  expect(im0).toMatchObject({ id: body.lastImId, msg_type: '3' })
  // The message already names its file, but nothing has been uploaded to that address yet.
  expect((await server.get(im0.msg_content)).statusCode).toBe(404)

  // The token and key from the reply to the message are what lets the file in afterwards, under
  // the name that the message already holds.
  const file = { token: body.token, key: body.key_name_, 'x:imgOrder': '', dttype: 'im' }
  // Of two types browsers take the last one. One that ends in "+xml" may be shown as a page, too.
  for (const type of ['text/html', 'audio/mpeg, text/html', 'audio/mpeg text/html', 'audio/page+xml'])
    expect(await upload(file, new Blob(['<script>'], { type })), type).toMatchObject({ status: 400 })
  const recording = new Blob(['sound'], { type: 'audio/mp4; codecs="mp4a.40.2"' })
  expect(await upload(file, recording)).toMatchObject({ status: 200 })
  const voice = await server.get(im0.msg_content)
  // The `codecs` parameter of the upload is gone: the file is served with the bare type.
  expect([voice.headers['content-type'], voice.body]).toEqual(['audio/mp4', 'sound'])
  // Whatever was let in before: it stays a file.
  expect(voice.headers['content-security-policy']).toMatch(/frame-ancestors 'self'; default-src 'none';.*; sandbox$/)
  // Phones ask for a voice in pieces.
  const piece = await server.get(im0.msg_content, { range: 'bytes=1-3' })
  // "sound" has five bytes, counted from 0 and with both ends included, so 1-3 is "oun" of a total
  // of 5.
  expect([piece.statusCode, piece.headers['content-range'], piece.body]).toEqual([206, 'bytes 1-3/5', 'oun'])
})

test('whoever sees an item may ask about it; who is followed or was written to can answer', async () => {
  const alone = { follows: false }
  const [buyer, merchant] = [await chat('xinshou', 'nanhu', alone), await chat('nanhu', 'xinshou', alone)]
  const say = async ({ send }: typeof buyer) => (await send({ msg_type: '1', msg_content: '在吗' })).status
  // Neither follows the other and nothing has been written yet, so plain texts are refused both
  // ways.
  expect([await say(buyer), await say(merchant)]).toEqual([400, 400])

  // Takes the first item listed for the given user and asks nanhu about it, whoever it belongs to.
  // The item of user 1 isn't the receiver's and gets refused; that of user 2 is accepted.
  const askAbout = async (viewUserId: number) => {
    const list = { dt: 'getXinKuanFromAuser_ALL_GUANZHU', dw1: 'wode', viewUserId, userId: 3, page: 0 }
    const { sp0 } = await ask('at_get_20161129', list)
    return buyer.sendProduct({ msg_content: '还有货吗', spId: sp0.sp_id, spImg: '', spDesc: '', spPrice: '' })
  }
  expect(await askAbout(1)).toMatchObject({ code: '0001', msg: expect.stringContaining('消息未能送达') })
  expect(await askAbout(2)).toMatchObject({ code: '0000' })
  // The question about an item doesn't open the chat for its sender: a plain text still fails. The
  // merchant, having been written to, may answer, and that answer in turn lets the buyer write.
  // The three calls must run in this order.
  expect([await say(buyer), await say(merchant), await say(buyer)]).toEqual([400, 200, 200])

  const follower = await chat('xinshou', 'zhuanzhuan')
  // One follow is enough for both directions. The followed side writes first here, so its success
  // can't come from having received a message.
  expect([await say(await chat('zhuanzhuan', 'xinshou', alone)), await say(follower)]).toEqual([200, 200])
})

test('pictures come from where each side has opened the client, also behind a proxy with https', async () => {
  const [buyer, seller] = [await login('zhuanzhuan'), await login('nanhu')]
  const [secure, plain] = ['https://laptop.local', 'http://192.168.1.5:8080']
  const item = { dt: 'getSpSingleLine_0321', spId: 60, userId: buyer.userId }
  const { sp0 } = await ask('at_get', item, secure)
  expect(sp0.sp_detail_pic1_720).toMatch(/^https:\/\/laptop\.local\/ruv\/file\//)

  const question = { dt: 'sendMsg__0129', toUserId: seller.userId, msg_type: '4', msg_content: '还有吗', spId: 60 }
  const { userToken } = buyer
  // Stored with the https address under which the buyer saw the picture, then read by the seller
  // through the plain one.
  await ask('at_xiaoxi', { ...question, spImg: sp0.sp_detail_pic1_720, spDesc: '', spPrice: '', userToken }, secure)
  const received = { dt: 'getWoDeIMdetail_latest__0129', before_im_id: 'last10', senderUserId: buyer.userId }
  const shown = async () => (await ask('at_xiaoxi', { ...received, userToken: seller.userToken }, plain)).im0.spImg
  const picture = sp0.sp_detail_pic1_720.replace(secure, plain)
  expect(await shown()).toBe(picture)
  // As some earlier data folders have it.
  server.change((store) => store.run('update messages set picture = ?', picture.replace(plain, '')))
  // The stored picture is now a bare path that starts with /ruv/, and the reader's own address has
  // to be put in front of it.
  expect(await shown()).toBe(picture)
})

test('what cannot be sent does not look sent', async () => {
  const buyer = await chat('xinshou', 'nanhu')
  // Each entry spoils one field of a message that would otherwise be accepted.
  const mistakes: Record<string, string>[] = [
    { userToken: 'null' },
    { toUserId: '99' },
    { toUserId: '4' },
    { msg_type: '9' },
    { msg_content: '' },
  ]
  for (const wrong of mistakes) {
    const { status, body } = await buyer.send({ msg_type: '1', msg_content: '你好', ...wrong })
    expect([status, body.lastImId], JSON.stringify(wrong)).toEqual([400, undefined])
  }
  // The conversation itself was opened by `chat`, but it is listed only once it has a message, so
  // an empty list proves that none of the attempts was stored.
  expect(await buyer.list()).not.toHaveProperty('im0')
})

test('nobody reads or marks the messages of a user whom they only name', async () => {
  const { userId } = await login('nanhu')
  const { userToken } = await login('xinshou')
  // Once without a token and once with someone else's, while the fields name nanhu throughout. A
  // reply without records has no count, hence the `?? 0`.
  for (const token of ['', userToken]) {
    const who = { userId, userToken: token, imUserId: userId, senderUserId: 3 }
    const latest = await ask('at_xiaoxi', { dt: 'getWoDeIMdetail_latest__0129', before_im_id: 'last10', ...who })
    expect(latest.c ?? 0).toBe(0)
    expect((await ask('at_xiaoxi', { dt: 'getWoDeIM_x__1011', ...who })).c ?? 0).toBe(0)
  }
})

test('on a full disk, what has come can still be read', async () => {
  const [buyer, seller] = [await chat('xinshou', 'nanhu'), await chat('nanhu', 'xinshou')]
  await buyer.send({ msg_type: '1', msg_content: '在吗' })
  const { userToken } = await login('nanhu')
  // Replaced on the prototype, so the store that the server already holds fails too. The message
  // and the logins have to come first, while writing still works. From here on, a read that
  // insists on noting its progress would fail.
  vi.spyOn(Store.prototype, 'run').mockImplementation(() => {
    throw Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' })
  })
  expect(await seller.newest()).toMatchObject({ code: '0000', im0: { msg_content: '在吗' } })
  expect(await seller.received(0)).toMatchObject({ code: '0000', c: 1 })
  expect(await ask('at_xiaoxi', { dt: 'getSysMsg', userToken })).toMatchObject({ code: '0000' })
  const received = { dt: 'get_my_order', orderType_sender_or_receiver: 'order_type_receiver', orderType: 0, userToken }
  expect(await ask('at_order_get', received)).toMatchObject({ code: '017' })
  vi.restoreAllMocks()
})
