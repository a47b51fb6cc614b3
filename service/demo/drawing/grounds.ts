/*
 * Paints what lies behind the goods, as SVG to put in front of a drawing's own markup. Each
 * background exists in two forms, a flat surface and a wall with a floor, and `ground` picks one
 * by whether the goods stand. The ids in the definitions are fixed names, so a picture should hold
 * one ground.
 */
import { tint } from './fabrics'
import type { Background } from './recipe'

/** Where the floor begins for goods that stand. */
const HORIZON = 1010

const gradient = (id: string, stops: [number, string][]) =>
  `<linearGradient id="${id}" x2="0" y2="1">${stops.map(([offset, colour]) => `<stop offset="${offset}" stop-color="${colour}"/>`).join('')}</linearGradient>`

const fill = (paint: string, from = 0) =>
  `<rect x="-200" y="${from}" width="1600" height="${1600 - from}" fill="${paint}"/>`

const grain = (x: number, width: number) =>
  Array.from({ length: 9 }, (_, line) => {
    const at = x + 14 + (line * (width - 28)) / 8
    // Worked out from the place instead of drawn at random, so the grain is the same in each
    // picture.
    const sway = ((line * 5 + x) % 7) - 3
    return `M${at} 0C${at + sway * 5} 420 ${at - sway * 4} 980 ${at + sway * 3} 1600`
  }).join('')

const knot = (x: number, y: number) =>
  [34, 24, 14, 6].map((size) => `<ellipse cx="${x}" cy="${y}" rx="${size * 0.45}" ry="${size}"/>`).join('')

const planks = () =>
  ['#d8bb97', '#d9bd9a', '#d2b48f', '#ddc3a2', '#cfb08a', '#d8bb97', '#d2b48f']
    .map((colour, index) => {
      // Seven planks of 240 start one plank to the left of the picture and reach from -240 to
      // 1440.
      const x = (index - 1) * 240
      return `<rect x="${x}" width="240" height="1600" fill="${colour}"/>
        <g fill="none" stroke="#a9855c" stroke-width="2.5" opacity=".4"><path d="${grain(x, 240)}"/>${index % 2 ? knot(x + 90, 330 + index * 210) : ''}</g>
        <path d="M${x} 0V1600" stroke="#7d5f3f" stroke-width="5" opacity=".6"/>`
    })
    .join('')

const linen = `<pattern id="linen" width="12" height="12" patternUnits="userSpaceOnUse"><rect width="12" height="12" fill="#e9e0d2"/>
  <path d="M0 3h12M0 9h12" stroke="#dccfbc" stroke-width="2"/><path d="M3 0v12M9 0v12" stroke="#f6f0e6" stroke-width="1.6"/></pattern>`

/**
 * The wall is the colour's number modulo the length of this list: '#a8503f' leaves 3 and gets the
 * last paint. A longer or shorter list therefore moves goods to other walls.
 */
const PAINTS = ['#c3d0c9', '#dcc6b8', '#c2ccd8', '#d9cdb9']

/** All pictures of one colour hang on the same wall. */
const paint = (colour: string) => PAINTS[parseInt(colour.slice(1), 16) % PAINTS.length]!

/** Seen from above, for goods that lie or hang. */
const behind: Record<Background, (colour: string) => string> = {
  studio: () =>
    `<defs>${gradient('studio', [
      [0, '#f7f5f2'],
      [1, '#e9e6e1'],
    ])}</defs>${fill('url(#studio)')}`,
  linen: () => `<defs>${linen}</defs>${fill('url(#linen)')}`,
  wood: planks,
  wall: (colour) => fill(paint(colour)),
}

const floors: Record<Background, (colour: string) => string> = {
  // The darkest stop, at 0.66 of 1600, falls at 1056, close to the horizon.
  studio: () =>
    `<defs>${gradient('cove', [
      [0, '#f7f5f2'],
      [0.55, '#efece8'],
      [0.66, '#e2ded8'],
      [1, '#f1eeea'],
    ])}</defs>${fill('url(#cove)')}`,
  linen: () => `${fill('#f1ece4')}<defs>${linen}</defs>${fill('url(#linen)', HORIZON)}`,
  // The matrix turns the planks to lie across the floor. Squeezing 1200 into 590 then makes each
  // about 118 deep instead of 240.
  wood: () =>
    `${fill('#eeeae4')}<svg x="-200" y="${HORIZON}" width="1600" height="590" viewBox="0 0 1600 1200" preserveAspectRatio="none"><g transform="matrix(0 1 -1 0 1600 0)">${planks()}</g></svg>`,
  wall: (colour) => `${fill(paint(colour))}${fill(tint(paint(colour), 0.5), HORIZON)}`,
}

export const ground = (background: Background, colour: string, isStanding: boolean) =>
  (isStanding ? floors : behind)[background](colour)
