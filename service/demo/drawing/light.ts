import { tint } from './fabrics'
import type { Background } from './recipe'

const planks = () =>
  Array.from({ length: 6 }, (_, index) => {
    const x = index * 200
    const grain = Array.from({ length: 7 }, (_, line) => {
      const at = x + 18 + line * 26
      return `<path d="M${at} 0c${(line % 3) * 9 - 9} 400 ${12 - line * 4} 900 ${(line % 2) * 8} 1600"/>`
    })
    return `<rect x="${x}" width="200" height="1600" fill="${index % 2 ? '#cfae88' : '#d6b792'}"/>
      <g fill="none" stroke="#a98258" stroke-width="2.5" opacity=".35">${grain.join('')}</g>
      <rect x="${x}" width="4" height="1600" fill="#8d6a45" opacity=".55"/>`
  }).join('')

const grounds: Record<Background, (colour: string) => string> = {
  studio: () =>
    `<rect width="1200" height="1600" fill="url(#wall)"/><rect y="1290" width="1200" height="310" fill="url(#floor)"/>`,
  linen: () =>
    `<rect width="1200" height="1600" fill="#ece5da"/>
     <rect width="1200" height="1600" fill="url(#linen)"/>`,
  wood: planks,
  wall: (colour) => {
    const paint = tint(colour, 0.74)
    return `<rect width="1200" height="1600" fill="${paint}"/><rect y="1330" width="1200" height="270" fill="${tint(paint, 0.45)}"/>
      <rect y="1322" width="1200" height="10" fill="${tint(paint, -0.12)}"/>`
  },
}

/** Backdrop and daylight from the upper left. `defs` has what the pieces are shaded with. */
export const lightDefs = `
  <linearGradient id="wall" x2="0" y2="1"><stop stop-color="#f1f0ee"/><stop offset=".8" stop-color="#dfddd9"/><stop offset="1" stop-color="#d2cfca"/></linearGradient>
  <linearGradient id="floor" x2="0" y2="1"><stop stop-color="#cfccc6"/><stop offset=".35" stop-color="#e4e2de"/><stop offset="1" stop-color="#efedea"/></linearGradient>
  <pattern id="linen" width="10" height="10" patternUnits="userSpaceOnUse"><path d="M0 2h10M0 7h10" stroke="#d9cfbf" stroke-width="1.5"/><path d="M3 0v10M8 0v10" stroke="#f7f2ea" stroke-width="1.5"/></pattern>
  <radialGradient id="day" cx=".28" cy=".16" r="1"><stop stop-color="#fff" stop-opacity=".5"/><stop offset=".5" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#2b2118" stop-opacity=".22"/></radialGradient>
  <linearGradient id="volume"><stop stop-color="#000" stop-opacity=".3"/><stop offset=".2" stop-color="#000" stop-opacity=".04"/><stop offset=".4" stop-color="#fff" stop-opacity=".2"/><stop offset=".7" stop-color="#000" stop-opacity=".03"/><stop offset="1" stop-color="#000" stop-opacity=".36"/></linearGradient>
  <linearGradient id="fall" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".14"/><stop offset=".6" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".22"/></linearGradient>`

export const backdrop = (background: Background, colour: string) => grounds[background](colour)
export const daylight = '<rect width="1200" height="1600" fill="url(#day)"/>'
