import { tint } from './fabrics'
import type { Goods, Recipe } from './recipe'

const COLOURS = ['#7d94ad', '#d8c7ac', '#a8503f', '#3f5b4c', '#cf9a94', '#cfa03f', '#55565c', '#a99bc0']
const colourAt = (recipe: Recipe, index: number) => COLOURS[(recipe.seed + index * 3) % COLOURS.length]!

const garment = (x: number, colour: string, length: number) =>
  `<path d="M${x + 48} 470C${x + 48} 440 ${x + 64} 444 ${x + 62} 424" stroke="#8c8c90" stroke-width="6" fill="none"/>
   <path d="M${x + 48} 470L${x + 104} 520L${x + 92} ${length}Q${x + 46} ${length + 16} ${x} ${length}L${x - 6} 520Z" fill="${colour}"/>
   <path d="M${x + 48} 470L${x + 104} 520L${x + 92} ${length}Q${x + 46} ${length + 16} ${x} ${length}L${x - 6} 520Z" fill="url(#volume)"/>
   <path d="M${x + 30} 560Q${x + 20} ${length - 200} ${x + 26} ${length - 10}" stroke="#000" stroke-opacity=".2" stroke-width="7" fill="none"/>`

const parcel = (x: number, y: number, width: number, height: number, colour: string) =>
  `<path d="M${x} ${y}L${x + 46} ${y - 44}H${x + width + 46}L${x + width} ${y}Z" fill="${tint(colour, 0.28)}"/>
   <path d="M${x + width} ${y}L${x + width + 46} ${y - 44}V${y + height - 44}L${x + width} ${y + height}Z" fill="${tint(colour, -0.25)}"/>
   <rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${colour}"/><rect x="${x}" y="${y}" width="${width}" height="${height}" fill="url(#fall)"/>
   <path d="M${x + width / 2 - 22} ${y}h44v${height}h-44z" fill="#e9d9b4" opacity=".75"/>
   <rect x="${x + width - 120}" y="${y + height - 96}" width="92" height="66" rx="4" fill="#fff"/>
   <path d="M${x + width - 108} ${y + height - 84}v42m8 -42v42m12 -42v42m7 -42v42m14 -42v42m6 -42v42m12 -42v42" stroke="#222" stroke-width="5"/>`

const bolt = (x: number, y: number, colour: string) =>
  `<rect x="${x}" y="${y}" width="780" height="128" rx="62" fill="${colour}"/><rect x="${x}" y="${y}" width="780" height="128" rx="62" fill="url(#fall)"/>
   <ellipse cx="${x + 728}" cy="${y + 64}" rx="42" ry="60" fill="${tint(colour, 0.35)}"/><ellipse cx="${x + 728}" cy="${y + 64}" rx="26" ry="38" fill="none" stroke="${tint(colour, -0.25)}" stroke-width="5"/>
   <ellipse cx="${x + 728}" cy="${y + 64}" rx="12" ry="18" fill="#8a6a48"/><path d="M${x + 60} ${y + 30}H${x + 660}" stroke="#fff" stroke-opacity=".35" stroke-width="10" stroke-linecap="round"/>`

export const scenes: Partial<Record<Goods, (recipe: Recipe) => string>> = {
  rail: (recipe) =>
    `<g stroke="#37363a" stroke-width="18" stroke-linecap="round"><path d="M130 420H1070M150 420V1420M1050 420V1420M90 1420H210M990 1420H1110"/></g>` +
    Array.from({ length: 8 }, (_, index) => garment(190 + index * 102, colourAt(recipe, index), 980 + ((index * 5 + recipe.seed) % 4) * 70)).join(''),

  parcels: () =>
    `<ellipse cx="600" cy="1400" rx="500" ry="36" fill="#000" opacity=".25"/>` +
    parcel(170, 1030, 470, 370, '#c69a66') + parcel(650, 1120, 350, 280, '#d3aa78') + parcel(240, 720, 380, 310, '#d8b182') + parcel(690, 850, 290, 270, '#bd8f5b') + parcel(330, 500, 260, 220, '#cfa571'),

  shopfront: (recipe) => {
    const colour = colourAt(recipe, 0)
    const awning = Array.from({ length: 10 }, (_, index) => {
      const x = 150 + index * 90
      return `<path d="M${x} 430h90v150q-45 50 -90 0z" fill="${index % 2 ? '#fbf7ef' : colour}"/>`
    })
    return `<rect x="150" y="300" width="900" height="1120" fill="${tint(colour, -0.5)}"/><rect x="190" y="330" width="820" height="76" rx="10" fill="${tint(colour, -0.25)}"/>
      <circle cx="600" cy="368" r="20" fill="#f4d58a"/><path d="M430 368H560M640 368H770" stroke="#f4d58a" stroke-width="10" stroke-linecap="round"/>
      <rect x="200" y="580" width="500" height="720" fill="#fff3d8"/><rect x="750" y="580" width="250" height="840" fill="#ffeac2"/>
      <g transform="translate(150 330) scale(.62)">${[0, 1, 2, 3, 4].map((index) => garment(180 + index * 128, colourAt(recipe, index + 1), 1120)).join('')}<path d="M110 424H850" stroke="#37363a" stroke-width="14"/></g>
      <path d="M200 580H700V1300H200ZM750 580H1000V1420H750ZM450 580V1300" fill="none" stroke="${tint(colour, -0.65)}" stroke-width="18"/>
      <circle cx="784" cy="1010" r="13" fill="#d2ad5c"/><path d="M220 600L420 600L260 1280H220Z" fill="#fff" opacity=".28"/>${awning.join('')}`
  },

  fabrics: (recipe) => [0, 1, 2, 3, 4, 5].map((index) => bolt(170 + (index % 2) * 50, 480 + index * 140, colourAt(recipe, index))).join(''),
}
