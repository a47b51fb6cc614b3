import { tint } from './fabrics'
import { wrinkle } from './folds'
import { GOLD, strap } from './garment'
import { floorShadow, moved, painted, piece, together, type Drawing } from './piece'
import type { Recipe } from './recipe'

/** A shoe seen from its outer side, toe to the right, sole at y = 1200; the other one stands behind it. */
const pair = (shoe: Drawing, left: number, right: number) => {
  const standing = together(floorShadow(left, right, 1196), shoe)
  return together(moved('translate(70 -130)', standing), moved('translate(-50 20)', standing))
}

const sneaker = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M404 800Q450 690 540 660Q590 660 610 720L800 930L600 990Z', fill: tint(colour, 0.4), thick: 24, creases: wrinkle([480, 720], [700, 930], 12) }),
      piece({
        outline: 'M196 770Q216 726 262 742Q320 800 400 796Q450 790 480 758L740 920Q860 966 960 990Q1040 1020 1046 1140H170Q160 1000 184 890Q196 830 196 770Z',
        creases: wrinkle([760, 940], [740, 1060], 14, 20) + wrinkle([820, 970], [800, 1060], 12, 16),
        thick: 44,
      }),
      piece({ outline: 'M878 966Q1040 1000 1048 1140H800Q800 1030 878 966Z', seams: 'M886 984Q820 1040 818 1140', fill: tint(colour, 0.3), thick: 22 }),
      piece({ outline: 'M190 880Q280 900 330 980Q360 1060 350 1140H168Q162 1000 190 880Z', seams: 'M188 898Q270 916 316 990Q344 1060 334 1140', fill: tint(colour, -0.18), thick: 16 }),
      piece({ outline: 'M470 760L500 750L756 920Q720 990 640 1010Q560 1010 520 960L430 830Q450 790 470 760Z', seams: 'M446 830L532 948Q570 994 636 994Q704 978 736 926', fill: tint(colour, -0.18), thick: 12 }),
      ...[0, 1, 2, 3, 4].map((index) => strap(520 + index * 46, 838 + index * 32, 552 + index * 50, 716 + index * 46, 24, '#faf8f3')),
      piece({ outline: 'M160 1106Q600 1130 1050 1100Q1072 1130 1064 1170Q1050 1204 960 1204H200Q150 1200 152 1150Z', fill: '#f5f2ec', seams: 'M160 1136Q600 1160 1062 1130', thick: 26 }),
      painted('<path d="M156 1180Q600 1200 1062 1176" stroke="#b9b3a8" stroke-width="7" fill="none"/>'),
    ),
    150, 1066,
  )

const sole = (outline: string, fill = '#3a2a22') => piece({ outline, fill, thick: 8 })

const loafer = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M210 900Q330 830 520 870L620 960H230Z', fill: tint(colour, -0.55), thick: 8 }),
      sole('M176 1130H1030Q1060 1150 1040 1172Q760 1184 470 1172L452 1204H184Q172 1170 176 1130Z'),
      piece({
        outline: 'M200 880Q216 862 240 874Q330 960 500 930Q560 880 620 862Q680 860 760 920Q900 970 980 1010Q1066 1050 1056 1104Q1046 1144 1000 1146Q600 1164 172 1144Q166 1000 200 880Z',
        creases: wrinkle([740, 1000], [700, 1120], 12, 20),
        seams: 'M206 900Q330 984 506 950M240 1140Q260 1040 214 960',
        thick: 46,
      }),
      piece({ outline: 'M610 872Q680 860 750 912Q880 960 946 1006Q940 1046 860 1040Q720 1020 620 950Z', seams: 'M622 892Q690 884 744 930Q860 974 920 1012', thick: 18 }),
      piece({ outline: 'M500 926Q560 870 622 858Q680 900 716 1000Q740 1080 730 1144H620Q610 1020 500 926Z', fill: tint(colour, -0.14), seams: 'M520 926Q626 1010 636 1144M628 876Q690 950 714 1140', thick: 14 }),
      strap(590, 930, 676, 890, 30, GOLD),
    ),
    170, 1050,
  )

const heel = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M196 900Q260 960 330 1000Q290 1080 262 1204H226Q222 1040 190 960Z', thick: 16 }),
      piece({ outline: 'M196 816Q260 800 330 880Q470 1020 640 1040L700 1100H560Q380 1080 230 930Z', fill: tint(colour, -0.5), thick: 8 }),
      piece({ outline: 'M560 1130Q760 1190 1040 1172Q1064 1190 1040 1204H720Q620 1196 520 1140Z', fill: '#3a2a22', thick: 6 }),
      piece({
        outline: 'M186 800Q230 860 320 960Q470 1066 640 1062Q740 1040 800 1036Q900 1060 1000 1110Q1070 1150 1056 1180Q1020 1196 760 1190Q600 1180 470 1096Q340 1010 250 986Q170 960 176 860Z',
        seams: 'M190 826Q230 880 318 978Q470 1082 644 1078Q740 1056 800 1052M330 970Q300 1000 290 1010',
        thick: 40,
      }),
      strap(716, 1046, 800, 1040, 22, GOLD),
    ),
    200, 1050,
  )

const boot = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M214 480Q370 440 530 480Q520 520 370 520Q220 520 214 480Z', fill: tint(colour, -0.55), thick: 8 }),
      sole('M180 1126H1036Q1066 1150 1046 1174Q760 1186 470 1174L452 1204H188Q176 1170 180 1126Z'),
      piece({
        outline: 'M212 478Q370 520 532 478Q528 640 540 760Q570 840 680 884Q820 930 960 990Q1064 1040 1060 1104Q1050 1146 1000 1146Q600 1164 178 1146Q166 1000 202 880Q226 740 212 478Z',
        ridges: wrinkle([230, 860], [540, 800], 20, -20) + wrinkle([240, 760], [520, 720], 16, -14),
        creases: wrinkle([210, 900], [560, 850], 18, -20) + wrinkle([760, 930], [700, 1080], 14, 24) + wrinkle([820, 960], [790, 1080], 12, 18),
        seams: 'M216 506Q370 546 530 506M560 850Q500 960 520 1150M200 960Q300 980 340 1146',
        thick: 48,
      }),
      piece({
        outline: 'M322 520H440L420 800Q380 830 346 800Z',
        fill: tint(colour, -0.45),
        details: `<path d="M342 520L360 810M362 520L372 820M382 520L384 820M402 520L396 820M422 520L408 810" stroke="${tint(colour, -0.1)}" stroke-width="7"/>`,
        thick: 7,
      }),
      piece({ outline: 'M216 420H244V520H216Z', thick: 6 }),
    ),
    180, 1050,
  )

const sandal = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M214 814Q340 740 500 806L496 838Q340 780 220 846Z', fill: tint(colour, -0.4), thick: 8 }),
      piece({ outline: 'M200 1060H356Q350 1140 340 1204H218Q204 1140 200 1060Z', fill: '#8a6040', thick: 20 }),
      piece({ outline: 'M190 1020Q400 1010 560 1090Q760 1160 1052 1150Q1066 1180 1040 1200H700Q520 1170 400 1110Q300 1080 196 1076Z', fill: '#d9b48a', seams: 'M196 1056Q400 1050 560 1124Q760 1186 1040 1180', thick: 14 }),
      piece({ outline: 'M690 1140Q700 980 800 930Q850 930 860 990Q780 1040 770 1150Z', fill: tint(colour, -0.45), thick: 8 }),
      piece({ outline: 'M720 1146Q740 980 816 928Q900 950 950 1040Q990 1100 1000 1152Q900 1166 720 1146Z', seams: 'M742 1146Q764 1000 824 948M980 1150Q940 1020 850 952', thick: 34 }),
      piece({ outline: 'M188 1060Q176 900 206 800Q226 790 250 800Q236 920 330 1072Q250 1080 188 1060Z', seams: 'M236 816Q224 930 306 1064', thick: 20 }),
      piece({ outline: 'M204 800Q350 890 504 800L510 836Q350 930 200 842Z', seams: 'M214 818Q350 900 500 816', thick: 12 }),
      strap(440, 858, 476, 844, 40, GOLD),
    ),
    200, 1050,
  )

export const shoes = { sneaker, loafer, heel, boot, sandal }
