/*
 * Gathers the drawings that show a setting or a stock of goods instead of a single garment, keyed
 * by name. Two are built here, a stack of cardboard boxes and a pile of folded cloth, both varied
 * by the recipe's seed, so the same seed gives the same picture. The others are imported and
 * merged into the same table.
 */
import { tint } from './fabrics'
import { wrinkle } from './folds'
import { inCloth } from './inCloth'
import { interiors } from './interior'
import { floorShadow, painted, piece, together } from './piece'
import { rail } from './rail'
import type { Recipe } from './recipe'
import { shopfront } from './shopfront'
import { workshop } from './workshop'

const CARDBOARD = '#cda473'

/**
 * The point x, y is the top left corner of the front face; the top and side faces recede 50 right
 * and 46 up from it.
 */
const box = (x: number, y: number, width: number, height: number) =>
  together(
    piece({
      outline: `M${x} ${y}L${x + 50} ${y - 46}H${x + width + 50}L${x + width} ${y}Z`,
      fill: tint(CARDBOARD, 0.2),
      thick: 5,
    }),
    piece({
      outline: `M${x + width} ${y}L${x + width + 50} ${y - 46}V${y + height - 50}L${x + width} ${y + height}Z`,
      fill: tint(CARDBOARD, -0.3),
      thick: 5,
    }),
    piece({
      outline: `M${x} ${y}H${x + width}V${y + height}H${x}Z`,
      fill: CARDBOARD,
      ridges: wrinkle([x, y + height * 0.7], [x + width, y + height * 0.6], 20),
      thick: 6,
    }),
    painted(
      `<path d="M${x + width / 2 - 26} ${y}h52v${height * 0.34}l-6 5-7-5-7 5-6-5-7 5-6-5-7 5-6-5zM${x + width / 2 - 26} ${y}l50-46h52l-50 46z" fill="#efe2c4" opacity=".72"/>
       <path d="M${x + width - 140} ${y + height - 116}h112v84h-112z" fill="#fbfaf6"/><path d="M${x + width - 126} ${y + height - 102}v36m8 -36v36m11 -36v36m7 -36v36m13 -36v36m6 -36v36m11 -36v36m9 -36v36m12 -36v36" stroke="#222" stroke-width="4.5"/>
       <path d="M${x + width - 128} ${y + height - 56}h76m-76 12h52" stroke="#9a958a" stroke-width="4"/>`,
    ),
  )

const parcels = ({ seed }: Recipe) => {
  // Between 0 and 72, pushing the middle boxes towards each other. The top box spans 300 to 550
  // and stays supported even at 72, where the box below it spans 292 to 662.
  const shift = (seed % 4) * 24
  // Boxes go from the floor up, because each front must cover the top face beneath it. Heights
  // have to add up: 740 + 270 = 1010, the top of the box below.
  return together(
    floorShadow(150, 1060, 1392, 56),
    box(170, 1010, 470, 380),
    box(680, 1110, 330, 280),
    box(220 + shift, 740, 370, 270),
    box(710 - shift, 890, 270, 220),
    box(300, 530, 250, 210),
  )
}

const heap = ({ seed }: Recipe) =>
  together(
    floorShadow(190, 1010, 1400, 50),
    ...Array.from({ length: 8 }, (_, index) => {
      // Each cloth is two layers 52 apart and 56 high, 108 in all, so a step of 104 makes
      // neighbours overlap by 4.
      const y = 1290 - index * 104
      const [left, right] = [210 + ((index * 7 + seed) % 5) * 9, 990 - ((index * 3 + seed) % 5) * 10]
      const layer = (top: number) =>
        piece({
          outline: `M${left + 30} ${top}H${right - 10}Q${right + 6} ${top + 28} ${right - 12} ${top + 56}H${left + 30}Q${left - 8} ${top + 28} ${left + 30} ${top}Z`,
          creases: wrinkle([left + 60, top + 30], [right - 40, top + 24], 7, 5),
          thick: 22,
        })
      return inCloth(seed, index, together(layer(y + 52), layer(y)))
    }),
  )

export const scenes = { rail, parcels, fabrics: heap, shopfront, ...interiors, ...workshop }
