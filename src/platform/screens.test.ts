/*
 * Runs one screen from creation through loading to later commands, and checks the order in which
 * its handlers hear them.
 */
import { expect, test, vi } from 'vitest'
import { screens } from './screens'

// "toString" is a name every plain object inherits, so it reaches "*" only because the lookup
// counts own keys alone. Commands fired after loading arrive by timer, hence the wait.
test('a command without a name reaches a new screen as it reaches an old one, one that nobody knows goes by "*"', async () => {
  screens.register({ sizes: async () => ({ default: {} }) })
  const screen = screens.create({ id: 'sizes', page: 'sizes', args: { dw: 'creation' } })
  screen.fire({ dw: 'early' })
  const heard: unknown[] = []
  screen.answers({ '': ({ dw }) => heard.push(dw), '*': ({ dt }) => heard.push(dt) })
  screen.loaded()
  screens.fire('sizes', { dw: 'later' })
  screens.fire('sizes', { dt: 'toString' })
  await vi.waitFor(() => expect(heard).toEqual(['creation', 'early', 'later', 'toString']))
})
