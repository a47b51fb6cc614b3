import { tint } from './fabrics'
import { piece } from './piece'
import type { Goods, Recipe } from './recipe'

const GOLD = '#d2ad5c'

const handle = (path: string, colour: string, width = 34) =>
  `<g fill="none" stroke-linecap="round"><path d="${path}" stroke="${tint(colour, -0.45)}" stroke-width="${width}"/>
   <path d="${path}" stroke="${tint(colour, -0.05)}" stroke-width="${width - 10}"/><path d="${path}" stroke="#fff" stroke-opacity=".35" stroke-width="5" transform="translate(-5 -4)"/></g>`

const ring = (x: number, y: number) => `<circle cx="${x}" cy="${y}" r="21" fill="none" stroke="${GOLD}" stroke-width="10"/>`

export const bags: Partial<Record<Goods, (recipe: Recipe) => string>> = {
  handbag: ({ colour }) =>
    handle('M400 690C400 380 800 380 800 690', colour) +
    piece({ outline: 'M270 690Q600 660 930 690L980 1190Q940 1240 600 1240Q260 1240 220 1190Z', folds: 'M300 900Q290 1050 280 1190M900 900Q910 1050 920 1190', seams: 'M296 1196Q600 1220 904 1196' }) +
    piece({ outline: 'M262 690Q600 656 938 690L930 900Q900 990 600 1000Q300 990 270 900Z', folds: 'M420 760Q400 860 420 960M780 760Q800 860 780 960', seams: 'M290 900Q330 970 600 978Q870 970 910 900' }) +
    `<rect x="544" y="940" width="112" height="92" rx="14" fill="${GOLD}"/><rect x="560" y="954" width="80" height="22" rx="8" fill="#fff" opacity=".5"/><circle cx="600" cy="1000" r="10" fill="#7b5e22"/>` +
    ring(400, 692) + ring(800, 692),

  tote: ({ colour }) =>
    handle('M420 640C410 260 640 240 650 620', tint(colour, -0.2), 30) +
    piece({
      outline: 'M236 620Q600 590 964 620L910 1270Q600 1310 290 1270Z',
      folds: 'M330 760C350 940 330 1100 350 1250M860 760C840 940 870 1100 850 1250M600 960C590 1080 610 1170 600 1280',
      seams: 'M242 680Q600 650 958 680M292 1236Q600 1274 908 1236',
      details: `<rect x="520" y="800" width="160" height="76" rx="8" fill="${tint(colour, -0.35)}"/><rect x="530" y="810" width="140" height="56" rx="5" fill="none" stroke="#fff8" stroke-width="3" stroke-dasharray="9 6"/>`,
    }) +
    handle('M500 700C500 300 740 300 740 700', colour, 32),

  backpack: ({ colour }) =>
    handle('M520 360C520 250 680 250 680 360', colour, 30) +
    piece({ outline: 'M340 760Q250 780 240 900V1140Q250 1200 350 1200ZM860 760Q950 780 960 900V1140Q950 1200 850 1200Z', seams: 'M262 900V1140M938 900V1140' }) +
    piece({ outline: 'M600 330Q850 330 870 620L890 1220Q880 1300 600 1300Q320 1300 310 1220L330 620Q350 330 600 330Z', folds: 'M380 700C370 880 380 1060 370 1240M820 700C830 880 820 1060 830 1240', seams: 'M352 640Q370 360 600 360Q830 360 848 640' }) +
    piece({ outline: 'M380 860Q600 830 820 860L834 1200Q820 1250 600 1250Q380 1250 366 1200Z', folds: 'M440 940V1200M760 940V1200', seams: 'M392 920Q600 890 808 920' }) +
    `<path d="M400 700Q600 660 800 700" stroke="#2b2b2e" stroke-width="13" fill="none"/><path d="M400 700Q600 660 800 700" stroke="${GOLD}" stroke-width="4" stroke-dasharray="7 5" fill="none"/>
     <rect x="776" y="690" width="18" height="66" rx="8" fill="${GOLD}"/><rect x="566" y="1000" width="68" height="68" rx="10" fill="${tint(colour, -0.35)}"/>`,

  wallet: ({ colour }) =>
    `<g transform="rotate(-7 600 850)">` +
    piece({ outline: 'M236 600Q240 570 280 570H920Q960 570 964 600V1110Q960 1150 920 1150H280Q240 1150 236 1110Z', seams: 'M262 596H938V1124H262Z' }) +
    piece({ outline: 'M236 600Q240 570 280 570H920Q960 570 964 600V800Q900 900 600 900Q300 900 236 800Z', folds: 'M330 640Q320 760 340 840M870 640Q880 760 860 840', seams: 'M262 790Q330 870 600 874Q870 870 938 790' }) +
    `<circle cx="600" cy="842" r="30" fill="${GOLD}"/><circle cx="592" cy="834" r="11" fill="#fff" opacity=".6"/><path d="M300 1010H900M300 1050H900" stroke="${tint(colour, -0.4)}" stroke-width="6"/></g>`,
}
