/*
 * Draws three outer garments on a hanger, each as a list of pieces from back to front in which the
 * view decides the neckline and the parts laid on top. Linings come before the bodies that partly
 * cover them; collars and fastenings come after. The padded garment gets its body and sleeves from
 * one helper that stacks overlapping rows, while the stitched one adds its coloured thread as flat
 * paint over finished pieces.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { backCollar, both, button, buttons, GOLD, hanger, neck } from './garment'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'
import { longSleeve } from './sleeves'

/**
 * The lining and its label are drawn in both views, but the body covers the label at the back: its
 * neckline there dips only to about 354 in the middle, and the label starts at 364. In front the
 * neckline drops to 706 and leaves both in sight. The lapels follow the body because they are
 * folded over its edge.
 */
const coat = ({ colour, view }: Recipe) => {
  const isBack = view === 'back'
  const flap = piece({ outline: 'M352 972L500 954L506 1010L356 1030Z', seams: 'M362 1018L498 1000', thick: 9 })
  const lapel = piece({
    outline: 'M470 344Q540 520 598 706Q500 690 420 600L466 556L396 520Q404 430 424 364Z',
    seams: 'M482 372Q546 530 584 686Q500 666 440 602L484 556L412 512',
    creases: 'M396 520L470 548L466 560L392 530Z',
    thick: 11,
  })
  return together(
    hanger,
    both(together(...longSleeve('M128 1066Q200 1094 268 1078L270 1108Q200 1122 126 1096Z'))),
    piece({ outline: 'M462 340Q600 300 738 340L640 740H560Z', fill: tint(colour, -0.45), thick: 6 }),
    painted(
      '<rect x="566" y="364" width="68" height="34" rx="3" fill="#f4efe6"/><path d="M582 381H618" stroke="#8d867a" stroke-width="4"/>',
    ),
    piece({
      outline: `M462 344${isBack ? 'Q600 364' : 'Q530 540 598 706Q670 540'} 738 344L858 394Q846 560 852 760Q866 1100 904 1420Q760 1462 640 1448Q480 1456 296 1420Q334 1100 348 760Q354 560 342 394Z`,
      ridges:
        fold([410, 1040], [370, 1450], 34) +
        fold([520, 900], [500, 1450], 26) +
        fold([790, 1040], [820, 1450], 36) +
        wrinkle([350, 740], [560, 740], 20, -20),
      creases:
        fold([460, 1060], [436, 1450], 28) +
        fold([720, 1060], [736, 1450], 28) +
        wrinkle([850, 700], [660, 790], 20, 14),
      seams: `M${isBack ? '600 390V1460' : '668 720V1450'}M304 1390Q600 1440 896 1390`,
      thick: 12,
    }),
    ...(isBack
      ? [
          backCollar,
          piece({
            outline: 'M430 780Q600 796 770 780V836Q600 852 430 836Z',
            seams: 'M440 790Q600 806 760 790',
            thick: 9,
          }),
          buttons(470, [812], tint(colour, -0.5), 16),
          buttons(730, [812], tint(colour, -0.5), 16),
        ]
      : [
          both(flap),
          buttons(548, [800, 930, 1070], tint(colour, -0.5), 20),
          buttons(644, [800, 930, 1070], tint(colour, -0.5), 20),
          both(lapel),
        ]),
  )
}

/** Down in stitched rows, one below the other, each as wide as the outline there. */
const quilted = (
  rows: number,
  top: number,
  height: number,
  edge: (y: number) => [left: number, right: number],
  fill?: string,
) =>
  Array.from({ length: rows }, (_, row) => {
    // Each row reaches 8 below the start of the next, which is drawn over it, so no gap opens at
    // the seam. With top 504 and height 112, the first row spans 504 to 624 and the second starts
    // at 616.
    const [from, to] = [top + row * height, top + (row + 1) * height + 8]
    const [[left, right], [lowerLeft, lowerRight]] = [edge(from), edge(to)]
    const middle = (left + right) / 2
    // The sides bulge past the wider of the two ends, so a row looks filled whether the outline
    // widens or narrows. An undefined fill makes the piece fall back to the recipe's cloth.
    return piece({
      outline: `M${left} ${from}Q${middle} ${from + 18} ${right} ${from}Q${Math.max(right, lowerRight) + 16} ${(from + to) / 2} ${lowerRight} ${to}Q${middle} ${to + 18} ${lowerLeft} ${to}Q${Math.min(left, lowerLeft) - 16} ${(from + to) / 2} ${left} ${from}Z`,
      creases: Array.from({ length: Math.round((right - left) / 80) }, (_, place) => {
        // Spreads the creases about 80 apart with a fixed shift of 0 to 29, so that they do not
        // line up from row to row: row 1, place 2 gets 83 % 30 = 23. The last ones may pass the
        // right edge, where the piece clips them.
        const x = left + 40 + place * 80 + ((row * 37 + place * 23) % 30)
        return wrinkle([x, from + 4], [x + 12, from + 50], 7) + wrinkle([x + 36, to], [x + 30, to - 44], 7)
      }).join(''),
      fill,
      thick: 24,
    })
  })

const puffer = (recipe: Recipe) => {
  const { colour, view } = recipe
  // Both edges run to the left as y grows, so the sleeve slants outwards and widens. Only the top
  // of the first row lies above 430 and takes the fixed 306. The last row ends at 1086 between
  // about 111 and 260, which meets the cuff. The fill refers to a paint that the finished SVG must
  // define under that id.
  const sleeve = quilted(
    6,
    424,
    109,
    (y) => [y < 430 ? 306 : 296 - (y - 400) * 0.27, 404 - (y - 400) * 0.21],
    'url(#sleeve)',
  )
  const shoulders = piece({
    outline: 'M452 352Q600 420 748 352L862 394Q880 440 872 520Q600 544 328 520Q320 440 338 394Z',
    creases:
      wrinkle([400, 420], [470, 510], 10) + wrinkle([800, 420], [730, 510], 10) + wrinkle([560, 520], [570, 470], 8),
    thick: 24,
  })
  const collar = piece({
    outline: 'M446 400Q430 320 470 286Q600 250 730 286Q770 320 754 400Q600 440 446 400Z',
    creases: wrinkle([470, 340], [730, 340], 12, 26),
    thick: 22,
  })
  // The shoulders cover the upper edge of the first body row, and the collar covers the neckline
  // of the shoulders, so these three must keep their order. The front strip ends at 1186, just
  // past the last row's 1184.
  return together(
    hanger,
    both(
      together(
        ...sleeve,
        piece({
          outline: 'M112 1078Q180 1096 250 1080L246 1118Q180 1132 116 1114Z',
          fill: tint(colour, -0.25),
          thick: 8,
        }),
      ),
    ),
    ...quilted(6, 504, 112, (y) => [334 - (y - 500) * 0.03, 866 + (y - 500) * 0.03]),
    shoulders,
    collar,
    ...(view === 'back'
      ? []
      : [
          piece({
            outline: 'M494 300Q600 276 706 300Q690 366 600 380Q510 366 494 300Z',
            fill: tint(colour, -0.45),
            thick: 8,
          }),
          piece({ outline: 'M588 372H612V1186H588Z', fill: tint(colour, -0.4), seams: 'M600 376V1186', thick: 5 }),
          piece({ outline: 'M592 420H608L612 478H588Z', fill: GOLD, thick: 5 }),
        ]),
  )
}

const THREAD = '#d9a05a'
/**
 * Adds colour but no relief, unlike a piece's own seams, and is not clipped. It must therefore
 * follow the piece it lies on, with a path that stays within that piece.
 */
const stitched = (path: string) =>
  painted(`<path d="${path}" fill="none" stroke="${THREAD}" stroke-width="3.6" stroke-dasharray="10 5"/>`)

const jacket = (recipe: Recipe) => {
  const isBack = recipe.view === 'back'
  const pocket = together(
    piece({ outline: 'M404 620H536V650L470 690L404 650Z', thick: 8 }),
    stitched('M412 628H528V646L470 680L412 646Z'),
    button(470, 660, '#c98f4c', 11),
  )
  // The neckline text supplies only the command before the shared end point 730 350: a curve at
  // the back, two straight lines to a point at 600 470 in front. The view is asked twice because
  // the waistband lies between the two groups: it covers the lower end of the front strip, while
  // the lowest button, at 1050, sits on the band and must come after it.
  return together(
    hanger,
    both(together(...longSleeve())),
    neck('M470 346Q600 300 730 346Q700 440 600 470Q500 440 470 346Z', recipe),
    piece({
      outline: `M470 350${isBack ? 'Q600 370' : 'L600 470L'} 730 350L858 392Q842 560 856 760Q858 900 850 1010Q600 1040 350 1010Q342 900 344 760Q358 560 342 392Z`,
      ridges: wrinkle([356, 780], [560, 740], 26, -18) + fold([430, 800], [410, 1020], 24),
      creases: wrinkle([850, 760], [660, 830], 24, 14) + fold([730, 820], [750, 1020], 22),
      thick: 10,
    }),
    stitched(
      'M352 560Q600 590 848 560M352 572Q600 602 848 572M470 690L440 1010M482 690L452 1010M730 690L760 1010M718 690L748 1010',
    ),
    ...(isBack
      ? []
      : [
          both(pocket),
          piece({ outline: 'M566 452L634 470V1020H566Z', thick: 7 }),
          stitched('M576 480V1016M624 480V1016'),
        ]),
    piece({ outline: 'M346 996Q600 1030 854 996L850 1074Q600 1106 350 1074Z', thick: 9 }),
    stitched('M352 1010Q600 1044 848 1010M354 1062Q600 1092 846 1062'),
    ...(isBack
      ? [backCollar]
      : [
          buttons(600, [530, 650, 770, 890, 1050], '#c98f4c', 14),
          both(
            together(
              piece({ outline: 'M480 334Q530 410 600 470L520 560Q434 474 422 374Z', thick: 9 }),
              stitched('M486 352Q532 418 586 470L518 542Q448 470 436 384'),
            ),
          ),
        ]),
  )
}

export const outerwear = { coat, puffer, jacket }
