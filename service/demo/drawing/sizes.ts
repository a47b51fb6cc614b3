import { centred } from './letters'
import { moved, painted, piece, together, type Drawing } from './piece'
import type { Goods, Recipe } from './recipe'

interface Measures {
  sizes: string[]
  /** Of the smallest size, and what each next one adds: centimetres, for shoes millimetres. */
  a: [least: number, step: number]
  b: [least: number, step: number]
}

const SHOE: Measures = { sizes: ['35', '36', '37', '38', '39', '40'], a: [225, 5], b: [112, 2] }
const TOP: Measures = { sizes: ['S', 'M', 'L', 'XL'], a: [46, 2], b: [62, 1] }

const measures: Partial<Record<Goods, Measures>> = {
  dress: { ...TOP, b: [104, 2] },
  coat: { ...TOP, a: [50, 2], b: [98, 2] },
  skirt: { ...TOP, a: [32, 2], b: [74, 1] },
  blouse: TOP,
  tshirt: TOP,
  shirt: TOP,
  trousers: { sizes: ['26', '27', '28', '29', '30'], a: [33, 1], b: [100, 1] },
  jeans: { sizes: ['26', '27', '28', '29', '30'], a: [33, 1], b: [97, 1] },
  sneaker: SHOE,
  loafer: SHOE,
  heel: SHOE,
  boot: SHOE,
  sandal: SHOE,
}

const ruler = (path: string) => painted(`<path d="${path}" stroke="#45444a" stroke-width="4" fill="none" stroke-linecap="round"/>`)

/** The goods at half their size, measured across (A) and down (B), above a table of its sizes. */
export function sized({ goods, seed }: Recipe, drawing: Drawing): Drawing {
  const { sizes, a, b } = measures[goods] ?? { sizes: [''], a: [24 + (seed % 9), 0], b: [18 + (seed % 5), 0] }
  const rows = sizes.map((size, index) => [size, ...[a, b].map(([least, step]) => String(least + step * index))])
  const height = 66
  const top = 925
  return together(
    moved('translate(280 84) scale(.5)', drawing),
    ruler('M320 852H880M320 838V866M880 838V866M960 230V770M946 230H974M946 770H974'),
    centred('A', 600, 874, 2.1),
    centred('B', 1010, 480, 2.1),
    piece({ outline: `M180 ${top}H1020V${top + height * (rows.length + 1)}H180Z`, fill: '#fbfaf7', thick: 4 }),
    painted(`<rect x="180" y="${top}" width="840" height="${height}" fill="#45444a"/>`),
    ...[['', 'A', 'B'], ...rows].flatMap((row, line) => [
      ...row.map((text, column) => centred(text, 320 + column * 280, top + line * height + 16, 2.1, line ? '#45444a' : '#fff')),
      ruler(line ? `M200 ${top + line * height}H1000` : ''),
    ]),
  )
}
