/*
 * Writes the SVG paint for each pattern and ties it to a drawing. A pattern function returns
 * definitions with the ids cloth and sleeve, which pieces refer to in their fills; cutFrom then
 * numbers those ids in both the definitions and the drawing, so that several cloths can share one
 * picture. The colour helpers derive lighter and darker shades from the one colour that a recipe
 * gives.
 */
import type { Drawing } from './piece'
import type { Pattern } from './recipe'

/**
 * Splits '#a8503f' into [168, 80, 63]. It needs all six digits: for '#abc' the last part would be
 * NaN.
 */
const partsOf = (colour: string) => [1, 3, 5].map((start) => parseInt(colour.slice(start, start + 2), 16))

const brightness = (colour: string) => partsOf(colour).reduce((sum, part) => sum + part / 3, 0)

/** Mixes a colour with white (amount above 0) or black (below). */
export function tint(colour: string, amount: number): string {
  const towards = amount > 0 ? 255 : 0
  // Parts below 16 need the padding, or the colour would lose a digit. Amounts must stay between
  // -1 and 1 to keep each part within 0 to 255.
  return `#${partsOf(colour)
    .map((part) =>
      Math.round(part + (towards - part) * Math.abs(amount))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}

/**
 * The cloth as it hangs, and turned as on a sleeve. Many small tiles are laid out in large ones: on a turned piece,
 * small ones take ten times as long.
 */
function tile(width: number, height: number, colour: string, drawing: string) {
  // Rounds up to whole repeats, so that the small tiles meet at the edges of the large one: 48
  // becomes 240, and 152 becomes 304.
  const [across, down] = [width, height].map((side) => side * Math.ceil(200 / side))
  // The rotation is written out even when it is 0, because cutFrom looks for this attribute to put
  // its scale in.
  const large = (id: string, turn: number) =>
    `<pattern id="${id}" width="${across}" height="${down}" patternUnits="userSpaceOnUse" patternTransform="rotate(${turn})"><rect width="${across}" height="${down}" fill="url(#tile)"/></pattern>`
  return `<pattern id="tile" width="${width}" height="${height}" patternUnits="userSpaceOnUse"><rect width="${width}" height="${height}" fill="${colour}"/>${drawing}</pattern>
    ${large('cloth', 0)}${large('sleeve', 13)}`
}

/**
 * Each petal reaches from the centre to twice `size`. A flower needs that much room on all sides,
 * or the tile's edge cuts it: size 19 at (112, 104) reaches 150 across and 142 down, inside 152.
 */
const flower = (x: number, y: number, size: number, petal: string, heart: string) =>
  [0, 72, 144, 216, 288]
    .map(
      (turn) =>
        `<ellipse cx="${x}" cy="${y - size}" rx="${size * 0.62}" ry="${size}" fill="${petal}" transform="rotate(${turn} ${x} ${y})"/>`,
    )
    .join('') + `<circle cx="${x}" cy="${y}" r="${size * 0.5}" fill="${heart}"/>`

/** Slanting lines, 8 apart, across a tile of 200. */
const twill = (from: number) =>
  Array.from({ length: 51 }, (_, line) => `M-4 ${from + line * 8 + 4}L404 ${from + line * 8 - 404}`).join('')

/** The grain of leather: uneven dots, packed close, across a tile of 72. */
const pebbles = Array.from({ length: 80 }, (_, index) => {
  // Eight columns of 9 and ten rows of 7.2 both fill 72. Sine and cosine of the index make the
  // dots uneven, yet the same on every run.
  const [column, row] = [index % 8, Math.floor(index / 8)]
  // A line of length .1 shows as a round dot thanks to the round line ends set where the path is
  // used.
  return `M${(column * 9 + (row % 2) * 4.5 + Math.sin(index * 12.9898) * 1.3).toFixed(1)} ${(row * 7.2 + 3.6 + Math.cos(index * 7.3) * 1.3).toFixed(1)}h.1`
}).join('')

const fabrics: Record<Pattern, (colour: string) => string> = {
  // A gradient with a single stop is a flat colour. It takes the same two ids as the tiled cloths,
  // so pieces need not know which they get.
  plain: (colour) =>
    ['cloth', 'sleeve']
      .map((id) => `<linearGradient id="${id}"><stop stop-color="${colour}"/></linearGradient>`)
      .join(''),
  stripes: (colour) => tile(48, 48, tint(colour, 0.72), `<rect width="21" height="48" fill="${colour}"/>`),
  checks: (colour) =>
    tile(
      96,
      96,
      tint(colour, 0.45),
      `<g fill="${colour}"><rect width="38" height="96" opacity=".55"/><rect width="96" height="38" opacity=".55"/></g>
       <g fill="${tint(colour, 0.85)}"><rect x="64" width="5" height="96"/><rect y="64" width="96" height="5"/></g>
       <g fill="${tint(colour, -0.45)}" opacity=".5"><rect x="17" width="4" height="96"/><rect y="17" width="96" height="4"/></g>`,
    ),
  dots: (colour) =>
    tile(
      64,
      64,
      colour,
      `<g fill="${tint(colour, 0.82)}"><circle cx="16" cy="16" r="8"/><circle cx="48" cy="48" r="8"/></g>`,
    ),
  floral: (colour) => {
    // The mean of '#a8503f' is about 104, so it counts as dark and gets pale petals on its own
    // colour. '#7d94ad', at about 149, gets petals of its own colour on a pale ground.
    const isDark = brightness(colour) < 110
    const petal = isDark ? tint(colour, 0.72) : colour
    return tile(
      152,
      152,
      isDark ? colour : tint(colour, 0.78),
      flower(40, 42, 15, petal, '#f2d06b') +
        flower(112, 104, 19, tint(petal, 0.25), isDark ? '#d99a5a' : '#fff3d0') +
        flower(118, 26, 9, tint(petal, -0.2), '#f2d06b') +
        `<g stroke="#6f8a63" stroke-width="4" fill="none" stroke-linecap="round"><path d="M54 62c14 10 20 24 20 38M96 96c-14-4-24-2-34 8M126 40c4 10 2 20-4 28"/></g>
         <g fill="#86a077"><ellipse cx="66" cy="92" rx="6" ry="13" transform="rotate(35 66 92)"/><ellipse cx="30" cy="110" rx="6" ry="12" transform="rotate(-40 30 110)"/></g>`,
    )
  },
  // The stitches begin 5 above the tile, where they are clipped. The second pair, 16 lower, draws
  // that missing start at the bottom, so the rows join.
  ribbed: (colour) =>
    tile(
      24,
      16,
      tint(colour, -0.24),
      `<g fill="${colour}"><path d="M1 -5C-1 3 4 12 11.5 18C13 10 8 0 1 -5Z"/><path d="M23 -5C25 3 20 12 12.5 18C11 10 16 0 23 -5Z"/>
       <path d="M1 11C-1 19 4 28 11.5 34C13 26 8 16 1 11Z"/><path d="M23 11C25 19 20 28 12.5 34C11 26 16 16 23 11Z"/></g>`,
    ),
  // The dark lines start 4 lower, midway between light ones 8 apart. Since 200 is 25 times 8, the
  // slants carry on across tile edges.
  denim: (colour) =>
    tile(
      200,
      200,
      colour,
      `<path d="${twill(0)}" stroke="${tint(colour, 0.13)}" stroke-width="2"/><path d="${twill(4)}" stroke="${tint(colour, -0.13)}" stroke-width="1.5"/>`,
    ),
  leather: (colour) =>
    tile(
      72,
      72,
      tint(colour, -0.08),
      `<path d="${pebbles}" stroke="${colour}" stroke-width="7.4" stroke-linecap="round"/>`,
    ),
}

/**
 * Counts on for as long as the module is loaded, so no two cuts share an id.
 */
let cuts = 0

/** Gives the drawing's pieces their cloth: wherever they are filled with `url(#cloth)`, or `url(#sleeve)` for a turned one. */
export function cutFrom(pattern: Pattern, colour: string, { look, form, shade }: Drawing, enlarged = 1): Drawing {
  const cut = ++cuts
  // The lookahead accepts only names without a number, so a part that was cut earlier keeps its
  // own cloth when the whole is cut again.
  const named = (svg: string) => svg.replaceAll(/(id="|url\(#)(cloth|sleeve|tile)(?=[")])/g, `$1$2${cut}`)
  return {
    look: `<defs>${named(fabrics[pattern](colour)).replaceAll('patternTransform="', `patternTransform="scale(${enlarged}) `)}</defs>${named(look)}`,
    form,
    shade,
  }
}
