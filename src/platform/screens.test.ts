import { expect, test, vi } from 'vitest'
import { screens } from './screens'

test('a command without a name reaches a new screen as it reaches an old one', async () => {
  screens.register({ sizes: async () => ({ default: {} }) })
  const screen = screens.create({ id: 'sizes', page: 'sizes', args: { dw: 'creation' } })
  screen.fire({ dw: 'early' })
  const heard: unknown[] = []
  screen.answers({ '': ({ dw }) => heard.push(dw) })
  screen.loaded()
  screens.fire('sizes', { dw: 'later' })
  await vi.waitFor(() => expect(heard).toEqual(['creation', 'early', 'later']))
})
