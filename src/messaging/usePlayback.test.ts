/*
 * Checks which addresses `playable` sends through the conversion service on which phone, with an
 * `Audio` that can't play `audio/amr`.
 */
import { expect, test, vi } from 'vitest'

test.each([
  ['Android', 'http://x/1.amr', true],
  ['Android', 'http://x/1.mp3', false],
  ['iPhone', 'http://x/1.mp3', true],
  ['iPhone', 'https://x/1.m4a', false],
  ['iPhone', 'https://x/1.AMR', true],
])('%s gets %s converted: %s', async (userAgent, address, isConverted) => {
  vi.stubEnv('VITE_VOICE_URL', 'http://voices')
  vi.stubGlobal('navigator', { userAgent })
  vi.stubGlobal(
    'Audio',
    class {
      canPlayType = (type: string) => (type === 'audio/amr' ? '' : 'maybe')
    },
  )
  // Imported after the stubs, as what is read while modules load would otherwise miss them.
  const { playable } = await import('./usePlayback')
  expect(playable(address).startsWith('http://voices/?f=')).toBe(isConverted)
})
