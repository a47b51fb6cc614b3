import type { Pattern } from './recipe'

/** Mixes a colour with white (amount above 0) or black (below). */
export function tint(colour: string, amount: number): string {
  const towards = amount > 0 ? 255 : 0
  const parts = [1, 3, 5].map((start) => parseInt(colour.slice(start, start + 2), 16))
  return `#${parts
    .map((part) => Math.round(part + (towards - part) * Math.abs(amount)).toString(16).padStart(2, '0'))
    .join('')}`
}

/** A cloth of many small tiles is laid out in large ones: on a turned piece, small ones take ten times as long. */
function tile(width: number, height: number, colour: string, drawing: string, turn = 0) {
  const small = `tile${colour.slice(1)}`
  const [across, down] = [width, height].map((side) => side * Math.ceil(200 / side))
  return `<pattern id="${small}" width="${width}" height="${height}" patternUnits="userSpaceOnUse"><rect width="${width}" height="${height}" fill="${colour}"/>${drawing}</pattern>
    <pattern id="cloth" width="${across}" height="${down}" patternUnits="userSpaceOnUse" patternTransform="rotate(${turn})"><rect width="${across}" height="${down}" fill="url(#${small})"/></pattern>`
}

const flower = (x: number, y: number, size: number, petal: string, heart: string) =>
  [0, 72, 144, 216, 288]
    .map((turn) => `<ellipse cx="${x}" cy="${y - size}" rx="${size * 0.62}" ry="${size}" fill="${petal}" transform="rotate(${turn} ${x} ${y})"/>`)
    .join('') + `<circle cx="${x}" cy="${y}" r="${size * 0.5}" fill="${heart}"/>`

/** The cloth that a piece is cut from, to be used as `url(#cloth)`. */
export const fabrics: Record<Pattern, (colour: string) => string> = {
  plain: (colour) => tile(6, 6, colour, `<path d="M0 0h3v3H0zM3 3h3v3H3z" fill="${tint(colour, -0.05)}"/>`),
  stripes: (colour) => tile(46, 46, tint(colour, 0.72), `<rect width="20" height="46" fill="${colour}"/>`),
  checks: (colour) =>
    tile(
      96, 96, tint(colour, 0.45),
      `<g fill="${colour}"><rect width="38" height="96" opacity=".55"/><rect width="96" height="38" opacity=".55"/></g>
       <g fill="${tint(colour, 0.85)}"><rect x="64" width="5" height="96"/><rect y="64" width="96" height="5"/></g>
       <g fill="${tint(colour, -0.45)}" opacity=".5"><rect x="17" width="4" height="96"/><rect y="17" width="96" height="4"/></g>`,
    ),
  dots: (colour) =>
    tile(64, 64, colour, `<g fill="${tint(colour, 0.82)}"><circle cx="16" cy="16" r="8"/><circle cx="48" cy="48" r="8"/></g>`),
  floral: (colour) =>
    tile(
      150, 150, tint(colour, 0.78),
      flower(40, 42, 15, colour, '#f2d06b') + flower(112, 104, 19, tint(colour, 0.25), '#fff3d0') + flower(118, 26, 9, tint(colour, -0.2), '#f2d06b') +
        `<g stroke="#6f8a63" stroke-width="4" fill="none" stroke-linecap="round"><path d="M54 62c14 10 20 24 20 38M96 96c-14-4-24-2-34 8M126 40c4 10 2 20-4 28"/></g>
         <g fill="#86a077"><ellipse cx="66" cy="92" rx="6" ry="13" transform="rotate(35 66 92)"/><ellipse cx="30" cy="110" rx="6" ry="12" transform="rotate(-40 30 110)"/></g>`,
      8,
    ),
  ribbed: (colour) =>
    tile(
      24, 18, colour,
      `<path d="M0 0c8 6 8 12 12 18M24 0c-8 6-8 12-12 18" stroke="${tint(colour, -0.22)}" stroke-width="3.4" fill="none"/>
       <path d="M4 0c6 6 6 10 8 15" stroke="${tint(colour, 0.25)}" stroke-width="2" fill="none"/>`,
    ),
  denim: () => tile(8, 8, '#4d6a8f', '<path d="M0 8L8 0" stroke="#6e8bb0" stroke-width="2"/><path d="M0 4L4 0M4 8L8 4" stroke="#3c5675" stroke-width="1.5"/>'),
  leather: (colour) =>
    tile(
      34, 34, colour,
      `<g fill="none" stroke="${tint(colour, -0.18)}" stroke-width="1.5"><path d="M0 8c8 6 14-4 20 2s8 0 14 4M4 22c6-4 12 4 18 0s8 4 12 2M12 0c-2 8 4 12 0 20s2 10 0 14M26 4c-4 8 2 14-2 30"/></g>`,
    ),
}
