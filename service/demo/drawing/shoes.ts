import { tint } from './fabrics'
import { piece } from './piece'
import type { Goods, Recipe } from './recipe'

type Draw = (recipe: Recipe) => string

/** A shoe from its side, toe to the right, on the ground at y = 1100; the other one of the pair stands behind it. */
const pair = (shoe: string) => `<g transform="translate(20 -130) scale(.92)" opacity=".97">${shoe}</g><g transform="translate(40 190)">${shoe}</g>`

const laces = (colour: string, points: [number, number][]) =>
  points
    .map(([x, y]) => `<path d="M${x} ${y}q40 -30 84 6" stroke="#0004" stroke-width="17" transform="translate(3 6)"/><path d="M${x} ${y}q40 -30 84 6" stroke="${colour}" stroke-width="14"/>`)
    .join('')

export const shoes: Partial<Record<Goods, Draw>> = {
  sneaker: ({ colour }) =>
    pair(
      piece({ outline: 'M190 930Q180 1060 230 1084Q560 1110 960 1084Q1020 1060 1000 990Q700 1000 190 930Z', fill: '#f4f2ee', seams: 'M200 1024Q600 1070 1004 1030' }) +
        piece({
          outline: 'M206 640Q300 690 410 620Q470 610 500 650Q600 780 760 826Q930 850 990 930Q1010 980 980 1000Q600 1020 196 980Q170 800 206 640Z',
          folds: 'M420 700Q380 800 400 960M760 850Q730 900 740 990',
          seams: 'M200 780Q330 800 420 980M560 760Q540 880 620 1000M820 850Q780 920 800 1000',
          details: `<path d="M240 880Q420 800 560 960L500 980Q400 860 250 940Z" fill="${tint(colour, 0.75)}"/>`,
        }) +
        `<path d="M206 640Q300 690 410 620" stroke="${tint(colour, -0.4)}" stroke-width="26" fill="none" stroke-linecap="round"/>
         <g fill="none" stroke-linecap="round">${laces('#fbfaf7', [[476, 700], [522, 744], [574, 782], [632, 812]])}</g>`,
    ),

  loafer: ({ colour }) =>
    pair(
      piece({ outline: 'M196 1000L204 1096H400L410 1050Q700 1084 1000 1064V1010Z', fill: tint(colour, -0.6) }) +
        piece({
          outline: 'M200 730Q330 800 480 770Q560 730 640 770Q760 830 900 870Q1010 910 1006 1010Q980 1040 700 1040L196 1016Q180 860 200 730Z',
          folds: 'M640 800Q600 900 640 1020M900 890Q860 960 880 1030',
          seams: 'M640 790Q760 850 900 884Q960 930 900 950Q760 930 600 880',
          details: `<path d="M500 780Q600 880 690 1000L770 990Q700 860 610 760Z" fill="${tint(colour, -0.25)}"/><rect x="612" y="860" width="70" height="24" rx="12" fill="#d6b25e" transform="rotate(50 640 870)"/>`,
        }) +
        `<path d="M200 730Q330 800 480 770" stroke="${tint(colour, -0.45)}" stroke-width="20" fill="none" stroke-linecap="round"/>`,
    ),

  heel: ({ colour }) =>
    pair(
      piece({ outline: 'M222 840L246 1100H286Q300 980 350 920Z', fill: tint(colour, -0.3) }) +
        piece({
          outline: 'M196 650Q230 700 330 760Q480 880 640 890Q800 880 960 1000Q1030 1060 1000 1092Q860 1110 700 1080Q560 1040 400 950Q300 880 220 880Q170 780 196 650Z',
          folds: 'M420 830Q400 880 430 950M820 950Q790 1010 800 1090',
          seams: 'M214 690Q330 790 470 880Q600 920 690 906',
        }) +
        `<path d="M330 764Q480 880 640 893Q720 890 780 916Q640 950 500 900Z" fill="${tint(colour, -0.55)}"/>`,
    ),

  boot: ({ colour }) =>
    pair(
      piece({ outline: 'M196 1010L200 1098H420L430 1056Q720 1084 1000 1066V1010Z', fill: '#2b2523' }) +
        piece({
          outline: 'M210 330Q360 356 520 330Q540 560 520 740Q620 830 800 860Q1000 890 1006 1016Q980 1040 700 1036L196 1020Q180 800 220 620Z',
          folds: 'M300 700C360 740 440 740 500 720M290 780C360 830 460 830 540 790M820 880Q780 950 800 1030',
          seams: 'M366 344V620M520 740Q440 900 460 1030',
          details: `<path d="M330 350L420 350L410 640L340 640Z" fill="${tint(colour, -0.5)}"/><path d="M344 350L336 640M362 350L356 640M380 350L376 640M398 350L396 640" stroke="${tint(colour, 0.1)}" stroke-width="5" opacity=".6"/>`,
        }),
    ),

  sandal: () =>
    pair(
      piece({ outline: 'M196 980Q400 940 620 1000Q840 1040 1010 1020Q1030 1060 1000 1090Q700 1110 400 1090L210 1094Z', fill: '#c79a68', seams: 'M206 1030Q500 1040 1000 1060' }) +
        piece({ outline: 'M640 1010Q700 830 850 820Q960 850 980 1026L900 1034Q880 930 820 910Q740 920 730 1020Z', folds: 'M760 860Q740 930 730 1010' }) +
        piece({ outline: 'M206 990Q180 800 210 700Q330 690 440 760Q470 800 440 830Q340 760 260 770Q250 860 270 980Z', folds: 'M240 740Q220 860 240 980' }) +
        `<circle cx="420" cy="790" r="20" fill="none" stroke="#d6b25e" stroke-width="9"/>`,
    ),
}
