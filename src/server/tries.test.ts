/*
 * Checks that a try whose answer was lost is found again among the server's records, and is
 * neither sent twice nor mistaken for an older one. Most tests take a small server from `setUp`,
 * call `look` and then make the next try with the `attempt` it gives. The last test goes through a
 * stubbed `localStorage` instead, and loads the module twice to act out a restart of the client.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/platform/store'
import { rememberTries } from './tries'

// A real `EventTarget`, because `attempt` reads `document.hidden` and may wait for a
// `visibilitychange` event.
beforeEach(() => void vi.stubGlobal('document', Object.assign(new EventTarget(), { hidden: false })))

afterEach(() => {
  vi.unstubAllGlobals()
  // Also puts the clock back, which the last test moves.
  vi.useRealTimers()
})

const PAGE_SIZE = 2

/** A server that keeps notes, and a phone that asks for each of them once. */
function setUp() {
  const notes: { id: number; text: string }[] = []
  let isSilent = false
  // Puts the newest first, as `load` has to give them. The new length it returns is truthy, so it
  // can serve as a good answer.
  const write = (text: string) => notes.unshift({ id: notes.length + 1, text })
  const look = rememberTries<string, (typeof notes)[number]>({
    // `undefined` is a server that doesn't say; an empty page past the end is an answer, and ends
    // the search.
    load: async (page) => (isSilent ? undefined : notes.slice(page * PAGE_SIZE, (page + 1) * PAGE_SIZE)),
    numberOf: ({ id }) => id,
    isSame: (note, text) => note.text === text,
  })
  /** Gives what had arrived before. */
  async function ask(text: string, { loses }: { loses?: 'answer' | 'request' } = {}) {
    const { arrived, attempt } = (await look())!
    const known = arrived.find(({ sent }) => sent === text)
    await attempt(text, async () => {
      if (known) return true
      if (loses !== 'request') write(text)
      // A falsy answer keeps the try for the next `look`, whether the note was written or not.
      return !loses
    })
    return known?.row
  }
  return { notes, write, look, ask, silence: (silent: boolean) => (isSilent = silent) }
}

test('what has arrived without its answer is there once; what has not is sent, whatever else looks like it', async () => {
  const { notes, write, ask } = setUp()
  write('在吗')
  await ask('在吗', { loses: 'request' })
  expect(await ask('在吗', { loses: 'answer' })).toBeUndefined()
  expect(notes).toHaveLength(2)
  // It lies behind the first page by now.
  for (const text of ['一', '二', '三', '四']) write(text)
  // Both tries went out when 1 was the newest number, so pages are read until one has nothing new
  // above 1. Note 2 goes to the later try, and note 1, though it reads the same, is too old for
  // either.
  expect(await ask('在吗')).toMatchObject({ id: 2 })
  expect(notes).toHaveLength(6)

  // The user knows of it: the same again is another one. Whatever differs is, too, and each is remembered.
  expect(await ask('在吗', { loses: 'answer' })).toBeUndefined()
  expect(await ask('在吗？', { loses: 'answer' })).toBeUndefined()
  expect(notes).toHaveLength(8)
  expect(await ask('在吗')).toMatchObject({ id: 7 })
})

test('two alike are two, though the answers to both were lost', async () => {
  const { write, look } = setUp()
  const loseAnswer = async () => void write('在吗')
  await (await look())!.attempt('在吗', loseAnswer)
  await (await look())!.attempt('在吗', loseAnswer)
  expect((await look())!.arrived).toMatchObject([{ row: { id: 1 } }, { row: { id: 2 } }])
})

test('one that is still on its way ends first, also when another form asks', async () => {
  const { write, look } = setUp()
  const first = await look()
  let arrive = () => {}
  const sending = first!.attempt('在吗', async () => {
    await new Promise<void>((resolve) => (arrive = resolve))
    return write('在吗')
  })
  // Reads the list of tries at once, before the good answer clears it, and then waits for the
  // request. So it still reports the note, while the `look` after it finds nothing.
  const second = look()
  arrive()
  await sending
  expect((await second)!.arrived).toMatchObject([{ sent: '在吗' }])
  expect((await look())!.arrived).toEqual([])
})

test('one that was answered while its user was elsewhere is over once they are back', async () => {
  const { ask, look } = setUp()
  Object.assign(document, { hidden: true })
  await ask('在吗')
  expect((await look())!.arrived).toMatchObject([{ sent: '在吗' }])
  document.dispatchEvent(new Event('visibilitychange'))
  expect((await look())!.arrived).toEqual([])
})

test('a try belongs to its user, and is remembered until the server says what has become of it', async () => {
  const { ask, look, silence } = setUp()
  store.set('userId', '1')
  await ask('在吗', { loses: 'answer' })
  store.set('userId', '2')
  expect((await look())!.arrived).toEqual([])
  store.set('userId', '1')
  silence(true)
  // Silence must not clear the try: the next `look` still needs it.
  expect(await look()).toBeUndefined()
  silence(false)
  expect((await look())!.arrived).toMatchObject([{ sent: '在吗' }])
})

const STORAGE = {
  getItem(this: Record<string, string>, key: string) {
    return this[key] ?? null
  },
  setItem(this: Record<string, string>, key: string, value: string) {
    this[key] = value
  },
  removeItem(this: Record<string, string>, key: string) {
    delete this[key]
  },
}

test.each<[what: string, minutes: number, isKnown: boolean, meanwhile?: (phone: Record<string, string>) => void]>([
  ['within the hour', 59, true],
  ['the next day', 24 * 60, false],
  ['after a clock was put right', -5, true],
  ['on a phone that thinks it is the day before', -24 * 60, false],
  ['for another user', 1, false, (phone) => (phone.userId = '2')],
  ['where the phone has something else', 1, false, (phone) => (phone.tries_1_note_5 = '{"a":')],
])('a try with a name outlives the client: %s', async (_, minutes, isKnown, meanwhile) => {
  // The methods lie on the prototype, so the object's own keys are just the stored entries.
  const phone: Record<string, string> = Object.assign(Object.create(STORAGE), { userId: '1' })
  vi.stubGlobal('localStorage', phone)
  const notes = [{ id: 1, text: '在吗' }]
  async function start() {
    // A fresh module has an empty `named`, so tries can come only from the phone.
    vi.resetModules()
    const tries = await import('./tries')
    const look = tries.rememberTries<string, (typeof notes)[number]>({
      name: 'note',
      load: async (page) => (page ? [] : notes),
      numberOf: ({ id }) => id,
      isSame: (note, text) => note.text === text,
    })
    tries.forgetOldTries()
    return { look: async () => (await look(5))!, forgetOthersTries: tries.forgetOthersTries }
  }
  const last = await (await start()).look()
  // The client ends before the answer comes.
  void last.attempt('在吗', () => new Promise(() => notes.unshift({ id: 2, text: '在吗' })))

  vi.setSystemTime(Date.now() + minutes * 60_000)
  meanwhile?.(phone)
  const { look, forgetOthersTries } = await start()
  // An order names its customer: it doesn't stay longer than anybody is asked about it.
  expect('tries_1_note_5' in phone).toBe(isKnown || phone.userId === '2')
  expect((await look()).arrived.map(({ row }) => row.id)).toEqual(isKnown ? [2] : [])
  // With null, only keys that begin with 'tries_null_' would stay.
  forgetOthersTries(null)
  expect((await look()).arrived).toEqual([])
})
