/*
 * Plays out a publish whose answer never came: a stubbed `fetch` serves the shop's list as it was
 * before the attempt and then after it, and the tests check which rows the second look takes for
 * the item sent.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { isAlike, isNewOne, rememberPublished } from './published'

afterEach(() => void vi.unstubAllGlobals())

/** Publishes one without an answer, and gives what is taken for it in lists without item numbers. */
async function publish(before: object[] | undefined, after: object[], isSame = isNewOne, sp_bianhao = '171') {
  let items = before
  vi.stubGlobal('fetch', async (_: string, { body }: { body: URLSearchParams }) => {
    // Later pages are empty. Where `items` is undefined, page 0 fails, as a list that doesn't
    // come.
    const page = body.get('page') === '0' ? items : []
    return page
      ? Response.json({ code: '017', c: page.length, ...Object.fromEntries(page.map((item, at) => [`sp${at}`, item])) })
      : Response.error()
  })
  const look = rememberPublished(isSame)
  const first = await look()
  await first!.attempt({ sp_bianhao, sp_desc: '早安' }, async () => {})
  items = after
  return (await look())!.arrived.map(({ row }) => row.sp_id)
}

test('where lists have no numbers, an older item that says the same is not taken for a new one', async () => {
  const [older, newer] = [1, 2].map((sp_id) => ({ sp_id, sp_bianhao: null, sp_desc: '早安' }))
  expect(await publish([older!], [newer!, older!])).toEqual(['2'])
  expect(await publish([older!], [older!])).toEqual([])
  expect(await publish(undefined, [older!])).toEqual([])
  // The number 171 matches the sent '171' though the text differs; the older row has no number,
  // and without an earlier list its equal text isn't enough.
  expect(await publish(undefined, [{ ...newer, sp_bianhao: 171, sp_desc: '早' }, older!])).toEqual(['2'])
})

test('a copy is known again also when no list came before it', async () => {
  const copy = { sp_id: 2, sp_bianhao: null, sp_desc: '早安' }
  // A null number rules nothing out, so the text decides: '晚安' drops row 1.
  expect(await publish(undefined, [copy, { ...copy, sp_id: 1, sp_desc: '晚安' }], isAlike)).toEqual(['2'])
  // The user's own post says the same.
  expect(await publish(undefined, [copy, { ...copy, sp_id: 1, sp_bianhao: 170 }], isAlike, '')).toEqual(['2'])
})
