import { fold, wrinkle } from './folds'
import { piece } from './piece'

/** A long sleeve hanging down at the left, with its cuff. */
export const longSleeve = (cuff = 'M132 1070Q200 1094 262 1080L266 1150Q200 1166 130 1142Z') => [
  piece({
    outline: 'M350 394Q246 430 206 600Q166 780 134 1080Q200 1106 262 1092Q290 900 330 790Q366 690 384 600Z',
    ridges:
      wrinkle([340, 440], [210, 760], 30, -24) +
      wrinkle([300, 760], [170, 860], 22, -12) +
      fold([230, 880], [214, 1090], 24),
    creases:
      wrinkle([366, 580], [224, 700], 22, 14) +
      wrinkle([210, 780], [320, 850], 16, 8) +
      wrinkle([180, 950], [278, 900], 16, 10),
    thick: 9,
    fill: 'url(#sleeve)',
  }),
  piece({ outline: cuff, fill: 'url(#sleeve)', seams: 'M128 1092Q200 1116 270 1100', thick: 7 }),
]

/** A full sleeve, gathered at the shoulder and above the elbow. */
export const puffSleeve = [
  piece({
    outline: 'M356 400Q280 350 212 420Q120 520 116 660Q116 770 176 812Q250 850 322 816Q372 720 382 590Z',
    ridges:
      fold([330, 420], [170, 640], 24, -30) +
      fold([320, 800], [350, 560], 18, -12) +
      fold([200, 806], [170, 600], 20, 16) +
      fold([262, 820], [270, 600], 22),
    creases:
      fold([346, 430], [260, 660], 20, -20) +
      fold([230, 812], [220, 620], 16, 8) +
      fold([292, 816], [310, 620], 16, -8) +
      fold([300, 400], [180, 520], 16, -16),
    thick: 14,
    fill: 'url(#sleeve)',
  }),
  piece({ outline: 'M170 798Q250 838 328 802L334 850Q250 884 168 848Z', thick: 7, seams: 'M170 838Q250 874 334 840' }),
]
