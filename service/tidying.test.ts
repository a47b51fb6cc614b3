/*
 * Checks on a real folder what the server cleans up: drawn pictures that have grown old, and
 * uploads that were cut off. Both tests move the clock and restart the server, because the
 * cleaning runs at its start. They then compare the folder, the stored grants and what the server
 * delivers with the state before.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { testServer } from './testServer'

let folder = ''
/**
 * Runs before the server starts. No stored picture has the key "2019", so the cleaning must pass
 * this folder by.
 */
const server = testServer((dataDir) => {
  folder = join(dataDir, 'files')
  mkdirSync(join(folder, '2019'), { recursive: true })
  writeFileSync(join(folder, '2019', 'invoice.pdf'), '')
})

test('what was drawn goes after some days, and is drawn anew; what was stored stays, and what the server never made', async () => {
  const files = () => readdirSync(folder, { recursive: true }).length
  const { sp0 } = await server.ask('at_get', { dt: 'getSpSingleLine_0321', spId: 1, userId: 3 })
  const stored = files()
  const forward = { dt: 'get_sp_shuiyin_pic', userId: 3, spId: 1, s: sp0.s, ss: sp0.ss, addZfLog: 'no' }
  const [marked] = (await server.ask('at_get_sp_shuiyin', forward)).sp_pic_720_arr.split('||')
  const look = async () => {
    const pictures = await Promise.all([marked, sp0.sp_detail_pic1].map((address) => server.get(address)))
    return pictures.map(({ statusCode, rawPayload }) => [statusCode, rawPayload.toString('hex')])
  }
  const drawn = await look()
  expect(drawn.map(([status]) => status)).toEqual([200, 200])
  expect(files()).toBeGreaterThan(stored)

  // Eight days exceed the seven that drawn files are kept. The files keep their real times, so
  // they look old to the server.
  vi.setSystemTime(Date.now() + 8 * 24 * 3_600_000)
  await server.restart()
  // The server doesn't wait for the cleaning when it starts, so the count is polled. Equality also
  // shows that nothing stored went.
  await vi.waitFor(() => expect(files()).toBe(stored))
  vi.useRealTimers()
  // The bytes are compared too: a picture drawn anew must equal the first.
  expect(await look()).toEqual(drawn)
})

test('what a killed server has half written goes at the next start; who was uploading it still can, for a while', async () => {
  const { userToken } = await server.login('zhuanzhuan')
  const grant = async () => {
    const { token, key_name_: key } = await server.ask('at_7', { dt: 'getTokenX_7', userToken })
    mkdirSync(join(folder, key))
    // Leaves what an interrupted upload would: a grant that isn't used and a file that the
    // database doesn't know.
    writeFileSync(join(folder, key, 'original.0a1b2c3d'), 'half a pic')
    return { token, key }
  }
  const [soon, late] = [await grant(), await grant()]
  const photo = readFileSync('public/icon-192.png')
  // Others come inside a form: this one's server has ended before it knew of the photo.
  const earlier = readdirSync(folder)
  const form = { dt: 'updateUserTx', userToken, user_tx: `data:image/png;base64,${photo.toString('base64')}` }
  expect(await server.ask('at_new', form)).toMatchObject({ code: '0000' })
  const inForm = readdirSync(folder).find((key) => !earlier.includes(key))!
  // storePictureField doesn't mark its grant as used. Without the row in files, the finished
  // picture therefore counts as half written.
  server.change((store) => store.run('delete from files where key = ?', inForm))

  await server.restart()
  expect([soon.key, late.key, inForm].filter((key) => existsSync(join(folder, key)))).toEqual([])
  const picture = new Blob([photo])
  // The files went, but the grant lives for an hour and still takes the picture.
  expect(await server.upload(soon, picture)).toMatchObject({ status: 200 })

  // Two hours outlast the grants, so this start deletes the used and the unused ones. The picture
  // uploaded by then stays.
  vi.setSystemTime(Date.now() + 2 * 3_600_000)
  await server.restart()
  vi.useRealTimers()
  server.change((store) => expect(store.count('upload_grants')).toBe(0))
  expect((await server.get(`/ruv/file/${soon.key}`)).statusCode).toBe(200)
})
