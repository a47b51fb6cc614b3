/*
 * Composes three scenes from outlined shapes in one coordinate plane: a sewing machine on a table,
 * seven rolls of cloth and a carton being packed. Each scene lists its parts from the back to the
 * front, so moving a part in the list changes what covers what. Cloth goes through `inCloth` with
 * the recipe's seed, while the other parts bring their own fills.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, GOLD } from './garment'
import { inCloth } from './inCloth'
import { floorShadow, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

const WOOD = '#c69a68'

/**
 * The top ends at y 1236 and the front begins at 1232, so the overlap leaves no slit. Nothing here
 * depends on a recipe, so it is built once at load.
 */
const table = together(
  piece({ outline: 'M-260 1176H1460V1236H-260Z', fill: WOOD, thick: 10 }),
  piece({ outline: 'M-260 1232H1460V1660H-260Z', fill: tint(WOOD, -0.35), thick: 6 }),
)

/**
 * `x` is the middle and `y` the bottom edge: with 1178 a spool spans 1074 to 1178 and stands on
 * the table, whose upper edge is at 1176. The rims come second because they cover both ends of the
 * thread.
 */
const spool = (x: number, y: number, colour: string) =>
  together(
    piece({
      outline: `M${x - 34} ${y - 92}H${x + 34}V${y - 8}H${x - 34}Z`,
      fill: colour,
      creases: [20, 36, 52, 68].map((up) => `M${x - 34} ${y - up}H${x + 34}V${y - up - 5}H${x - 34}Z`).join(''),
      thick: 22,
    }),
    piece({
      outline: `M${x - 42} ${y - 104}H${x + 42}V${y - 90}H${x - 42}ZM${x - 42} ${y - 12}H${x + 42}V${y}H${x - 42}Z`,
      fill: '#e3c8a0',
      thick: 5,
    }),
  )

/**
 * `x` and `y` are the centre, `size` the radius. It takes two half arcs, since SVG draws nothing
 * for an arc that ends where it starts.
 */
const round = (x: number, y: number, size: number, fill: string) =>
  piece({
    outline: `M${x - size} ${y}a${size} ${size} 0 1 0 ${size * 2} 0a${size} ${size} 0 1 0 ${-size * 2} 0Z`,
    fill,
    thick: size * 0.4,
  })

/**
 * The cloth comes after the machine's foot but before the last strip, so that the strip lies over
 * the cloth's upper edge. The third spool stands at 604 because the arm's top is at 606.
 */
const sewing = ({ colour, seed }: Recipe) => {
  const enamel = tint(colour, 0.25)
  return together(
    table,
    spool(160, 1178, '#cfa03f'),
    spool(1090, 1178, '#a8503f'),
    spool(720, 604, '#cf9a94'),
    piece({ outline: 'M700 604H740V620H700Z', fill: GOLD, thick: 4 }),
    piece({ outline: 'M966 650H1040Q1060 650 1060 670V790Q1060 810 1040 810H966Z', fill: '#3a3a3e', thick: 20 }),
    piece({ outline: 'M318 1090Q320 1070 344 1070H992Q1016 1070 1016 1096V1178H318Z', fill: enamel, thick: 22 }),
    piece({
      outline:
        'M368 640Q372 606 410 606H900Q980 610 986 690V1084H800Q790 860 740 800H532V900Q528 920 506 920H394Q370 918 370 896Z',
      fill: enamel,
      thick: 40,
    }),
    painted(
      `<path d="M560 652H880M560 752H720" stroke="${GOLD}" stroke-width="6" stroke-linecap="round"/><path d="M452 880V980M452 660V606" stroke="#a7a7ab" stroke-width="8"/>`,
    ),
    round(890, 900, 42, '#f4efe6'),
    round(890, 1010, 28, '#f4efe6'),
    round(452, 720, 34, '#f4efe6'),
    piece({ outline: 'M438 916H466V1000H438ZM420 1000H486L500 1040H414Z', fill: '#b9babf', thick: 6 }),
    inCloth(
      seed,
      1,
      piece({
        outline:
          'M250 1066Q420 1020 640 1044Q690 1060 660 1110Q700 1300 640 1470Q520 1530 400 1480Q260 1520 170 1450Q200 1240 250 1066Z',
        ridges:
          fold([330, 1080], [250, 1500], 40, 10) +
          fold([560, 1070], [560, 1500], 44) +
          wrinkle([300, 1090], [620, 1070], 16, 14),
        creases: fold([440, 1070], [400, 1500], 40) + fold([620, 1080], [640, 1470], 20),
        thick: 12,
      }),
    ),
    piece({ outline: 'M440 916H464V1050H440Z', fill: '#b9babf', thick: 5 }),
  )
}

const rolls = ({ seed }: Recipe) =>
  together(
    floorShadow(110, 1090, 1400, 40),
    ...Array.from({ length: 7 }, (_, index) => {
      // Rolls are 130 wide and 142 apart, which leaves gaps of 12. As 5 and 7 share no factor, the
      // seven tops all differ, from 480 to 720 in steps of 40; the seed only shifts who gets
      // which. With seed 0 the first three are 480, 680 and 600.
      const [x, top] = [110 + index * 142, 480 + ((index * 5 + seed * 3) % 7) * 40]
      // The body's upper edge is the same curve as the lower half of the pale end piece below, so
      // the two meet exactly. Change both together.
      const roll = piece({
        outline: `M${x} ${top}Q${x + 65} ${top + 44} ${x + 130} ${top}V1390Q${x + 65} 1430 ${x} 1390Z`,
        creases: fold([x + 96, top + 30], [x + 104, 1410], 5),
        thick: 40,
      })
      return together(
        inCloth(seed, index, roll),
        piece({
          outline: `M${x} ${top}Q${x + 65} ${top - 44} ${x + 130} ${top}Q${x + 65} ${top + 44} ${x} ${top}Z`,
          fill: '#eee5d6',
          thick: 6,
        }),
        painted(
          `<path d="M${x + 22} ${top}q43 -24 86 0q-43 24 -80 4M${x + 38} ${top}q27 -14 54 0" stroke="#b9a88c" stroke-width="5" fill="none"/>`,
        ),
        piece({ outline: `M${x + 46} ${top}q19 -12 38 0q-19 12 -38 0Z`, fill: '#7a5c3c', thick: 4 }),
      )
    }),
  )

const CARTON = '#cda473'

/**
 * The front wall starts at y 1000 and is drawn after the contents, so it hides the garments' lower
 * edge at 1010 and the paper's at 1060; that makes them stand inside the carton. The smaller
 * garment reaches down to 822 and overlaps the one under it, which begins near 800.
 */
const packing = ({ seed }: Recipe) =>
  together(
    floorShadow(130, 1070, 1400, 50),
    piece({ outline: 'M260 960L330 890H870L940 960V1100H260Z', fill: tint(CARTON, -0.45), thick: 8 }),
    both(piece({ outline: 'M262 964L70 1096L16 1000L330 890Z', fill: tint(CARTON, 0.12), thick: 7 })),
    inCloth(
      seed,
      2,
      piece({
        outline: 'M350 800Q600 740 850 800Q880 900 860 1010H340Q320 900 350 800Z',
        ridges: wrinkle([360, 880], [840, 870], 24, 20),
        creases: wrinkle([350, 930], [850, 920], 16, 16),
        thick: 34,
      }),
    ),
    inCloth(
      seed,
      5,
      piece({
        outline: 'M370 700Q600 650 830 700Q860 760 840 822Q600 780 360 822Q340 760 370 700Z',
        creases: wrinkle([370, 770], [830, 760], 14, 18),
        thick: 30,
      }),
    ),
    piece({
      outline:
        'M250 1000Q280 860 350 900Q400 840 450 920Q520 880 580 940Q660 870 720 930Q790 850 840 910Q910 880 950 1000V1060H250Z',
      fill: '#f7f2ea',
      ridges:
        wrinkle([300, 1040], [360, 880], 20) +
        wrinkle([520, 1040], [560, 900], 22) +
        wrinkle([760, 1040], [820, 880], 20),
      creases:
        wrinkle([420, 1040], [440, 900], 18) +
        wrinkle([660, 1040], [690, 910], 20) +
        wrinkle([880, 1040], [900, 900], 16),
      thick: 10,
    }),
    piece({ outline: 'M250 1000H950V1396H250Z', fill: CARTON, thick: 8 }),
    piece({ outline: 'M250 1000L210 1130H990L950 1000Z', fill: tint(CARTON, 0.18), thick: 7 }),
    painted('<path d="M600 1250c-46-44-74-4-46 26l46 44 46-44c28-30 0-70-46-26z" fill="#b5523f" opacity=".85"/>'),
    piece({ outline: 'M770 1180L1010 1150L1030 1310L790 1340Z', fill: '#fbf8f1', thick: 5 }),
    painted(
      '<path d="M810 1214L980 1193M814 1246L984 1225M818 1278L910 1267" stroke="#b9a88c" stroke-width="8" stroke-linecap="round"/>',
    ),
  )

export const workshop = { sewing, rolls, packing }
