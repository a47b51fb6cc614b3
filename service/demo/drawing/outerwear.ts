import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { backCollar, both, buttons, hanger } from './garment'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'
import { longSleeve } from './sleeves'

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
    painted('<rect x="566" y="364" width="68" height="34" rx="3" fill="#f4efe6"/><path d="M582 381H618" stroke="#8d867a" stroke-width="4"/>'),
    piece({
      outline: `M462 344${isBack ? 'Q600 364' : 'Q530 540 598 706Q670 540'} 738 344L858 394Q846 560 852 760Q866 1100 904 1420Q760 1462 640 1448Q480 1456 296 1420Q334 1100 348 760Q354 560 342 394Z`,
      ridges: fold([410, 1040], [370, 1450], 34) + fold([520, 900], [500, 1450], 26) + fold([790, 1040], [820, 1450], 36) + wrinkle([350, 740], [560, 740], 20, -20),
      creases: fold([460, 1060], [436, 1450], 28) + fold([720, 1060], [736, 1450], 28) + wrinkle([850, 700], [660, 790], 20, 14),
      seams: `M${isBack ? '600 390V1460' : '668 720V1450'}M304 1390Q600 1440 896 1390`,
      thick: 12,
    }),
    ...(isBack
      ? [
          backCollar,
          piece({ outline: 'M430 780Q600 796 770 780V836Q600 852 430 836Z', seams: 'M440 790Q600 806 760 790', thick: 9 }),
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

const fringe = (from: number, to: number, y: number, drop: number) =>
  Array.from({ length: 15 }, (_, index) => {
    const x = from + ((to - from) * index) / 14
    return `M${x} ${y + (drop * index) / 14}q${(index % 3) * 8 - 8} 46 ${(index % 2) * 10 - 5} 96`
  }).join('')

const threads = (path: string, colour: string) =>
  painted(`<path d="${path}" stroke="#000" stroke-opacity=".25" stroke-width="9" fill="none" transform="translate(7 9)"/><path d="${path}" stroke="${tint(colour, -0.06)}" stroke-width="8" fill="none" stroke-linecap="round"/>`)

const scarf = ({ colour }: Recipe) =>
  together(
    threads(fringe(668, 900, 1236, -40), colour),
    piece({
      outline: 'M560 560Q700 620 780 760Q870 980 912 1190Q790 1250 660 1238Q650 1000 560 800Z',
      ridges: fold([640, 640], [830, 1230], 30, -30) + fold([600, 700], [700, 1240], 26, -20),
      creases: fold([690, 660], [880, 1220], 22, -30) + fold([620, 660], [764, 1240], 24, -26),
      fill: 'url(#sleeve)',
      thick: 14,
    }),
    threads(fringe(300, 548, 1326, 24), colour),
    piece({
      outline: 'M470 590Q390 760 346 960Q310 1140 292 1322Q420 1366 556 1350Q570 1100 640 900Q690 760 700 620Z',
      ridges: fold([560, 660], [370, 1340], 34, 30) + fold([640, 680], [500, 1350], 30, 30),
      creases: fold([520, 660], [326, 1330], 22, 30) + fold([610, 680], [436, 1345], 26, 30),
      thick: 16,
    }),
    piece({
      outline: 'M342 460Q340 330 600 322Q860 330 858 460Q850 560 600 560Q350 560 342 460Z',
      details: '<rect width="1200" height="900" fill="#000" opacity=".3"/>',
      ridges: wrinkle([380, 400], [820, 400], 20, 40),
      thick: 14,
    }),
    piece({
      outline: 'M340 424Q380 470 490 488Q600 504 710 488Q820 470 860 424Q900 550 830 640Q730 734 600 732Q470 734 370 640Q300 550 340 424Z',
      ridges: wrinkle([352, 480], [850, 500], 30, 110) + wrinkle([400, 650], [820, 610], 26, 70),
      creases: wrinkle([340, 530], [866, 540], 22, 120) + wrinkle([420, 500], [800, 510], 14, 40),
      thick: 20,
    }),
  )

export const outerwear = { coat, scarf }
