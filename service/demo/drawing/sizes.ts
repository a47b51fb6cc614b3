/*
 * Turns a drawing into a size chart: the goods at half size, rulers marked A and B beside them,
 * and a table of measurements below. A table keyed by goods says where each ruler begins and ends
 * in the full-size drawing and how the numbers grow from size to size. The ruler ends go through
 * the same scaling and shift as the drawing, so both stay aligned.
 */
import { centred } from './letters'
import { type Drawing, moved, painted, piece, together } from './piece'
import type { Goods, Recipe } from './recipe'

interface Measure {
  /** Where it begins and ends in the drawing. */
  from: number
  to: number
  /** Of the smallest size, and what each next one adds: centimetres, for shoes millimetres. */
  least: number
  /**
   * Left out when there is a single size; it then counts as 0.
   */
  step?: number
}

/** What is measured across (A) and down (B). */
interface Measures {
  sizes: string[]
  a: Measure
  /**
   * Without it the chart has neither the second ruler nor the B column, as for shoes.
   */
  b?: Measure
}

const LETTERS = ['S', 'M', 'L', 'XL']
const WAISTS = ['26', '27', '28', '29', '30']

/**
 * The helpers and SHOE have to stand above the measures table, which uses them as soon as the
 * module loads.
 */
const top = (to: number, length: number): Measures => ({
  sizes: LETTERS,
  a: { from: 342, to: 858, least: 48, step: 2 },
  b: { from: 350, to, least: length, step: 1 },
})
/**
 * For goods in one size: the single empty label still yields one row of numbers. Here top and
 * bottom are coordinates and hide the helpers of the same name.
 */
const one = (from: number, to: number, width: number, top: number, bottom: number, height: number): Measures => ({
  sizes: [''],
  a: { from, to, least: width },
  b: { from: top, to: bottom, least: height },
})
const bottom = (to: number, length: number): Measures => ({
  sizes: WAISTS,
  a: { from: 447, to: 753, least: 33, step: 1 },
  b: { from: 394, to, least: length, step: 1 },
})
const SHOE: Measures = { sizes: ['35', '36', '37', '38', '39', '40'], a: { from: 130, to: 1010, least: 225, step: 5 } }

/**
 * The from and to values are coordinates in the garment drawings, so a changed outline needs its
 * entry changed too.
 */
const measures: Partial<Record<Goods, Measures>> = {
  dress: {
    sizes: LETTERS,
    a: { from: 381, to: 819, least: 43, step: 2 },
    b: { from: 366, to: 1320, least: 104, step: 2 },
  },
  slipdress: {
    sizes: LETTERS,
    a: { from: 428, to: 771, least: 40, step: 2 },
    b: { from: 381, to: 1305, least: 98, step: 1 },
  },
  coat: {
    sizes: LETTERS,
    a: { from: 374, to: 826, least: 50, step: 2 },
    b: { from: 361, to: 1320, least: 92, step: 1 },
  },
  skirt: {
    sizes: LETTERS,
    a: { from: 423, to: 777, least: 32, step: 2 },
    b: { from: 428, to: 1279, least: 74, step: 1 },
  },
  blouse: top(1180, 58),
  tshirt: top(1250, 64),
  shirt: top(1270, 69),
  hoodie: top(1240, 63),
  puffer: top(1180, 62),
  jacket: top(1080, 52),
  knit: one(330, 870, 56, 350, 1240, 61),
  cardigan: one(330, 870, 54, 350, 1250, 60),
  scarf: one(425, 679, 65, 382, 1249, 190),
  trousers: bottom(1320, 100),
  jeans: bottom(1320, 97),
  shorts: {
    sizes: LETTERS,
    a: { from: 345, to: 855, least: 33, step: 2 },
    b: { from: 427, to: 1182, least: 39, step: 1 },
  },
  sneaker: SHOE,
  loafer: SHOE,
  maryjane: SHOE,
  heel: SHOE,
  boot: SHOE,
  sandal: SHOE,
  handbag: one(208, 962, 26, 690, 1206, 19),
  crossbody: one(232, 968, 24, 820, 1212, 14),
  tote: one(228, 972, 36, 626, 1244, 31),
  backpack: one(220, 980, 30, 320, 1244, 38),
  wallet: one(214, 960, 19, 700, 1190, 11),
}

const INK = '#45444a'
const ruler = (path: string) =>
  painted(`<path d="${path}" stroke="${INK}" stroke-width="4" fill="none" stroke-linecap="round"/>`)

const [LEFT, WIDTH, TOP, ROW] = [180, 840, 925, 60]

/** The goods at half their size with what is measured, above a table of their sizes. */
export function sized({ goods }: Recipe, drawing: Drawing): Drawing {
  // Goods without an entry get the same measures as a tshirt.
  const { sizes, a, b } = measures[goods] ?? top(1250, 64)
  // Repeats the move and scale applied to the drawing below; change them together. For a tshirt,
  // 342 and 858 become 451 and 709.
  const across = [280 + a.from / 2, 280 + a.to / 2] as const
  const down = b && ([70 + b.from / 2, 70 + b.to / 2] as const)
  // For a tshirt in L, index 2, A is 48 + 2 * 2 = 52 and B is 64 + 2 = 66.
  const of = ({ least, step = 0 }: Measure, index: number) => String(least + step * index)
  const rows = [
    ['', 'A', ...(b ? ['B'] : [])],
    ...sizes.map((size, index) => [size, of(a, index), ...(b ? [of(b, index)] : [])]),
  ]
  // The header row is always present, so the first row exists. Three columns are 280 wide each,
  // two are 420.
  const column = WIDTH / rows[0]!.length
  // The light panel grows with the number of rows: four sizes and the header make 300, ending at
  // 1225. The dark header bar must come after it, and the text after both. Lines between rows
  // start at the third row, since the bar's edge already separates the first two.
  return together(
    moved('translate(280 70) scale(.5)', drawing),
    ruler(`M${across[0]} 832H${across[1]}M${across[0]} 818V846M${across[1]} 818V846`),
    centred('A', 600, 856, 2.1),
    ...(down
      ? [
          ruler(`M970 ${down[0]}V${down[1]}M956 ${down[0]}H984M956 ${down[1]}H984`),
          centred('B', 1020, (down[0] + down[1]) / 2 - 16, 2.1),
        ]
      : []),
    piece({
      outline: `M${LEFT} ${TOP}H${LEFT + WIDTH}V${TOP + ROW * rows.length}H${LEFT}Z`,
      fill: '#fbfaf7',
      thick: 4,
    }),
    painted(`<rect x="${LEFT}" y="${TOP}" width="${WIDTH}" height="${ROW}" fill="${INK}"/>`),
    ...rows.flatMap((row, line) => [
      ...row.map((text, place) =>
        centred(text, LEFT + column * (place + 0.5), TOP + line * ROW + 13, 2.1, line ? INK : '#fff'),
      ),
      ...(line > 1 ? [ruler(`M${LEFT + 20} ${TOP + line * ROW}H${LEFT + WIDTH - 20}`)] : []),
    ]),
  )
}
