/*
 * Draws garments folded into a flat packet, two to a pile, and sets goods on a cardboard box. The
 * goods choose a finish, a list of pieces laid over the packet's front, and those without one get
 * a paper band. Cloth comes from the `cut` function that the caller hands in, which is called once
 * for each packet so that the two can differ in colour.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, buttons } from './garment'
import { deeper, type Drawing, floorShadow, moved, painted, piece, together } from './piece'
import type { Goods, Recipe } from './recipe'

type Finish = (colour: string) => Drawing[]

const inside = (path: string, colour: string) => [
  piece({ outline: path, fill: tint(colour, -0.38), thick: 8 }),
  painted(
    '<rect x="562" y="440" width="76" height="42" rx="4" fill="#f4efe6"/><path d="M580 461H620" stroke="#8d867a" stroke-width="5"/>',
  ),
]

/**
 * The dark inside reaches down to 590, just past the band's inner edge at 586, so no gap shows
 * between them.
 */
const roundNeck: Finish = (colour) => [
  ...inside('M440 424Q600 390 760 424Q720 590 600 590Q480 590 440 424Z', colour),
  piece({ outline: 'M440 424Q480 586 600 586Q720 586 760 424L800 430Q750 634 600 634Q450 634 400 430Z', thick: 10 }),
]

/**
 * The strip for the buttons starts at 590, where the collar's halves meet. The collar comes last
 * and so lies over the top of the strip.
 */
const collar: Finish = (colour) => [
  ...inside('M440 424Q600 380 760 424L610 600H590Z', colour),
  piece({ outline: 'M566 590H634V1152H566Z', seams: 'M578 590V1152M622 590V1152', thick: 8 }),
  buttons(600, [690, 830, 970, 1090], tint(colour, 0.7), 15),
  both(
    piece({
      outline: 'M452 400Q520 500 600 590L500 690Q390 570 392 430Z',
      seams: 'M462 424Q524 510 580 588L500 668Q410 560 408 444',
      thick: 10,
    }),
  ),
]

const paperBand: Finish = () => [
  piece({ outline: 'M246 690Q600 660 956 690L958 850Q600 820 242 850Z', fill: '#e9dcc5', thick: 10 }),
  painted('<path d="M520 748H680M550 782H650" stroke="#8d7a5e" stroke-width="9" stroke-linecap="round"/>'),
]

/**
 * Goods that are missing here are no mistake: foldedUp falls back to paperBand, as it does for
 * jeans.
 */
const finishes: Partial<Record<Goods, Finish>> = {
  tshirt: roundNeck,
  knit: roundNeck,
  hoodie: roundNeck,
  shirt: collar,
  jacket: collar,
}

/** A garment as it lies on a shop's table. */
const packet = (finish: Drawing[]): Drawing =>
  together(
    piece({ outline: 'M250 470Q600 440 950 470Q976 800 966 1170Q600 1206 234 1170Q224 800 250 470Z', thick: 26 }),
    piece({
      outline: 'M258 440Q600 410 942 440Q964 760 954 1130Q600 1166 246 1130Q236 760 258 440Z',
      ridges: wrinkle([280, 900], [780, 960], 40, -30) + fold([420, 560], [380, 1140], 26),
      creases: wrinkle([930, 640], [520, 760], 34, 24) + wrinkle([300, 1040], [640, 1060], 26, -16),
      seams: 'M330 424Q350 800 336 1140M870 424Q850 800 864 1140',
      thick: 30,
    }),
    ...finish,
  )

/**
 * The lower packet comes first, moved 48 right and 152 down, so that the upper one covers all but
 * its edges. It gets no finish, because its neck would be hidden anyway.
 */
export const foldedUp = (
  { goods, colour }: Recipe,
  cut: (drawing: Drawing, colour?: string) => Drawing,
  below: string,
) =>
  together(
    moved('translate(48 152)', cut(packet([]), below)),
    cut(packet((finishes[goods] ?? paperBand)(colour)), colour),
  )

/** The goods on the box that they are sent in. */
export const onBox = (goods: Drawing): Drawing =>
  together(
    floorShadow(110, 1100, 1400, 50),
    deeper(
      together(
        piece({ outline: 'M150 1150H1050V1396H150Z', fill: '#d2b48c', thick: 8 }),
        piece({ outline: 'M130 1090H1070V1196H130Z', fill: '#dcc29d', thick: 9 }),
        piece({ outline: 'M130 1090L210 1020H990L1070 1090Z', fill: '#e8d3b3', thick: 6 }),
      ),
    ),
    moved('translate(0 -130)', goods),
  )
