/*
 * Turns a recipe into a drawing of a dress, a slip dress or a skirt, laid out around the middle
 * line x = 600. Each garment lists its parts from the back forwards, hanger first, so that later
 * parts cover the ends of earlier ones. Only the view 'back' changes the shape; other views get
 * the front. The main pieces carry no colour of their own, because the cloth is cut in afterwards,
 * while trims are tinted straight from the recipe's colour.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, clipHanger, GOLD, hanger, neck, strap } from './garment'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/** Folds that fall from a gathered waist and spread towards the hem. */
const flare = (places: number[], top: number, bottom: number, spread: number, width: number) =>
  places.map((x) => fold([x, top], [600 + (x - 600) * spread, bottom], width, (600 - x) * 0.06)).join('')

/**
 * The two tails come first, so that the loops and their knot hide where the tails begin.
 */
const bow = (colour: string) =>
  together(
    piece({ outline: 'M596 770Q560 860 520 1010L552 1016Q600 880 618 780Z', fill: colour, thick: 7 }),
    piece({ outline: 'M600 770Q640 850 650 980L682 974Q674 850 626 764Z', fill: colour, thick: 7 }),
    piece({
      outline: 'M600 776Q520 710 490 760Q500 826 600 790Q700 830 716 764Q690 706 600 776Z',
      fill: tint(colour, 0.05),
      creases: wrinkle([510, 766], [596, 782], 8) + wrinkle([700, 766], [606, 782], 8),
      thick: 8,
    }),
  )

const dress = (recipe: Recipe) => {
  // Decides the neckline, the seams and the bow. The back neckline's control point at 430 brings
  // the curve down to only 391 in the middle, whereas the front one falls to 516.
  const isBack = recipe.view === 'back'
  // Taken from the plain colour, so the belt stays unpatterned on any cloth: '#a8503f' becomes
  // '#864032'.
  const belt = tint(recipe.colour, -0.2)
  // The bodice ends at 760 and the skirt begins at 750. The belt, from about 742 to 808, covers
  // that overlap, so it has to come after both.
  return together(
    hanger,
    both(
      piece({
        outline: 'M352 392Q264 408 214 552Q256 604 350 606Q378 560 384 500Z',
        ridges: fold([336, 420], [250, 590], 22, -12),
        creases: fold([350, 440], [306, 606], 20, -8) + fold([300, 420], [226, 556], 14, -10),
        seams: 'M222 530Q264 580 350 584',
        fill: 'url(#sleeve)',
        thick: 9,
      }),
    ),
    neck('M474 352Q600 320 726 352L716 440L600 550L484 440Z', recipe),
    piece({
      outline: `M474 352${isBack ? 'Q600 430' : 'Q530 470 600 516Q670 470'} 726 352L850 394Q822 540 806 760H394Q378 540 350 394Z`,
      ridges: wrinkle([420, 600], [430, 760], 22) + fold([540, 620], [520, 770], 18) + fold([770, 600], [748, 770], 20),
      creases:
        wrinkle([380, 560], [560, 660], 16, 10) +
        wrinkle([820, 560], [640, 680], 16, -10) +
        fold([660, 640], [680, 770], 16),
      seams: `M470 770Q450 640 480 560M730 770Q750 640 720 560${isBack ? 'M600 400V770' : 'M460 360Q530 490 600 534Q670 490 740 360'}`,
      thick: 8,
    }),
    piece({
      outline:
        'M394 750H806Q880 1060 986 1390Q930 1440 850 1412Q790 1462 716 1428Q650 1472 580 1434Q510 1470 440 1426Q360 1458 300 1408Q250 1424 214 1390Q320 1060 394 750Z',
      ridges: flare([414, 486, 560, 634, 706, 778], 770, 1470, 2.05, 42),
      creases: flare([450, 524, 598, 670, 742], 770, 1470, 2.05, 34),
      seams: 'M222 1362Q600 1460 978 1362',
      thick: 9,
    }),
    piece({ outline: 'M392 742Q600 772 808 742L812 792Q600 824 388 792Z', fill: belt, thick: 8 }),
    ...(isBack ? [] : [bow(belt)]),
  )
}

const zip = (colour: string) =>
  together(
    piece({ outline: 'M592 326H608V620H592Z', fill: tint(colour, -0.5), thick: 4 }),
    strap(600, 352, 600, 404, 22, GOLD),
  )

/**
 * The body starts at 340, under the waistband that is laid over it. Its folds fan out from x =
 * 600: with a spread of 2, one that starts at 420 ends at 240, and one from 770 ends at 940. A zip
 * is added last, on top of the band, for the back only.
 */
const skirt = ({ colour, view }: Recipe) =>
  together(
    clipHanger(322),
    piece({
      outline:
        'M402 340H798Q850 700 976 1250Q920 1300 846 1276Q780 1326 706 1290Q640 1332 570 1294Q500 1330 430 1286Q360 1318 300 1272Q250 1286 224 1250Q350 700 402 340Z',
      ridges: flare([420, 490, 560, 630, 700, 770], 400, 1330, 2, 44),
      creases: flare([456, 526, 598, 668, 738], 400, 1330, 2, 36),
      seams: 'M232 1220Q600 1330 968 1220',
      thick: 9,
    }),
    piece({
      outline: 'M398 318Q600 350 802 318L808 398Q600 430 392 398Z',
      fill: tint(colour, -0.14),
      seams: 'M400 384Q600 416 800 384',
      thick: 9,
    }),
    ...(view === 'back' ? [zip(colour)] : []),
  )

const slipdress = (recipe: Recipe) => {
  const isBack = recipe.view === 'back'
  // Draws the path twice: first in faint black, moved 8 right and 10 down as a shadow, then in the
  // recipe's colour. The straps end just below the neckline, where the body drawn after them hides
  // their ends.
  const thread = (path: string) =>
    painted(
      `<path d="${path}" stroke="#000" stroke-opacity=".2" stroke-width="12" fill="none" transform="translate(8 10)"/><path d="${path}" stroke="${recipe.colour}" stroke-width="13" fill="none"/>`,
    )
  return together(
    hanger,
    piece({ outline: 'M458 544Q600 512 742 544L760 650H440Z', fill: tint(recipe.colour, -0.35), thick: 6 }),
    thread(isBack ? 'M478 356L540 600M722 356L660 600' : 'M478 356L462 540M722 356L738 540'),
    piece({
      outline: `M462 528${isBack ? 'Q600 600' : 'Q520 620 600 640Q680 620'} 738 528Q790 600 796 700Q788 800 800 900Q850 1150 880 1400Q740 1440 600 1424Q460 1440 320 1400Q350 1150 400 900Q412 800 404 700Q410 600 462 528Z`,
      ridges:
        fold([470, 760], [400, 1430], 34, 10) +
        fold([640, 860], [660, 1430], 30) +
        wrinkle([420, 900], [640, 840], 26, -20) +
        fold([520, 600], [500, 760], 16),
      creases:
        fold([550, 820], [520, 1430], 32) +
        fold([740, 800], [790, 1430], 34, -8) +
        wrinkle([790, 880], [600, 960], 26, 18) +
        fold([670, 620], [690, 780], 16),
      seams: 'M326 1376Q460 1414 600 1400Q740 1414 874 1376',
      thick: 9,
    }),
  )
}

export const dresses = { dress, slipdress, skirt }
