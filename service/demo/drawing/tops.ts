/*
 * Draws the tshirt, shirt and blouse, each from front or back depending on the recipe's view. They
 * share one build-up: hanger, sleeves and the inside of the neck first, then the body over them,
 * and last the ribbing, collar or buttons. Sleeves are outlined for one side and doubled by a
 * helper. The parts meet at coordinates repeated in several paths, so a changed neckline or
 * shoulder must be followed through all of them.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { backCollar, both, buttons, hanger, neck, roundNeck } from './garment'
import { piece, together } from './piece'
import type { Recipe } from './recipe'
import { longSleeve, puffSleeve } from './sleeves'

/**
 * The sleeves reach x 376 while the body begins near 344, so the body, coming later, hides their
 * inner edge. Body and ribbing both start at 452 350 and continue with the same roundNeck path,
 * which keeps their upper edges together. The ribbing's lower edge has its control point at 416
 * for the back and 508 for the front, making the front neckline deeper.
 */
const tshirt = (recipe: Recipe) =>
  together(
    hanger,
    neck('M462 352Q600 322 738 352Q740 500 600 500Q460 500 462 352Z', recipe),
    both(
      piece({
        outline: 'M350 392C262 428 204 526 152 662Q226 714 306 728Q344 690 376 600Z',
        ridges: wrinkle([352, 440], [250, 700], 26, -20),
        creases: wrinkle([372, 560], [214, 610], 20, 14) + wrinkle([360, 640], [270, 690], 14),
        seams: 'M166 628Q240 680 322 696',
        fill: 'url(#sleeve)',
        thick: 8,
      }),
    ),
    piece({
      outline: `M452 350${roundNeck(recipe)}L856 390Q836 500 856 640Q848 800 860 960Q862 1100 876 1234Q760 1262 660 1250Q560 1242 470 1256Q400 1260 328 1236Q344 1080 340 940Q352 800 344 640Q364 500 344 390Z`,
      ridges:
        fold([430, 740], [390, 1250], 30) +
        fold([560, 920], [566, 1250], 26) +
        fold([780, 640], [790, 1250], 34, -10) +
        wrinkle([350, 650], [640, 640], 26, -24),
      creases:
        fold([490, 820], [474, 1250], 26) +
        fold([690, 760], [706, 1250], 28) +
        wrinkle([852, 590], [600, 730], 26, 16) +
        wrinkle([850, 700], [700, 800], 18, 10),
      seams: 'M330 1198Q600 1232 874 1196',
      thick: 8,
    }),
    piece({
      outline: `M452 350${roundNeck(recipe)}L774 360${recipe.view === 'back' ? 'Q690 416 600 416Q510 416 426 360Z' : 'Q724 508 600 508Q476 508 426 360Z'}`,
      thick: 5,
    }),
  )

const shirt = (recipe: Recipe) => {
  const isBack = recipe.view === 'back'
  // The left half of the collar; it is used only in the front view, where it goes on after the
  // buttons.
  const collar = piece({
    outline: 'M480 336Q530 420 598 478L524 566Q440 480 428 376Z',
    seams: 'M488 354Q536 430 584 478L522 546Q452 470 442 388',
    thick: 7,
  })
  // The inserted neck text relies on the pair 730 350 after it. From the back that pair ends a
  // shallow curve; from the front it ends the line rising from the V at 600 484. The front buttons
  // at x 600 sit midway between the placket seams at 572 and 628.
  return together(
    hanger,
    both(together(...longSleeve())),
    neck('M470 346Q600 300 730 346Q700 450 600 484Q500 450 470 346Z', recipe),
    piece({
      outline: `M470 350${isBack ? 'Q600 370' : 'L600 484L'} 730 350L856 392Q840 520 858 700Q846 900 870 1150Q880 1230 800 1262Q690 1296 600 1276Q510 1296 400 1262Q320 1230 330 1150Q354 900 342 700Q360 520 344 392Z`,
      ridges:
        fold([420, 760], [392, 1270], 30) +
        fold([510, 620], [520, 1280], 22, 8) +
        fold([770, 780], [790, 1270], 32) +
        wrinkle([350, 700], [560, 660], 22, -16),
      creases:
        fold([466, 820], [456, 1270], 24) + fold([700, 820], [706, 1280], 26) + wrinkle([850, 640], [640, 760], 22, 14),
      seams: `M344 1190Q380 1240 600 1252Q820 1240 858 1190${isBack ? 'M350 520Q600 548 850 520M580 536V900M620 536V900' : 'M572 480V1290M628 480V1290'}`,
      thick: 8,
    }),
    ...(isBack
      ? [backCollar]
      : [
          piece({ outline: 'M672 640H800V768L736 800L672 768Z', seams: 'M678 664H794', thick: 5 }),
          buttons(600, [570, 690, 810, 930, 1050, 1170], tint(recipe.colour, 0.75)),
          both(collar),
        ]),
  )
}

const blouse = (recipe: Recipe) => {
  const isBack = recipe.view === 'back'
  // Where the pleats start at y 790. Towards the hem their distance from the middle grows by 1.36,
  // so the one at 380 ends at 600 - 220 * 1.36 = 300.8 and the folds fan out with the skirt of the
  // blouse.
  const pleats = [380, 452, 524, 672, 744, 816]
  // The front V ends at 590 in the neck piece, the body outline and the centre seam, and the first
  // front button follows at 630. Moving the V means moving all four.
  return together(
    hanger,
    both(together(...puffSleeve)),
    neck('M468 350Q600 316 732 350L600 590Z', recipe),
    piece({
      outline: `M468 350${isBack ? 'Q600 420' : 'L600 590L'} 732 350L850 396Q824 560 818 770Q856 960 902 1140Q850 1186 790 1160Q740 1204 680 1172Q600 1214 520 1172Q460 1204 410 1160Q350 1186 298 1140Q344 960 382 770Q376 560 350 396Z`,
      ridges:
        pleats.map((x) => fold([x, 790], [600 + (x - 600) * 1.36, 1200], 22)).join('') +
        fold([450, 760], [440, 540], 14),
      creases:
        pleats.map((x) => fold([x + 34, 790], [600 + (x + 36 - 600) * 1.36, 1200], 18)).join('') +
        fold([760, 760], [770, 540], 16),
      seams: `M384 768Q600 800 816 768M600 ${isBack ? 400 : 590}V780`,
      thick: 8,
    }),
    buttons(600, isBack ? [420, 500, 580, 660, 740] : [630, 690, 750], tint(recipe.colour, 0.75), 9),
  )
}

export const tops = { tshirt, shirt, blouse }
