/*
 * Tests `usePagedList` without a server: `load` only notes each request, and the test decides when
 * and with what it is answered. A string stands for a page and each letter for an item, so the
 * shown list can be compared as one string. An empty string is a page without items, `undefined`
 * an answer that failed. Many tests look at the page that is asked for next: it is the number of
 * items reached, divided by the size of a page and rounded down.
 */
import { createApp, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { Screen, screenKey, screens } from '@/platform/screens'
import { usePagedList } from './usePagedList'

/** A list of letters whose pages are answered one by one, in any order. */
function listOf(
  question = () => '',
  {
    hasOnePage = false,
    alongside = () => {},
    screen = new Screen('list', 'list', {}, {}),
  }: { hasOnePage?: boolean; alongside?: () => unknown; screen?: Screen } = {},
) {
  // Answered requests stay in here, so that a test can answer an older one late, or count them
  // all.
  const requests: { question: string; page: number; answer: (letters?: string) => Promise<void> }[] = []
  // `usePagedList` looks for its screen among what is provided; the app's context lets it do so
  // outside a component.
  const list = createApp({})
    .provide(screenKey, screen)
    .runWithContext(() =>
      usePagedList<string, string>({
        question,
        hasOnePage,
        alongside,
        // A dash stands for an item without a key, which is never shown.
        keyOf: (letter) => (letter === '-' ? undefined : letter),
        load: (asked, page) =>
          new Promise((resolve) => {
            const answer = async (letters?: string) => {
              resolve(letters?.split(''))
              // Gives the list time to take the answer in. If it goes on to another page by
              // itself, that request is noted by then.
              await new Promise((later) => setTimeout(later))
            }
            requests.push({ question: asked, page, answer })
          }),
      }),
    )
  return { list, screen, requests, last: () => requests.at(-1)!, shown: () => list.items.value.join('') }
}

test('a page that failed is asked for again, and nothing comes twice', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  await last().answer('ab')
  list.more()
  expect(last().page).toBe(1)
  await last().answer(undefined)
  expect([shown(), list.state.value]).toEqual(['ab', 'failed'])
  list.more()
  expect(last().page).toBe(1)
  // Something new was published meanwhile: the server's pages have moved down by one.
  await last().answer('bc')
  // "b" was known, so only "c" was added. Two pages of two make 4 reached: page 2 is next, and
  // being empty it ends the list.
  list.more()
  await last().answer('')
  expect([shown(), list.state.value]).toEqual(['abc', 'ended'])
})

test('after items have gone, the ones that moved up into their page are fetched, too', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  await last().answer('abc')
  list.update((letter) => (letter === 'b' ? undefined : letter))
  expect(shown()).toBe('ac')
  // 3 were reached and one has gone: 2 / 3 rounds down to page 0, where "d" has moved up.
  list.more()
  expect(last().page).toBe(0)
  await last().answer('acd')
  list.more()
  expect(last().page).toBe(1)
  await last().answer('ef')
  expect(shown()).toBe('acdef')
})

test('the same for one that has left the list of the server, and is still shown', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  await last().answer('abc')
  // Only the count goes down, from 3 to 2. "b" stays in view, and "d" is put in behind "c".
  list.noteLeft()
  list.more()
  await last().answer('acd')
  expect(shown()).toBe('abcd')
})

test('a list of several pages goes on after some of its items have gone, or others have come before them', async () => {
  const { list, requests, last, shown } = listOf()
  list.reload()
  for (const letters of ['abcd', 'efgh']) {
    await last().answer(letters)
    list.more()
  }
  await last().answer('ijkl')
  for (const gone of 'bgk') list.update((letter) => (letter === gone ? undefined : letter))
  // 12 were reached and three have gone: 9 / 4 rounds down to page 2. Its "l" is known and stands
  // last, so "mno" follows it.
  list.more()
  expect(last().page).toBe(2)
  await last().answer('lmno')
  expect(shown()).toBe('acdefhijlmno')

  // Eight were published meanwhile, and a whole page was deleted: what comes next is passed over.
  list.more()
  // One call of `more` goes through pages 3 to 6. The first two hold only known items and the
  // third none with a key, so it stops at the fourth, which brings "pqr".
  for (const letters of ['efhi', 'jlmn', '----', 'opqr']) await last().answer(letters)
  expect(shown()).toBe('acdefhijlmnopqr')

  // What was passed over once isn't asked for again. A server that gives its last page for ever isn't asked for ever.
  requests.length = 0
  list.more()
  expect(last().page).toBe(7)
  // The end is seen when a page has the same keys as the one before it in the same run: page 7 is
  // passed over, page 8 ends the list. The other answers go to a request that is answered already.
  for (let page = 0; page < 9; page++) await last().answer('opqr')
  expect([requests.length, list.state.value]).toEqual([2, 'ended'])
})

test('an item from far above that comes again takes no others along', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  // The repeated "b" and "c" stand near the top of the list, and the item before them on their
  // page is not their neighbour there. They give no place for the new ones, which go to the end.
  for (const letters of ['abcd', 'befg', 'hicj', 'klmb']) {
    await last().answer(letters)
    list.more()
  }
  await last().answer('n')
  expect(shown()).toBe('abcdefghijklmn')

  // What was missed between two others comes between them.
  list.noteLeft(4)
  list.more()
  await last().answer('kxlm')
  expect(shown()).toBe('abcdefghijkxlmn')
})

test('what is new stands first, also where one after the first has gone elsewhere', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  await last().answer('abcd')
  list.update((letter) => (letter === 'a' ? undefined : letter))
  list.more()
  // Another phone has added "z", and removed "c".
  await last().answer('zbde')
  // The page is gone through from its end: "e" goes in behind "d", then the place moves up to "d"
  // and to "b", and "z" lands before that. "c" stays, since `more` only adds.
  expect(shown()).toBe('zbcde')
})

test('whatever is published and deleted while pages are on their way, the list ends in the order of the server', async () => {
  const SIZE = 5
  for (let run = 1; run <= 40; run++) {
    let seed = run
    // Random numbers from 0 up to but not including `below`. They depend on `run` alone, so a run
    // that fails can be repeated exactly.
    const any = (below: number) => Math.floor((below * (seed = (seed * 16807) % 2147483647)) / 2147483647)
    const { list, requests, shown } = listOf()
    let made = 0x4e00
    let server = ''
    // Each item gets a character of its own, and the newest stands first.
    const publish = () => void (server = String.fromCharCode(made++) + server)
    while (server.length < 20) publish()
    /** As the server was when each page was asked for: its answer may be from then. */
    const asked = new Map<object, string>()
    async function answer() {
      const request = requests.shift()
      // Half of the answers show the server as it is now, the others as it was when the page was
      // asked for. Without a waiting request nothing happens.
      const letters = any(2) ? server : asked.get(request!)
      await request?.answer(letters?.slice(request.page * SIZE, (request.page + 1) * SIZE))
    }
    function remove() {
      const gone = shown()[any(shown().length)]
      // When nothing is shown, `gone` is undefined, and both the server and the list stay as they
      // are.
      server = server.replace(gone ?? '', '')
      list.update((letter) => (letter === gone ? undefined : letter))
    }
    const readOn = () => void list.more()
    // What stands here more than once is drawn more often.
    const acts = [publish, remove, answer, answer, answer, readOn, readOn]
    list.reload()
    for (let step = 0; step < 80; step++) {
      // Noted before the next act can change the server, for requests that the last step has made.
      for (const request of requests) if (!asked.has(request)) asked.set(request, server)
      list.isAtStart.value = !any(3)
      if (any(10)) await acts[any(acts.length)]!()
      else list.reload()
    }
    // Nothing changes on the server any more. The list is read to its end, and requests still
    // waiting from before are answered on the way.
    while (!['ended', 'empty'].includes(list.state.value)) {
      list.more()
      for (const request of requests) asked.set(request, server)
      await answer()
    }
    const all = shown()
    // Only what is shown is compared, since items published after the last reload may be absent. A
    // wrong order, a repeated item or a deleted one would make the two differ.
    const inOrder = [...server].filter((letter) => all.includes(letter)).join('')
    expect(all, `run ${run}`).toBe(inOrder)
  }
})

test('nothing is missed when an item goes while the next page is on its way', async () => {
  const { list, requests, shown } = listOf()
  list.reload()
  await requests[0]!.answer('abc')
  list.more()
  // This starts the run anew at once, from page 0, since (3 - 1) / 3 rounds down to 0. The answer
  // to the older request is dropped.
  list.update((letter) => (letter === 'b' ? undefined : letter))
  // The server let it go before it looked for the second page, whose first item stands on the first one now.
  await requests[1]!.answer('ef')
  expect(requests[2]!.page).toBe(0)
  await requests[2]!.answer('acd')
  list.more()
  await requests[3]!.answer('ef')
  expect(shown()).toBe('acdef')
})

test('an answer from before an item has gone does not bring it back', async () => {
  const { list, requests, shown } = listOf()
  list.reload()
  await requests[0]!.answer('abc')
  list.reload()
  list.update((letter) => (letter === 'b' ? undefined : letter))
  await requests[1]!.answer('abc')
  expect(shown()).toBe('ac')
  // The answer had 3 items, but one went while it was on its way: 2 are reached, and page 0 is
  // asked for again.
  list.more()
  await requests[2]!.answer('acd')
  expect(shown()).toBe('acd')
})

test('what has changed while the list was asked for anew stays changed, though the answer is from before', async () => {
  const { list, last, shown } = listOf()
  list.reload()
  await last().answer('abc')
  list.reload()
  // Made in the shown items at once, and kept to be made again in the answer.
  list.update((letter) => (letter === 'b' ? 'B' : letter))
  await last().answer('abc')
  expect(shown()).toBe('aBc')
})

test('nothing moves for whoever reads further down; what is new stands before that, and is theirs when they come back', async () => {
  let question = 'all'
  screens.register({ list: async () => ({ default: {} }) })
  const screen = screens.create({ id: 'list', page: 'list' })
  // What is due loads only while the screen is seen.
  screen.look.visible = true
  const { list, last, shown } = listOf(() => question, { screen })
  const load = async (what: 'reload' | 'more', letters: string) => {
    list[what]()
    // They begin to read before the answer has come.
    list.isAtStart.value = false
    await last().answer(letters)
    return [shown(), list.version.value]
  }
  await load('reload', 'abc')
  expect(await load('more', 'def')).toEqual(['abcdef', 1])
  // One was published, one deleted elsewhere.
  expect(await load('reload', 'zac')).toEqual(['zacdef', 1])
  // More is new than a page holds.
  expect(await load('reload', 'uvw')).toEqual(['zacdef', 1])
  list.isAtStart.value = true
  await nextTick()
  await last().answer('uvw')
  expect(shown()).toBe('uvw')
  question = 'products'
  // Another question replaces the items wherever the user is reading, and the version grows.
  expect(await load('reload', 'xyz')).toEqual(['xyz', 2])
})

test('an answer to an older question is dropped', async () => {
  let question = 'all'
  const { list, requests, shown } = listOf(() => question)
  list.reload()
  await requests[0]!.answer('ab')
  list.more()
  question = 'products'
  list.reload()
  question = 'posts'
  list.reload()
  await requests[3]!.answer('xy')
  await requests[2]!.answer('pq')
  await requests[1]!.answer('cd')
  expect(shown()).toBe('xy')
  list.more()
  expect(requests[4]).toMatchObject({ question: 'posts', page: 1 })
})

test('when the answer to a new question fails, the old items stay, and no page of the new list is added to them', async () => {
  let question = 'all'
  const { list, last, shown } = listOf(() => question)
  list.reload()
  await last().answer('ab')
  question = 'products'
  list.reload()
  await last().answer(undefined)
  expect(shown()).toBe('ab')
  // The shown items still answer "all", so this loads the new list from page 0 rather than page 1.
  list.more()
  expect(last()).toMatchObject({ question: 'products', page: 0 })
  await last().answer('pq')
  expect(shown()).toBe('pq')
})

test('a closed screen and a cleared list take no answer', async () => {
  const { list, screen, last, shown } = listOf()
  list.reload()
  list.clear()
  await last().answer('ab')
  expect([shown(), list.state.value]).toEqual(['', 'new'])
  list.reload()
  screen.close()
  await last().answer('ab')
  expect(shown()).toBe('')
})

test('a list is empty, not at its end, when its last item goes while a page is on its way', async () => {
  const { list, last } = listOf()
  list.reload()
  await last().answer('a')
  list.more()
  // The count falls to 0 and page 0 is asked for at once. Its empty answer finds no items in the
  // list, hence "empty" and not "ended".
  list.update(() => undefined)
  await last().answer('')
  expect(list.state.value).toBe('empty')
})

test('whoever tries again after an empty list has failed gets what is there by now', async () => {
  const { list, last, shown } = listOf()
  for (const letters of ['', undefined]) {
    list.reload()
    await last().answer(letters)
  }
  // An empty first page counts as 0 reached with a page size of 1, so the division still gives
  // page 0.
  list.more()
  expect(last().page).toBe(0)
  await last().answer('ab')
  expect(shown()).toBe('ab')
})

test('a list is empty only when what stands above it has come, which may turn it to another question', async () => {
  let question = 'followed'
  let turn = () => {}
  const scope = new Promise<void>((resolve) => (turn = resolve)).then(() => {
    question = 'own'
    // The promise of this reload isn't returned: `scope` has to end before the second request is
    // answered.
    list.reload()
  })
  const { list, requests, shown } = listOf(() => question, { alongside: () => scope })
  list.reloadAll()
  await requests[0]!.answer('')
  expect(list.state.value).toBe('reloading')
  turn()
  await scope
  await requests[1]!.answer('ab')
  expect([shown(), list.state.value]).toEqual(['ab', 'open'])
})

test('a list with one page is whole with it, and asked for as a whole after a failure', async () => {
  const { list, requests, last, shown } = listOf(undefined, { hasOnePage: true })
  list.reload()
  await last().answer('ab')
  list.more()
  expect([list.state.value, requests]).toEqual(['whole', [expect.anything()]])
  list.reload()
  await last().answer(undefined)
  // After a failure a list of one page is reloaded, never continued with page 1.
  list.more()
  expect(last().page).toBe(0)
  await last().answer('xyz')
  expect([shown(), list.state.value]).toEqual(['xyz', 'whole'])
})

test('a list out of sight loads when it is seen again until it has come, unless the tap that shows it has made it load', async () => {
  screens.register({ list: async () => ({ default: {} }) })
  const screen = screens.create({ id: 'list', page: 'list' })
  const { list, requests, last } = listOf(undefined, { screen })
  async function later() {
    // On a busy machine a timer may come before one that was due earlier.
    for (let turn = 0; turn < 2; turn++) await new Promise((resolve) => setTimeout(resolve, 5))
  }
  // A list that was never asked for has nothing to renew: this leaves nothing due.
  list.reloadWhenSeen()
  list.reload()
  await last().answer('ab')

  list.reloadWhenSeen()
  list.reloadWhenSeen()
  expect(requests).toHaveLength(1)
  screen.look.visible = true
  await later()
  expect(requests).toHaveLength(2)
  // A failure leaves the reload due, so the next time the list is seen it is tried again.
  await last().answer(undefined)

  screen.look.visible = false
  await later()
  screen.look.visible = true
  await later()
  expect(requests).toHaveLength(3)
  await last().answer('abc')

  screen.look.visible = false
  await later()
  list.reloadWhenSeen()
  screen.look.visible = true
  // The list is already reloading when the screen is noticed as seen, so no second request
  // follows.
  list.reload()
  await later()
  expect(requests).toHaveLength(4)

  // What happens while that is on its way isn't lost with its answer.
  screen.look.visible = false
  await later()
  list.reloadWhenSeen()
  await last().answer(undefined)
  screen.look.visible = true
  await later()
  expect(requests).toHaveLength(5)

  // Nor when it is seen again before that.
  screen.look.visible = false
  list.reloadWhenSeen()
  screen.look.visible = true
  await later()
  expect(requests).toHaveLength(5)
  await last().answer('abcd')
  // The reload noted during the request is newer than the one this answer settles. It stays due,
  // and starts as soon as the list is open.
  expect(requests).toHaveLength(6)
  await last().answer('abcde')
  expect(requests).toHaveLength(6)
})
