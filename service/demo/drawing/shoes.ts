/*
 * Draws six kinds of shoe, each as a stack of SVG pieces for a single shoe that is then shown
 * twice to make a pair. Within a shoe the order of pieces is the order of depth: the lining or far
 * parts come first, then the upper, then trims and usually the sole. The recipe's colour is used
 * for tints, while soles, laces and metal keep fixed colours. All shoes share one coordinate
 * frame, which lets several of them use the same sole.
 */
import { tint } from './fabrics'
import { wrinkle } from './folds'
import { GOLD, strap } from './garment'
import { type Drawing, floorShadow, moved, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/** A shoe seen from its outer side, toe to the right, sole at y = 1200; the other one stands behind it. */
const pair = (shoe: Drawing, left: number, right: number) => {
  // The shadow is joined to the shoe before the copies are made, so each copy brings its own and
  // stays grounded wherever it is moved.
  const standing = together(floorShadow(left, right, 1196), shoe)
  // The copy moved up and right comes first and is partly covered by the nearer one. A sole at
  // 1200 ends up at 1070 for the far shoe and 1220 for the near one, which gives the impression of
  // depth.
  return together(moved('translate(70 -130)', standing), moved('translate(-50 20)', standing))
}

/**
 * The tongue comes first so that the upper hides its lower part, and the toe, heel and lace panels
 * lie on top of the upper. The five laces follow the lace panel down to the toe and get shorter on
 * the way: the first runs from 838 up to 716, a height of 122, the last from 966 up to 900, only
 * 66. The light sole comes after them all and covers the lower edge of the upper, which reaches
 * 1140 while the sole begins near 1106. The line painted last has to stay on top of that sole.
 */
const sneaker = ({ colour }: Recipe) =>
  pair(
    together(
      piece({
        outline: 'M404 800Q450 690 540 660Q590 660 610 720L800 930L600 990Z',
        fill: tint(colour, 0.4),
        thick: 24,
        creases: wrinkle([480, 720], [700, 930], 12),
      }),
      piece({
        outline:
          'M196 770Q216 726 262 742Q320 800 400 796Q450 790 480 758L740 920Q860 966 960 990Q1040 1020 1046 1140H170Q160 1000 184 890Q196 830 196 770Z',
        creases: wrinkle([760, 940], [740, 1060], 14, 20) + wrinkle([820, 970], [800, 1060], 12, 16),
        thick: 44,
      }),
      piece({
        outline: 'M878 966Q1040 1000 1048 1140H800Q800 1030 878 966Z',
        seams: 'M886 984Q820 1040 818 1140',
        fill: tint(colour, 0.3),
        thick: 22,
      }),
      piece({
        outline: 'M190 880Q280 900 330 980Q360 1060 350 1140H168Q162 1000 190 880Z',
        seams: 'M188 898Q270 916 316 990Q344 1060 334 1140',
        fill: tint(colour, -0.18),
        thick: 16,
      }),
      piece({
        outline: 'M470 760L500 750L756 920Q720 990 640 1010Q560 1010 520 960L430 830Q450 790 470 760Z',
        seams: 'M446 830L532 948Q570 994 636 994Q704 978 736 926',
        fill: tint(colour, -0.18),
        thick: 12,
      }),
      ...[0, 1, 2, 3, 4].map((index) =>
        strap(520 + index * 46, 838 + index * 32, 552 + index * 50, 716 + index * 46, 24, '#faf8f3'),
      ),
      piece({
        outline: 'M160 1106Q600 1130 1050 1100Q1072 1130 1064 1170Q1050 1204 960 1204H200Q150 1200 152 1150Z',
        fill: '#f5f2ec',
        seams: 'M160 1136Q600 1160 1062 1130',
        thick: 26,
      }),
      painted('<path d="M156 1180Q600 1200 1062 1176" stroke="#b9b3a8" stroke-width="7" fill="none"/>'),
    ),
    150,
    1066,
  )

/**
 * Shared by the loafer, the boot and the maryjane, and built once because it takes nothing from
 * the recipe. Its top edge starts at about 1136, so an upper meant to sit on it must reach lower
 * than that, as these do with about 1150. Left of x 424 it goes down to 1208 and forms the heel
 * block; the rest stays higher.
 */
const sole = piece({
  outline: 'M176 1136Q600 1156 1056 1126Q1074 1150 1054 1172Q820 1192 470 1178L424 1180V1208H184Q172 1170 176 1136Z',
  fill: '#4a352a',
  seams: 'M182 1152Q600 1172 1056 1144',
  thick: 10,
})

/**
 * The first piece is the inside of the shoe. It shows only because the upper's edge dips to about
 * 1004 between x 222 and 560, so changing that curve also changes how much of the lining is seen.
 * The apron, the saddle and the small dark slot are then laid over the upper in that order, since
 * the slot is cut into the saddle.
 */
const loafer = ({ colour }: Recipe) =>
  pair(
    together(
      piece({
        outline: 'M204 926Q330 880 470 884Q580 888 610 930Q560 1010 400 1010Q260 1000 204 926Z',
        fill: '#c9a987',
        details: `<path d="M204 926Q330 880 470 884Q580 888 610 930L590 946Q420 904 214 946Z" fill="${tint(colour, -0.6)}"/>`,
        thick: 8,
      }),
      piece({
        outline:
          'M196 930Q204 914 222 928Q300 1004 410 1004Q520 1000 560 940Q600 884 640 888Q720 896 800 936Q900 964 976 996Q1066 1040 1060 1110Q1050 1150 1010 1154Q600 1170 180 1150Q172 1030 196 930Z',
        creases: wrinkle([780, 990], [736, 1120], 12, 16),
        seams: 'M206 952Q300 1024 412 1022Q520 1018 566 958M262 1150Q276 1060 232 976',
        thick: 40,
      }),
      piece({
        outline: 'M640 890Q730 902 806 942Q900 972 968 1012Q986 1050 900 1052Q750 1040 626 960Z',
        seams: 'M650 912Q736 922 800 960Q890 988 944 1020',
        thick: 18,
      }),
      piece({
        outline: 'M540 970Q596 882 644 886Q700 912 740 990Q782 1070 790 1152L668 1158Q644 1050 540 970Z',
        fill: tint(colour, -0.1),
        seams: 'M560 970Q660 1050 684 1154M650 904Q736 980 774 1150',
        thick: 12,
      }),
      piece({
        outline: 'M636 946L676 924Q690 944 696 966L660 986Q650 962 636 946Z',
        fill: tint(colour, -0.6),
        thick: 4,
      }),
      sole,
    ),
    170,
    1050,
  )

/**
 * The stiletto is the first piece, so its top disappears behind the upper and only the part below
 * sticks out, down to 1204. The lining and the front sole also precede the upper, which covers
 * their edges; unlike the flat shoes, this one cannot use the shared sole, because the arch is
 * raised.
 */
const heel = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M196 900Q260 960 330 1000Q290 1080 262 1204H226Q222 1040 190 960Z', thick: 16 }),
      piece({
        outline: 'M196 816Q260 800 330 880Q470 1020 640 1040L700 1100H560Q380 1080 230 930Z',
        fill: tint(colour, -0.5),
        thick: 8,
      }),
      piece({
        outline: 'M560 1130Q760 1190 1040 1172Q1064 1190 1040 1204H720Q620 1196 520 1140Z',
        fill: '#3a2a22',
        thick: 6,
      }),
      piece({
        outline:
          'M180 850Q184 812 208 822Q250 880 320 960Q470 1066 640 1062Q740 1040 800 1036Q900 1060 1000 1110Q1070 1150 1056 1180Q1020 1196 760 1190Q600 1180 470 1096Q340 1010 250 986Q170 960 180 850Z',
        seams: 'M194 840Q236 888 318 978Q470 1082 644 1078Q740 1056 800 1052M330 970Q300 1000 290 1010',
        thick: 40,
      }),
      strap(716, 1046, 800, 1040, 22, GOLD),
    ),
    200,
    1050,
  )

/**
 * The dark ellipse at the top is the inside of the shaft, partly covered by the front edge of the
 * upper. The side panel carries five stripes that narrow with it, from 76 wide at the top to 46 at
 * the bottom, so they must be redrawn if the panel's outline changes. The small tab starts at 462,
 * above the shaft's edge at 518, and comes after the upper to lie on its outside.
 */
const boot = ({ colour }: Recipe) =>
  pair(
    together(
      piece({
        outline: 'M226 520Q360 484 498 520Q490 556 360 560Q230 556 226 520Z',
        fill: tint(colour, -0.55),
        thick: 8,
      }),
      piece({
        outline:
          'M222 518Q360 558 502 518Q492 680 498 780Q514 860 604 904Q720 940 850 966Q1030 996 1060 1090Q1062 1150 1000 1154Q600 1166 184 1152Q170 1030 204 920Q236 800 222 518Z',
        ridges: wrinkle([240, 900], [520, 850], 22, -20) + wrinkle([236, 760], [480, 720], 18, -14),
        creases:
          wrinkle([216, 940], [560, 900], 18, -20) +
          wrinkle([250, 830], [500, 800], 14, -14) +
          wrinkle([760, 960], [720, 1090], 14, 18),
        seams: 'M228 546Q360 586 496 546M566 900Q520 1010 536 1150M196 990Q290 1010 330 1148',
        thick: 44,
      }),
      piece({
        outline: 'M310 552H426L404 830Q368 856 334 830Z',
        fill: tint(colour, -0.45),
        details: `<path d="M330 552L348 840M350 552L360 850M368 552L370 850M386 552L382 850M406 552L394 840" stroke="${tint(colour, -0.1)}" stroke-width="7"/>`,
        thick: 7,
      }),
      piece({ outline: 'M228 462H254V556H228Z', thick: 6 }),
      sole,
    ),
    180,
    1050,
  )

/**
 * Straps on the far side come first, then the heel block and the footbed, then the near straps, so
 * the foot opening appears to pass between them. In the buckle the inner rectangle runs in the
 * opposite direction to the outer one, which leaves a hole in the fill; turning one of them round
 * could close it.
 */
const sandal = ({ colour }: Recipe) =>
  pair(
    together(
      piece({ outline: 'M214 836Q340 790 478 830L474 866Q340 830 220 872Z', fill: tint(colour, -0.45), thick: 6 }),
      piece({
        outline: 'M206 1040H350Q346 1130 330 1206H222Q206 1130 206 1040Z',
        fill: '#9a6f4a',
        creases: 'M206 1080H350V1086H206ZM206 1130H350V1136H206Z',
        thick: 18,
      }),
      piece({
        outline:
          'M194 1012Q400 1000 560 1096Q740 1166 1060 1150Q1076 1180 1048 1204H720Q520 1176 400 1106Q300 1064 200 1062Z',
        fill: '#e0c09a',
        seams: 'M200 1044Q400 1036 556 1124Q740 1190 1050 1180',
        thick: 12,
      }),
      piece({
        outline: 'M672 1140Q680 1020 730 990Q764 990 760 1050Q750 1130 720 1160Z',
        fill: tint(colour, -0.5),
        thick: 6,
      }),
      piece({
        outline: 'M700 1164Q706 1030 742 990Q850 996 920 1050Q968 1090 976 1176Q840 1190 700 1164Z',
        seams: 'M720 1160Q726 1040 756 1008M954 1170Q944 1100 904 1060',
        creases: 'M712 1092Q840 1110 968 1120L970 1132Q840 1122 710 1104Z',
        thick: 22,
      }),
      piece({
        outline: 'M194 1046Q176 920 204 824Q226 814 252 826Q232 920 318 1062Q250 1066 194 1046Z',
        seams: 'M238 836Q222 930 296 1052',
        thick: 18,
      }),
      piece({
        outline: 'M202 826Q340 896 480 826L486 864Q340 936 198 868Z',
        seams: 'M212 844Q340 910 476 844',
        thick: 10,
      }),
      piece({ outline: 'M398 846H450V908H398ZM410 858V896H438V858Z', fill: GOLD, thick: 5 }),
    ),
    200,
    1050,
  )

/**
 * The lining lies under the upper as in the loafer. The strap crosses the opening, so it follows
 * the upper, and the button, a circle of radius 22 around 552, 1052, follows the strap it sits on.
 */
const maryjane = ({ colour }: Recipe) =>
  pair(
    together(
      piece({
        outline: 'M204 930Q330 890 520 960Q700 1010 800 1040L700 1110Q400 1120 204 930Z',
        fill: '#d8bd9c',
        details: `<path d="M204 930Q330 890 520 960Q700 1010 800 1040L780 1054Q520 980 214 950Z" fill="${tint(colour, -0.6)}"/>`,
        thick: 8,
      }),
      piece({
        outline:
          'M194 936Q202 916 222 930Q270 1010 380 1050Q540 1096 690 1050Q790 980 900 990Q1056 1010 1064 1110Q1056 1152 1010 1154Q600 1170 180 1150Q172 1030 194 936Z',
        seams: 'M206 956Q262 1028 378 1068Q540 1114 700 1066Q796 1000 896 1008M262 1150Q276 1070 232 990',
        thick: 40,
      }),
      piece({ outline: 'M520 1092Q506 1000 548 950Q566 926 600 968Q566 1000 592 1092Z', thick: 12 }),
      piece({ outline: 'M530 1052a22 22 0 1 0 44 0a22 22 0 1 0 -44 0Z', fill: GOLD, thick: 8 }),
      sole,
    ),
    170,
    1050,
  )

export const shoes = { maryjane, sneaker, loafer, heel, boot, sandal }
