/*
 * Draws three knitted garments on a hanger from one set of sleeves, one body shape and one ribbed
 * hem. The garments differ in the neckline handed to the body and in what is laid over it. Parts
 * are joined from back to front: the sleeves lie under the body, the hem covers the body's lower
 * edge, and collars, bands, pockets and hoods follow. Parts that do not depend on the recipe are
 * built once, when the module loads.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, buttons, hanger, neck, roundNeck } from './garment'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'
import { longSleeve } from './sleeves'

const ribs = (from: number, to: number, top: number, bottom: number) => {
  let path = ''
  for (let x = from; x <= to; x += 17) path += `M${x} ${top}V${bottom}`
  return path
}

/**
 * The ribs run from 1130 to 1280, past the hem at both ends, because the piece clips its details
 * to the outline. That way they follow the curved edges without being fitted to them.
 */
const ribbedHem = (colour: string) =>
  piece({
    outline: 'M326 1136Q600 1172 874 1136Q876 1200 858 1240Q600 1272 342 1240Q324 1200 326 1136Z',
    fill: tint(colour, -0.04),
    details: `<path d="${ribs(330, 880, 1130, 1280)}" stroke="#000" stroke-opacity=".2" stroke-width="5"/>`,
    thick: 10,
  })

const sleeves = both(together(...longSleeve('M122 1060Q200 1086 272 1070L262 1166Q200 1180 134 1160Z')))

/** Front and back from the shoulders to the hem, below a neckline from left to right. */
const body = (neckline: string) =>
  piece({
    outline: `M452 350${neckline}L862 396Q850 560 876 760Q890 960 872 1150Q600 1186 328 1150Q310 960 324 760Q350 560 338 396Z`,
    ridges:
      fold([430, 760], [380, 1160], 40) +
      fold([600, 900], [590, 1160], 30) +
      fold([790, 700], [810, 1160], 40) +
      wrinkle([340, 690], [620, 660], 34, -24),
    creases:
      fold([510, 820], [490, 1160], 32) + fold([700, 860], [710, 1160], 34) + wrinkle([860, 620], [620, 760], 32, 18),
    thick: 16,
  })

/**
 * The same neckline goes to the body and to the upper edge of the collar, so the two meet without
 * a gap. The collar's outline then returns along a lower curve, which reaches down to 520 in front
 * but only to 432 at the back.
 */
const knit = (recipe: Recipe) =>
  together(
    hanger,
    sleeves,
    neck('M462 350Q600 320 738 350Q740 500 600 500Q460 500 462 350Z', recipe),
    body(roundNeck(recipe)),
    ribbedHem(recipe.colour),
    piece({
      outline: `M452 350${roundNeck(recipe)}L784 364${recipe.view === 'back' ? 'Q700 432 600 432Q500 432 416 364Z' : 'Q724 520 600 520Q476 520 416 364Z'}`,
      fill: tint(recipe.colour, -0.04),
      thick: 10,
    }),
  )

const patchPocket = piece({ outline: 'M396 900H530V1060Q464 1076 396 1060Z', seams: 'M396 928H530', thick: 9 })

const cardigan = (recipe: Recipe) => {
  const { colour, view } = recipe
  // The opening, bands and pockets belong to the front, so the back is that of the plain knit,
  // which picks its own back neckline from the same recipe.
  if (view === 'back') return knit(recipe)
  // This band lies on top where the two cross: it spans 574 to 628 at the lower end and covers the
  // other, which spans 590 to 626. It therefore comes after the other band in the list, and the
  // buttons at x 600 come after both.
  const band = piece({
    outline: 'M452 350L420 362Q470 560 574 690V1262H628V676Q520 540 484 344Z',
    fill: tint(colour, -0.05),
    seams: 'M440 366Q492 560 590 684V1262',
    thick: 9,
  })
  return together(
    hanger,
    sleeves,
    neck('M462 350Q600 316 738 350L620 700H580Z', recipe),
    body('L600 690L748 350'),
    ribbedHem(colour),
    both(patchPocket),
    piece({
      outline: 'M748 350L780 362Q730 560 626 690V1262H590V676Q680 540 716 344Z',
      fill: tint(colour, -0.05),
      thick: 9,
    }),
    band,
    buttons(600, [730, 850, 970, 1090, 1206], '#8a6546', 17),
  )
}

/**
 * Painted things have no shade layer, so the cord brings its own shadow: the same path in wide,
 * faint black, 6 to the right and 8 down, drawn first.
 */
const cords = (colour: string) => {
  const path = 'M536 482Q520 600 530 730M664 482Q684 600 670 700'
  return painted(
    `<path d="${path}" stroke="#000" stroke-opacity=".25" stroke-width="10" fill="none" transform="translate(6 8)"/><path d="${path}" stroke="${tint(colour, 0.7)}" stroke-width="9" fill="none" stroke-linecap="round"/>`,
  )
}

const hoodie = (recipe: Recipe) => {
  const { colour, view } = recipe
  // What lies over the body in this view, from back to front; in front this includes the pocket.
  // The dark opening must follow the hood it sits in, and the cords must follow the opening, whose
  // lower edge they cross.
  const hood =
    view === 'back'
      ? [
          piece({
            outline: 'M430 360Q600 300 770 360Q800 560 700 650Q600 700 500 650Q400 560 430 360Z',
            ridges: wrinkle([450, 500], [750, 500], 30, 60),
            seams: 'M600 330V676',
            thick: 20,
          }),
        ]
      : [
          piece({
            outline: 'M414 392Q420 268 600 256Q780 268 786 392Q740 520 600 548Q460 520 414 392Z',
            creases: wrinkle([430, 420], [560, 530], 16, 10) + wrinkle([770, 420], [640, 530], 16, -10),
            thick: 18,
          }),
          piece({
            outline: 'M484 366Q510 304 600 300Q690 304 716 366Q690 470 600 498Q510 470 484 366Z',
            fill: tint(colour, -0.4),
            thick: 10,
          }),
          painted('<rect x="574" y="330" width="52" height="30" rx="3" fill="#f4efe6"/>'),
          cords(colour),
          piece({
            outline: 'M440 880Q600 900 760 880L820 1060V1120Q600 1150 380 1120V1060Z',
            seams: 'M452 894L396 1056M748 894L804 1056',
            creases: wrinkle([520, 920], [560, 1110], 16),
            thick: 10,
          }),
        ]
  return together(hanger, sleeves, body('Q600 420 748 350'), ribbedHem(colour), ...hood)
}

export const knitwear = { knit, cardigan, hoodie }
