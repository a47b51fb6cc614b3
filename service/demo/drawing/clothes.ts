/*
 * Describes garments as SVG text, one function for each kind, on a sheet whose middle line is x =
 * 600. SVG paints in the order of the text, so each function joins its parts from back to front:
 * hanger, sleeves, the inside of the neck, the body, then whatever lies on top. Only the recipe's
 * colour is used, for trimmings and shaded parts; the shapes are fixed. The coordinates of
 * neighbouring parts depend on each other and have to be moved together.
 */
import { tint } from './fabrics'
import { piece } from './piece'
import type { Goods, Recipe } from './recipe'

/**
 * Its hook and shoulders are placed for the tops and the dress, whose necks lie at about 350.
 * Garments without shoulders leave it out.
 */
const hanger = `<g fill="none" stroke-linecap="round" stroke-linejoin="round">
  <path d="M600 250C600 214 640 214 640 178S570 140 566 182" stroke="#9a9a9e" stroke-width="11"/>
  <path d="M372 372Q440 318 600 252Q760 318 828 372" stroke="#a87b4c" stroke-width="30"/>
  <path d="M380 364Q450 312 600 250" stroke="#d2a674" stroke-width="8"/></g>`

/**
 * The two holes keep their place and size whatever the button's size is.
 */
const button = (x: number, y: number, colour: string, size = 11) =>
  `<circle cx="${x}" cy="${y}" r="${size}" fill="${colour}" stroke="#0006" stroke-width="2.5"/><circle cx="${x - 3}" cy="${y}" r="1.8" fill="#0008"/><circle cx="${x + 3}" cy="${y}" r="1.8" fill="#0008"/>`

/**
 * Spaces the buttons evenly with one at each end: from 610 to 1130, six of them are 104 apart. The
 * count must be at least 2, as one button would divide zero by zero. Without a size, button's own
 * default applies.
 */
const buttons = (x: number, from: number, to: number, count: number, colour: string, size?: number) =>
  Array.from({ length: count }, (_, index) => button(x, from + ((to - from) * index) / (count - 1), colour, size)).join('')

/**
 * The back of the garment as seen through the neck. It has to come before the body, whose neckline
 * then trims it.
 */
const inside = (path: string, colour: string) => `<path d="${path}" fill="${tint(colour, -0.42)}"/>`

/**
 * Shared by bodies that end at about 1230 to 1290. Each fold starts with its own M, so further
 * folds can simply be appended, as the T-shirt does.
 */
const BODY_FOLDS = 'M430 760C450 900 420 1060 440 1200M760 700C744 880 776 1020 752 1190M560 900C572 1010 552 1100 566 1210'

type Draw = (recipe: Recipe) => string

/**
 * Garments that hang by the shoulders. The T-shirt has its sleeves in the body's outline; the
 * others draw one sleeve apart and mirror it.
 */
const tops = {
  tshirt: ({ colour }: Recipe) =>
    hanger + inside('M462 366Q600 300 738 366Q600 440 462 366Z', colour) +
    piece({
      outline: 'M452 352Q600 500 748 352L862 392Q960 440 1040 640L896 716L862 640Q876 960 864 1240Q600 1276 336 1240Q324 960 338 640L304 716L160 640Q240 440 338 392Z',
      folds: BODY_FOLDS + 'M352 560C390 600 400 640 396 700M848 560C810 600 800 640 804 700',
      seams: 'M344 1212Q600 1246 856 1212M186 628L320 694M1014 628L880 694M338 392Q356 520 340 650M862 392Q844 520 860 650',
      details: `<path d="M446 348Q600 520 754 348" fill="none" stroke="${tint(colour, -0.18)}" stroke-width="26"/>`,
    }),

  blouse: ({ colour }: Recipe) => {
    const sleeve = piece({
      outline: 'M352 420Q180 400 130 600Q100 740 190 840Q262 868 322 830Q372 700 372 560Z',
      folds: 'M220 500C190 620 200 720 230 820M290 480C262 610 262 720 276 830M170 560C150 660 170 740 196 820',
      seams: 'M196 806Q260 836 318 800',
    })
    // The matrix turns x into 1200 - x and leaves y alone, so the left sleeve's edge at 130
    // appears at 1070 on the right. Both sleeves precede the body, which covers their inner edges.
    return hanger + sleeve + `<g transform="matrix(-1 0 0 1 1200 0)">${sleeve}</g>` +
      inside('M476 360Q600 300 724 360L600 520Z', colour) +
      piece({
        outline: 'M474 350L600 560L726 350L850 400Q830 560 826 760Q860 960 890 1150Q600 1220 310 1150Q340 960 374 760Q370 560 350 400Z',
        folds: 'M420 800C400 920 380 1040 370 1150M520 810C512 930 500 1060 496 1170M680 810C688 930 700 1060 704 1170M780 800C800 920 820 1040 830 1150',
        seams: 'M374 770Q600 800 826 770M600 560V1186',
        details: buttons(600, 610, 1130, 6, tint(colour, 0.7)),
      })
  },

  knit: ({ colour }: Recipe) => {
    const sleeve = piece({
      outline: 'M344 410Q210 450 166 680Q124 900 140 1130Q200 1160 262 1132Q290 900 372 700Z',
      folds: 'M250 560C220 720 210 860 208 1060M320 620C280 760 250 880 240 1060',
      seams: 'M142 1050Q200 1076 266 1050',
    })
    // The neckband is a stroke 42 wide along the neckline, not a shape of its own. If the neck in
    // the outline moves, this curve has to follow.
    return hanger + sleeve + `<g transform="matrix(-1 0 0 1 1200 0)">${sleeve}</g>` + inside('M472 360Q600 310 728 360Q600 430 472 360Z', colour) +
      piece({
        outline: 'M466 348Q600 466 734 348L856 400Q890 640 876 880Q890 1080 866 1230Q600 1262 334 1230Q310 1080 324 880Q310 640 344 400Z',
        folds: BODY_FOLDS,
        seams: 'M330 1150Q600 1184 870 1150',
        details: `<path d="M456 340Q600 500 744 340" fill="none" stroke="${tint(colour, -0.12)}" stroke-width="42"/>`,
      })
  },

  shirt: ({ colour }: Recipe) => {
    const sleeve = piece({
      outline: 'M340 420Q226 450 190 700Q160 920 158 1120Q214 1144 270 1124Q292 920 376 720Z',
      folds: 'M260 590C236 740 222 870 214 1040M330 640C290 780 262 900 252 1040',
      seams: 'M158 1050L274 1054',
    })
    // The collar comes after the body because it lies on it. One half is drawn twice, first with
    // an empty transform, then mirrored. The breast pocket is only a seam on one side, so the body
    // itself can't be made by mirroring.
    return hanger + sleeve + `<g transform="matrix(-1 0 0 1 1200 0)">${sleeve}</g>` + inside('M486 350Q600 300 714 350L600 450Z', colour) +
      piece({
        outline: 'M482 344L600 470L718 344L858 406Q876 640 862 880L872 1190Q760 1290 600 1262Q440 1290 328 1190L338 880Q324 640 342 406Z',
        folds: BODY_FOLDS,
        seams: 'M574 480V1262M626 480V1262M680 640H800V760Q740 800 680 760Z',
        details: buttons(600, 540, 1200, 7, tint(colour, 0.75), 9),
      }) +
      ['', 'matrix(-1 0 0 1 1200 0)'].map((turn) =>
        `<g transform="${turn}">${piece({ outline: 'M484 330L600 462L516 560L424 378Z', seams: 'M496 356L584 462L518 536L442 384' })}</g>`,
      ).join('')
  },

  coat: ({ colour }: Recipe) => {
    const sleeve = piece({
      outline: 'M332 400Q206 440 168 700Q132 940 128 1140Q190 1170 256 1142Q290 920 372 700Z',
      folds: 'M240 580C214 740 200 900 190 1080M320 640C280 800 250 930 236 1090',
      seams: 'M130 1060L262 1066',
    })
    // Its tip at (600, 700) meets the point where the body's opening ends.
    const lapel = piece({ outline: 'M486 328L600 700L470 640L500 560L404 520L420 366Z', seams: 'M478 380L580 664L486 622' })
    // Instead of a shaded inside, a pale piece of fixed colour fills the opening. The lapels
    // follow the body to cover the opening's edges. The two rows of buttons, at 560 and 690, stand
    // on either side of the front edge at 636.
    return hanger + sleeve + `<g transform="matrix(-1 0 0 1 1200 0)">${sleeve}</g>` +
      piece({ outline: 'M486 330H714L640 700H560Z', fill: '#efe9df' }) +
      piece({
        outline: 'M484 334L600 700L716 334L866 398Q890 700 880 940L912 1440Q600 1490 288 1440L320 940Q310 700 334 398Z',
        folds: 'M420 780C440 1000 400 1200 410 1420M780 760C760 980 800 1200 796 1410M660 900C680 1100 668 1280 680 1440',
        seams: 'M636 730V1462M360 980L500 960V1010L360 1030M840 980L700 960V1010L840 1030',
        details: buttons(560, 800, 1100, 3, tint(colour, -0.35), 19) + buttons(690, 800, 1100, 3, tint(colour, -0.35), 19),
      }) + lapel + `<g transform="matrix(-1 0 0 1 1200 0)">${lapel}</g>`
  },
}

/**
 * Partial, because not all goods are clothes: a lookup may give undefined. The tops are spread
 * first, so an entry of the same name below would replace theirs.
 */
export const clothes: Partial<Record<Goods, Draw>> = {
  ...tops,

  dress: ({ colour }) => {
    const sleeve = piece({ outline: 'M360 400Q250 420 214 560Q262 620 348 612L382 520Z', folds: 'M290 450C270 510 270 560 284 600M332 440C318 500 316 560 322 606' })
    // The sash belongs to the body's details and sits at its narrowest part, around 740. Its loose
    // ends are a separate path after the body, so that they hang over the skirt.
    return hanger + sleeve + `<g transform="matrix(-1 0 0 1 1200 0)">${sleeve}</g>` + inside('M480 356Q600 310 720 356L600 500Z', colour) +
      piece({
        outline: 'M478 346Q520 470 600 512Q680 470 722 346L842 398Q806 560 790 740Q900 1080 980 1400Q800 1470 600 1456Q400 1470 220 1400Q300 1080 410 740Q394 560 358 398Z',
        folds: 'M440 800C390 1000 340 1200 300 1410M520 810C490 1020 460 1220 440 1440M600 820C604 1040 592 1240 600 1450M680 810C712 1020 742 1220 764 1440M760 800C812 1000 862 1200 900 1410',
        seams: 'M410 744Q600 776 790 744M234 1366Q600 1460 966 1366',
        details: `<path d="M408 726Q600 760 792 726V770Q600 804 408 770Z" fill="${tint(colour, -0.28)}"/>`,
      }) +
      `<path d="M560 770Q500 860 520 960M600 772Q650 860 632 990" stroke="${tint(colour, -0.28)}" stroke-width="15" fill="none" stroke-linecap="round"/>`
  },

  // The folds fan out with the cloth: the leftmost runs from 430 at the waist to 290 at the hem,
  // the rightmost from 770 to 910. The waistband is laid over the upper edge and is a little
  // wider.
  skirt: ({ colour }) =>
    piece({
      outline: 'M410 330Q600 356 790 330L810 410Q920 860 990 1280Q800 1370 600 1350Q400 1370 210 1280Q280 860 390 410Z',
      folds: 'M430 460C390 760 330 1020 290 1290M510 470C480 780 440 1060 420 1330M600 476C606 780 594 1080 600 1350M690 470C720 780 760 1060 780 1330M770 460C810 760 870 1020 910 1290',
      seams: 'M222 1244Q600 1350 978 1244',
      details: `<path d="M380 320Q600 360 820 320V410Q600 440 380 410Z" fill="${tint(colour, -0.2)}"/>`,
    }),

  // Both legs belong to one outline, which turns back at 720 and leaves a narrow gap between 594
  // and 606.
  trousers: ({ colour }) =>
    piece({
      outline: 'M404 220Q600 244 796 220L822 420Q890 940 906 1450Q770 1484 660 1452L606 720H594L540 1452Q430 1484 294 1450Q310 940 378 420Z',
      folds: 'M470 420C450 800 424 1120 416 1440M730 420C750 800 776 1120 784 1440M560 560C520 620 470 640 430 640M640 560C680 620 730 640 770 640',
      seams: 'M600 300V700M420 320Q470 420 396 470M780 320Q730 420 804 470',
      details: `<path d="M396 210Q600 250 804 210V290Q600 320 396 290Z" fill="${tint(colour, -0.16)}"/>${button(600, 268, tint(colour, -0.5), 13)}`,
    }),

  // Takes nothing from the recipe: stitching, waistband and button have fixed colours. The wide,
  // faint strokes down the thighs give the worn look.
  jeans: () =>
    piece({
      outline: 'M408 220Q600 246 792 220L820 430Q850 940 838 1440Q740 1470 642 1444L606 730H594L558 1444Q460 1470 362 1440Q350 940 380 430Z',
      folds: 'M470 700C450 820 470 860 440 940M730 700C750 820 730 860 760 940M470 1180C500 1220 520 1220 540 1260M730 1180C700 1220 680 1220 660 1260',
      details: `<g fill="none" stroke="#d99b4e" stroke-width="4.5" stroke-dasharray="12 6">
          <path d="M404 300Q600 326 796 300M600 310V560Q640 540 644 330M430 320Q450 440 560 430M770 320Q750 440 640 430M364 1400Q460 1430 560 1404M836 1400Q740 1430 640 1404"/></g>
        <path d="M470 560Q510 800 480 960M730 560Q690 800 720 960" stroke="#dfe9f5" stroke-width="70" opacity=".28" fill="none"/>
        <path d="M400 214Q600 252 800 214V290Q600 320 400 290Z" fill="#405a7c"/>${button(600, 270, '#c58b45', 14)}`,
    }),

  scarf: ({ colour }) => {
    // Fifteen threads with 14 gaps, so the first hangs at from and the last at to.
    const fringe = (from: number, to: number, y: number) =>
      Array.from({ length: 15 }, (_, index) => {
        const x = from + ((to - from) * index) / 14
        // Relative curves, each 92 long downwards. The remainders by 3 and 2 vary bend and end:
        // thread 4 bends by 0 and ends 4 to the left, thread 5 bends by 6 and ends 4 to the right.
        // Nothing is random, so the drawing comes out the same each time.
        return `M${x} ${y}q${(index % 3) * 6 - 6} 46 ${(index % 2) * 8 - 4} 92`
      }).join('')
    // The fringe is first, so that the lower edges of the two hanging ends cover where its threads
    // begin. The loop around the neck is last and hides the upper edges of both ends.
    return `<path d="${fringe(360, 552, 1290)}${fringe(660, 852, 1180)}" stroke="${tint(colour, -0.15)}" stroke-width="8" fill="none" stroke-linecap="round"/>` +
      piece({ outline: 'M640 520Q760 700 866 1180Q760 1216 650 1190Q600 900 520 640Z', folds: 'M650 680C710 860 750 1000 760 1190M600 700C660 880 690 1020 700 1190' }) +
      piece({ outline: 'M560 520Q440 760 346 1300Q450 1330 562 1300Q600 940 690 640Z', folds: 'M540 680C480 900 440 1100 420 1300M600 700C540 900 510 1100 490 1300' }) +
      piece({
        outline: 'M330 420Q420 250 600 250Q780 250 870 420Q890 560 770 640Q600 720 430 640Q310 560 330 420ZM450 420Q520 360 600 360Q680 360 750 420Q700 480 600 480Q500 480 450 420Z',
        folds: 'M370 470C470 600 720 620 840 470M400 540C500 650 700 660 800 540M380 380C460 300 540 290 600 296',
      })
  },
}
