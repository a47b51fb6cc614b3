/*
 * Draws bags from a recipe, of which only the colour and the view are read. Each bag lists its
 * pieces from back to front, starting with the shadow on the floor, so that later pieces hide the
 * raw ends of earlier ones. The main bodies name no fill, while linings, sides and trimmings take
 * a tint of the recipe's colour or a fixed one. Only the view 'back' swaps the front's fittings
 * for plainer ones; any other view shows the front.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, GOLD, strap } from './garment'
import { floorShadow, moved, piece, together } from './piece'
import type { Recipe } from './recipe'

/** Round like a tube. */
const handle = (outline: string, fill?: string) => piece({ outline, fill, thick: 16 })

/**
 * An outer circle of radius 28 and an inner one of 15 leave a band 13 wide. The two run in
 * opposite directions, which keeps the hole open under SVG's usual nonzero fill rule.
 */
const ring = (x: number, y: number) =>
  piece({
    outline: `M${x - 28} ${y}a28 28 0 1 0 56 0a28 28 0 1 0 -56 0ZM${x - 15} ${y}a15 15 0 1 1 30 0a15 15 0 1 1 -30 0Z`,
    fill: GOLD,
    thick: 6,
  })

/**
 * Placed for the handbag alone: it reaches from 900 to 1000 and so straddles the flap's lower
 * edge, which is at 966 in the middle.
 */
const lock = together(
  piece({
    outline: 'M546 900H654Q664 900 664 912V984Q664 1000 648 1000H552Q536 1000 536 984V912Q536 900 546 900Z',
    fill: GOLD,
    thick: 12,
  }),
  piece({ outline: 'M584 930H616V972H584Z', fill: '#a98842', thick: 6 }),
)

/**
 * Shared by the backs of handbag and tote, so its size has to suit both bodies.
 */
const slipPocket = piece({
  outline: 'M340 800H860V1080Q860 1110 830 1110H370Q340 1110 340 1080Z',
  seams: 'M340 824H860M354 824V1084Q356 1096 372 1096H828Q844 1096 846 1084V824',
  thick: 14,
})

/**
 * The sides come before the body, which covers their inner edges and leaves about 30 units of each
 * in sight. The rings come last, as they sit on the feet of the handle: the one at 414 spans 386
 * to 442, the foot 392 to 436.
 */
const handbag = ({ colour, view }: Recipe) =>
  together(
    floorShadow(220, 980, 1200),
    handle('M392 690C380 330 820 330 808 690H764C770 400 430 400 436 690Z'),
    both(
      piece({
        outline: 'M300 700Q236 900 208 1150Q214 1200 270 1206L340 1190V720Z',
        fill: tint(colour, -0.2),
        creases: wrinkle([270, 800], [250, 1160], 20),
        thick: 22,
      }),
    ),
    piece({
      outline:
        'M288 690Q600 660 912 690Q930 900 962 1150Q960 1200 900 1206Q600 1220 300 1206Q240 1200 238 1150Q270 900 288 690Z',
      seams: 'M262 1150Q264 1180 304 1184Q600 1198 896 1184Q936 1180 938 1150',
      thick: 46,
    }),
    ...(view === 'back'
      ? [slipPocket]
      : [
          piece({
            outline: 'M280 684Q600 650 920 684Q936 780 944 880Q900 960 600 966Q300 960 256 880Q264 780 280 684Z',
            seams: 'M276 876Q320 938 600 944Q880 938 924 876',
            thick: 34,
          }),
          lock,
        ]),
    ring(414, 700),
    ring(786, 700),
  )

/**
 * The far handle and the dark opening precede the body, whose front rim hides their lower parts.
 * The near handle follows it, and the patches from 730 down cover that handle's ends at 760.
 */
const tote = ({ colour, view }: Recipe) =>
  together(
    floorShadow(270, 940, 1240),
    handle('M440 640C440 250 760 250 760 640H722C722 310 478 310 478 640Z', tint(colour, -0.25)),
    piece({ outline: 'M232 628Q600 570 968 628Q600 690 232 628Z', fill: tint(colour, -0.5), thick: 8 }),
    piece({
      outline:
        'M228 626Q600 690 972 626Q940 940 912 1200Q900 1236 850 1240Q600 1256 350 1240Q300 1236 288 1200Q260 940 228 626Z',
      ridges:
        fold([420, 760], [380, 1230], 34, 10) +
        wrinkle([280, 760], [520, 1000], 28, -30) +
        wrinkle([930, 800], [760, 1120], 30, 26),
      creases: fold([620, 900], [640, 1240], 30) + wrinkle([900, 720], [700, 900], 26, 20),
      seams: 'M236 672Q600 734 964 672M300 1196Q600 1222 900 1196',
      thick: 30,
    }),
    handle('M420 760V560C420 180 780 180 780 560V760H738V560C738 240 462 240 462 560V760Z'),
    both(piece({ outline: 'M412 730H470V830L441 850L412 830Z', seams: 'M420 738H462V824L441 838L420 824Z', thick: 8 })),
    view === 'back'
      ? slipPocket
      : piece({ outline: 'M520 900H680V976H520Z', fill: tint(colour, -0.3), seams: 'M530 910H670V966H530Z', thick: 7 }),
  )

/**
 * The thin webbing comes first, so that the padded strap hides its upper end and the buckle the
 * place where they meet.
 */
const straps = both(
  together(
    piece({ outline: 'M400 560Q350 860 372 1130L416 1140Q420 900 470 590Z', thick: 8 }),
    piece({
      outline: 'M470 400Q540 400 556 440Q500 640 486 960Q440 980 396 956Q380 640 470 400Z',
      seams: 'M480 424Q420 640 416 940M530 440Q480 660 470 950',
      thick: 24,
    }),
    strap(404, 966, 476, 970, 30, '#3a3a3e'),
  ),
)

const backpack = ({ colour, view }: Recipe) => {
  // Pieces are filled shapes, so a zip is a narrow closed strip that runs out along one curve and
  // back along another, not a single line.
  const zip = (path: string) => piece({ outline: path, fill: tint(colour, -0.55), thick: 5 })
  // The pocket has to precede its own zip and puller, which lie on it.
  const front = [
    zip('M366 600Q390 400 600 392Q810 400 834 600L820 604Q796 416 600 408Q404 416 380 604Z'),
    strap(822, 606, 830, 668, 16, GOLD),
    piece({
      outline:
        'M392 820Q600 790 808 820Q840 980 836 1150Q826 1206 770 1210Q600 1220 430 1210Q374 1206 364 1150Q360 980 392 820Z',
      ridges: wrinkle([400, 1000], [600, 960], 26, -16),
      creases: wrinkle([820, 980], [620, 1060], 24, 16),
      thick: 44,
    }),
    zip('M404 872Q600 842 796 872L798 886Q600 858 402 886Z'),
    strap(470, 880, 464, 940, 16, GOLD),
    piece({ outline: 'M560 700H640V760H560Z', fill: '#c69a68', seams: 'M568 708H632V752H568Z', thick: 6 }),
  ]
  // The side pockets start at 220 and the body at about 304, so only their outer part looks out
  // from behind it.
  return together(
    floorShadow(250, 950, 1240),
    handle('M510 380C510 230 690 230 690 380H654C654 280 546 280 546 380Z', tint(colour, -0.25)),
    both(
      piece({
        outline: 'M360 780Q240 800 228 900L220 1130Q232 1210 370 1206Z',
        seams: 'M226 900Q300 870 360 880',
        thick: 30,
      }),
    ),
    piece({
      outline:
        'M600 320Q850 330 872 620Q900 900 896 1160Q890 1240 800 1244Q600 1256 400 1244Q310 1240 304 1160Q300 900 328 620Q350 330 600 320Z',
      ridges: wrinkle([340, 640], [560, 560], 30, -20),
      creases: wrinkle([860, 600], [640, 700], 28, 20) + wrinkle([340, 760], [480, 700], 22, -10),
      seams: 'M350 700Q362 360 600 348Q838 360 850 700',
      thick: 60,
    }),
    ...(view === 'back' ? [straps] : front),
  )
}

const zipped = together(
  piece({ outline: 'M290 812H882V828H290Z', fill: '#3a3134', thick: 5 }),
  strap(330, 820, 330, 876, 18, GOLD),
)

/**
 * The rear half is drawn first and set off to the right, where it shows 32 units beyond the front
 * half, 990 against 958. The wallet's middle is at 586, not 600, and the snap is centred there.
 */
const wallet = ({ colour, view }: Recipe) =>
  together(
    floorShadow(230, 980, 1190, 36),
    piece({ outline: 'M250 720L980 700L990 1160Q980 1180 950 1182L262 1190Z', fill: tint(colour, -0.3), thick: 16 }),
    piece({
      outline: 'M214 730Q216 704 244 704H930Q956 704 958 730V1162Q956 1190 930 1190H244Q216 1190 214 1162Z',
      seams: 'M234 724H938V1170H234Z',
      thick: 26,
    }),
    ...(view === 'back'
      ? [zipped]
      : [
          piece({
            outline: 'M208 722Q212 696 244 696H930Q960 696 964 722V900Q900 990 586 996Q270 990 208 900Z',
            seams: 'M230 892Q290 966 586 974Q880 966 942 892',
            thick: 24,
          }),
          piece({ outline: 'M548 940a38 38 0 1 0 76 0a38 38 0 1 0 -76 0Z', fill: GOLD, thick: 16 }),
        ]),
  )

/** Links in a high arc from one side to the other. */
const chain = (width: number, height: number, bottom: number) =>
  together(
    ...Array.from({ length: 49 }, (_, link) => {
      // 49 links make 48 steps, so the angle runs from 0 to exactly π and both ends of the arc get
      // a link.
      const angle = (Math.PI * link) / 48
      // With a width of 660, a height of 420 and the bottom at 850, link 0 lies at (270, 850),
      // link 24 at (600, 430) and link 48 at (930, 850).
      const [x, y] = [600 - (width / 2) * Math.cos(angle), bottom - height * Math.sin(angle)]
      // The direction of the arc at this link, taken from the derivatives of y and x and turned
      // into degrees for SVG: -90 at the left end, where the chain climbs, 0 at the top and 90 at
      // the right end.
      const turn = (Math.atan2(-height * Math.cos(angle), (width / 2) * Math.sin(angle)) * 180) / Math.PI
      // Odd links are seen from the edge as bars, even ones from the front as rings. Both are
      // drawn around the origin, so that they turn about their own middle before they are moved.
      const outline =
        link % 2
          ? 'M-18 -5H18V5H-18Z'
          : 'M-20 0a20 12 0 1 0 40 0a20 12 0 1 0 -40 0ZM-10 0a10 5 0 1 1 20 0a10 5 0 1 1 -20 0Z'
      return moved(`translate(${x} ${y}) rotate(${turn})`, piece({ outline, fill: GOLD, thick: 5 }))
    }),
  )

/**
 * The chain ends at 270 and 930, at a height of 850, just below the body's upper edge. It has to
 * come before the body, which hides its ends.
 */
const crossbody = ({ colour, view }: Recipe) =>
  together(
    floorShadow(330, 870, 1204, 30),
    chain(660, 420, 850),
    piece({
      outline: 'M232 830Q600 780 968 830Q1000 1010 880 1130Q760 1212 600 1212Q440 1212 320 1130Q200 1010 232 830Z',
      seams: 'M254 850Q236 1000 338 1110Q450 1190 600 1190Q750 1190 862 1110Q964 1000 946 850',
      thick: 50,
    }),
    ...(view === 'back'
      ? [piece({ outline: 'M330 900Q600 870 870 900V914Q600 884 330 914Z', fill: tint(colour, -0.5), thick: 5 })]
      : [
          piece({
            outline: 'M224 822Q600 770 976 822Q984 920 930 980Q780 1060 600 1062Q420 1060 270 980Q216 920 224 822Z',
            seams: 'M246 840Q244 916 288 964Q430 1038 600 1040Q770 1038 912 964Q956 916 954 840',
            thick: 30,
          }),
          piece({
            outline: 'M556 1030a44 44 0 1 0 88 0a44 44 0 1 0 -88 0ZM580 1030a20 20 0 1 1 40 0a20 20 0 1 1 -40 0Z',
            fill: GOLD,
            thick: 12,
          }),
        ]),
  )

export const bags = { crossbody, handbag, tote, backpack, wallet }
