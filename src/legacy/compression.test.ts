/*
 * Checks the texts that the size functions give, first as on Android and then with an iPhone's
 * user agent, which changes both the box and the quality.
 */
import { afterEach, expect, test, vi } from 'vitest'
import * as a_js from '@/a_js'

const onIPhone = () => vi.stubGlobal('navigator', { userAgent: 'iPhone' })
afterEach(() => vi.unstubAllGlobals())

test('a picture is fitted into the box of its system, never enlarged, no side ever 0', () => {
  const box = () => [a_js.newWH___W(), a_js.newWH___H()] as const
  expect(a_js.newWH(4000, 3000, ...box())).toBe('1024:768:98:26')
  expect(a_js.newWH(3000, 4000, ...box())).toBe('960:1280:98:26')
  // The height limits the fit: 1000 × 1280 / 1501 is 852.8, so 853. The scale sets 1024 against
  // the longer side, 1501: 68.
  expect(a_js.newWH(1000, 1501, ...box())).toBe('853:1280:98:68')
  expect(a_js.newWH(800, 600, ...box())).toBe('800:600:98:100')
  expect(a_js.newWH(30000, 5, ...box())).toBe('1024:1:98:3')
  onIPhone()
  expect(a_js.newWH(4000, 3000, ...box())).toBe('1280:960:99:32')
})

test('the passes want even sides', () => {
  // The same 852.8 goes down to 852 here, as 853 is odd.
  expect(a_js.newWH_0629(1000, 1501, 1280, 1280)).toBe('852:1280:80:85')
  expect(a_js.newWH_0629(1281, 1000, 1280, 1280)).toBe('1280:998:80:100')
  expect(a_js.newWH_0629(1, 3000, 1280, 1280)).toBe('1:1280:80:43')
  // A function, so that the sides are read again after the system has changed.
  const second = () => a_js.newWH_0629(4000, 3000, a_js.newWH___second__compress(), a_js.newWH___second__compress())
  expect(second()).toBe('960:720:80:24')
  onIPhone()
  expect(second()).toBe('1280:960:80:32')
})
