/*
 * Every page name must match exactly one `.vue` file: a missing or doubled one fails, an unlisted
 * file passes.
 */
import { expect, test } from 'vitest'
import { pages } from './pages'

test('every page of the table has one file that bears its name', () => {
  const files = Object.keys(import.meta.glob('./**/*.vue')).map((path) => path.split('/').at(-1)!.slice(0, -4))
  const found = Object.keys(pages).flatMap((name) => files.filter((file) => file === name))
  expect(found.sort()).toEqual(Object.keys(pages).sort())
})
