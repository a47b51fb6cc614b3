/*
 * Checks `useLoaded` with answers that the test gives by hand and by index, so that an older
 * request can be answered after a newer one.
 */
import { expect, test } from 'vitest'
import { useLoaded } from './useLoaded'

/** Answers come one by one, in any order. */
function loaded() {
  const answers: ((text?: string) => Promise<void>)[] = []
  const life = new AbortController()
  const { value, state, load, clear } = useLoaded<string>(
    () =>
      new Promise((resolve) =>
        answers.push(async (text) => {
          resolve(text)
          // A timer runs after the waiting promise callbacks: by then `load` has dealt with the
          // answer.
          await new Promise((later) => setTimeout(later))
        }),
      ),
    life.signal,
  )
  return { answers, life, load, clear, shown: () => [state.value, value.value] }
}

test('an answer that comes late never stands in place of a newer one', async () => {
  const { answers, load, shown } = loaded()
  load()
  load()
  await answers[0]!('first')
  expect(shown()).toEqual(['loading', undefined])
  await answers[1]!('second')
  expect(shown()).toEqual(['ready', 'second'])
  load()
  load()
  await answers[3]!('fourth')
  // The older request got nothing, but that must not turn "ready" into "failed".
  await answers[2]!()
  expect(shown()).toEqual(['ready', 'fourth'])
})

test('what was cleared stays so, and a failure can be tried again', async () => {
  const { answers, load, clear, shown } = loaded()
  load()
  clear()
  await answers[0]!('late')
  expect(shown()).toEqual(['ready', undefined])
  load()
  await answers[1]!()
  expect(shown()).toEqual(['failed', undefined])
  load()
  // An empty text is an answer, too: only `undefined` counts as a failure.
  await answers[2]!('')
  expect(shown()).toEqual(['ready', ''])
})
