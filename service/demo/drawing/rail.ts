/*
 * Draws clothes seen from the side and a free-standing rail that holds eight of them. A single
 * garment is placed by its x and the height of its hem, so other scenes can hang it on a bar of
 * their own.
 */
import { fold, wrinkle } from './folds'
import { inCloth } from './inCloth'
import { floorShadow, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/** Seen from its side, as clothes hang on a rail. */
export const onRail = (x: number, hem: number) =>
  together(
    painted(
      `<path d="M${x} 486V452C${x} 424 ${x + 26} 428 ${x + 20} 400" stroke="#9d9da2" stroke-width="7" fill="none"/>`,
    ),
    piece({
      outline: `M${x} 478Q${x + 46} 486 ${x + 60} 560L${x + 72} ${hem}Q${x + 20} ${hem + 18} ${x - 62} ${hem - 6}L${x - 52} 560Q${x - 36} 484 ${x} 478Z`,
      ridges: fold([x + 30, 640], [x + 40, hem + 10], 14),
      creases: fold([x - 34, 660], [x - 36, hem + 10], 12),
      thick: 20,
    }),
    piece({
      outline: `M${x - 12} 500Q${x + 34} 540 ${x + 30} 660L${x + 24} 930Q${x - 8} 940 ${x - 34} 928L${x - 36} 640Q${x - 36} 530 ${x - 12} 500Z`,
      ridges: wrinkle([x + 20, 700], [x - 30, 790], 12),
      creases: wrinkle([x - 30, 650], [x + 24, 730], 10) + wrinkle([x - 30, 820], [x + 20, 860], 8),
      thick: 18,
    }),
  )

const metal = (outline: string) => piece({ outline, fill: '#77787d', thick: 10 })

/**
 * The floor shadow comes first because later pieces whiten the shade layer where they stand. The
 * garments are 98 apart but wider than that, so each overlaps the one before. Their hems step
 * through four lengths, 1010, 1076, 1142 and 1208 with seed 0. The bar comes last and covers the
 * ends of the hooks at 400.
 */
export const rail = ({ seed }: Recipe) =>
  together(
    floorShadow(130, 1090, 1402, 22),
    metal('M150 400H174V1400H150ZM1026 400H1050V1400H1026ZM90 1390H234V1408H90ZM966 1390H1110V1408H966Z'),
    ...Array.from({ length: 8 }, (_, index) =>
      inCloth(seed, index, onRail(258 + index * 98, 1010 + ((index * 5 + seed) % 4) * 66)),
    ),
    metal('M120 404Q120 394 130 394H1070Q1080 394 1080 404V410Q1080 420 1070 420H130Q120 420 120 410Z'),
  )
