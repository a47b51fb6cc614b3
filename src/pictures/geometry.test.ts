/*
 * Checks the view arithmetic with plain numbers on a 400 × 800 stage, where coordinates run from
 * the middle and a square picture fits as 400 × 400.
 */
import { expect, test } from 'vitest'
import { doubleTapped, fit, home, settled, zoom } from './geometry'

const stage = { width: 400, height: 800 }
const square = fit({ width: 2000, height: 2000 }, stage)

test('a picture is first seen whole, a very tall one by its full width from the top', () => {
  expect(square).toEqual({ width: 400, height: 400 })
  expect(home(square, stage)).toEqual({ x: 0, y: 0, scale: 1 })

  // It fits as 80 × 800, under 0.6 of the stage's width, so the scale is 400 / 80 = 5 and y is
  // (4000 - 800) / 2.
  const poster = fit({ width: 500, height: 5000 }, stage)
  expect(home(poster, stage)).toEqual({ x: 0, y: 1600, scale: 5 })
})

test('what lies under the fingers stays there while zooming', () => {
  const point = { x: 100, y: -50 }
  const near = zoom({ x: 20, y: 10, scale: 1.5 }, 3, point)
  expect([(point.x - near.x) / 3, (point.y - near.y) / 3]).toEqual([(point.x - 20) / 1.5, (point.y - 10) / 1.5])
})

test('a released picture leaves no gap at an edge that it could fill', () => {
  // At scale 2 the square is 800 × 800: 200 to spare sideways, nothing up or down.
  expect(settled({ x: 900, y: 300, scale: 2 }, square, stage)).toEqual({ x: 200, y: 0, scale: 2 })
  expect(settled({ x: 30, y: 30, scale: 0.7 }, square, stage)).toEqual(home(square, stage))
})

test('a double tap goes near and back', () => {
  const corner = { x: 190, y: 190 }
  const near = doubleTapped(home(square, stage), square, stage, corner)
  // 190 - 190 × 2.5 = -285, within the 300 to spare; y is held at -100.
  expect(near).toMatchObject({ scale: 2.5, x: -285 })
  expect(doubleTapped(near, square, stage, corner)).toEqual(home(square, stage))
})
