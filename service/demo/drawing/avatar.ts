/*
 * Builds four finished portraits when the module loads and hands one out by seed. The two faces
 * share the same bust and head and differ in colours, hair and extras, while the two shop signs
 * reuse the goods drawings, cut from plain cloth and shrunk or shifted into place. Each picture
 * lists its parts from back to front, beginning with a wall that fills the sheet of 1200 × 1600.
 */
import { bags } from './bags'
import { dresses } from './dresses'
import { cutFrom, tint } from './fabrics'
import { both, GOLD } from './garment'
import { deeper, type Drawing, moved, painted, piece, together } from './piece'
import type { Recipe } from './recipe'

const wall = (colour: string) => painted(`<rect width="1200" height="1600" fill="${colour}"/>`)

/**
 * The neck runs from 760 down behind the shirt and up behind the chin, which ends at 870, so
 * neither join shows a gap. It has a tone of its own to set it off from the face.
 */
const bust = (shirt: string, skin: string) =>
  together(
    deeper(piece({ outline: 'M500 760H700V970Q600 1060 500 970Z', fill: tint(skin, -0.1), thick: 12 })),
    piece({
      outline: 'M90 1300Q130 1010 480 930Q600 1050 720 930Q1070 1010 1110 1300V1700H90Z',
      fill: shirt,
      thick: 40,
    }),
  )

/**
 * Face and features are placed around the middle line x = 600, with the eyes at 500 and 700. Hair
 * and glasses elsewhere are fitted to these numbers.
 */
const head = (skin: string, brows: string) =>
  together(
    piece({
      outline: 'M600 270Q830 280 822 560Q810 850 600 870Q390 850 378 560Q370 280 600 270Z',
      fill: skin,
      thick: 16,
    }),
    painted(
      `<g fill="#e98a72" opacity=".32"><circle cx="462" cy="664" r="50"/><circle cx="738" cy="664" r="50"/></g>
       <g fill="#2f2426"><ellipse cx="500" cy="576" rx="21" ry="26"/><ellipse cx="700" cy="576" rx="21" ry="26"/></g><g fill="#fff"><circle cx="507" cy="567" r="7"/><circle cx="707" cy="567" r="7"/></g>
       <g fill="none" stroke-linecap="round"><path d="M460 508Q500 484 540 504M660 504Q700 484 740 508" stroke="${brows}" stroke-width="14"/>
       <path d="M592 604Q580 652 606 658" stroke="${tint(skin, -0.25)}" stroke-width="11"/><path d="M520 726Q600 796 680 726" stroke="#b4574b" stroke-width="16"/></g>`,
    ),
  )

/**
 * The hair comes in two layers, one behind the bust and head and one over the forehead. Scaling by
 * .9 makes room above the bun, whose top moves from 20 to 118. The shift of 60 keeps the middle at
 * 600, and the shirt still runs off the sheet, since 1700 becomes 1630.
 */
const woman = together(
  wall('#f0d9c8'),
  moved(
    'translate(60 100) scale(.9)',
    together(
      deeper(
        together(
          piece({
            outline: 'M600 20Q740 24 744 140Q740 250 600 254Q460 250 456 140Q460 24 600 20Z',
            fill: '#3a2a22',
            thick: 40,
          }),
          piece({
            outline: 'M600 180Q870 180 880 500Q886 700 800 780H400Q314 700 320 500Q330 180 600 180Z',
            fill: '#3a2a22',
            thick: 40,
          }),
        ),
      ),
      bust('#3f7a6c', '#f6cfae'),
      head('#f6cfae', '#3a2a22'),
      piece({
        outline:
          'M350 580Q310 210 600 200Q890 210 850 580Q840 440 740 350Q680 300 600 310Q520 300 460 350Q360 440 350 580Z',
        fill: '#3a2a22',
        thick: 24,
      }),
      both(piece({ outline: 'M356 700a20 20 0 1 0 40 0a20 20 0 1 0 -40 0Z', fill: GOLD, thick: 8 })),
    ),
  ),
)

/**
 * The glasses follow the head, because they lie over the eyes, and the front hair comes last to
 * cover the hairline.
 */
const man = together(
  wall('#c9d8e2'),
  deeper(
    piece({
      outline: 'M600 180Q870 180 880 500Q880 600 830 640H370Q320 600 320 500Q330 180 600 180Z',
      fill: '#22252c',
      thick: 40,
    }),
  ),
  bust('#d99a3a', '#e9bb94'),
  both(piece({ outline: 'M480 918Q500 1000 596 1050L500 1120Q420 1020 440 940Z', fill: '#f4ead8', thick: 14 })),
  head('#e9bb94', '#22252c'),
  painted(
    '<g fill="none" stroke="#3a3a3e" stroke-width="12"><circle cx="496" cy="580" r="74"/><circle cx="704" cy="580" r="74"/><path d="M570 566Q600 550 630 566M424 560L376 546M776 560L824 546"/></g>',
  ),
  piece({
    outline:
      'M350 540Q300 190 620 180Q890 200 850 540Q830 440 790 400Q640 420 540 340Q420 400 400 430Q360 470 350 540Z',
    fill: '#22252c',
    thick: 24,
  }),
)

/**
 * The goods need a whole recipe, so the parts that don't matter for a sign are fixed here. The
 * view 'front' is what gives the handbag its flap and lock.
 */
const shown = (goods: (recipe: Recipe) => Drawing, colour: string, place: string) =>
  moved(
    place,
    cutFrom(
      'plain',
      colour,
      goods({ goods: 'dress', colour, pattern: 'plain', view: 'front', background: 'wall', seed: 0 }),
    ),
  )

const clothesShop = together(wall('#f3d9a4'), shown(dresses.dress, '#b4503c', 'translate(110 -96) scale(.82)'))
/**
 * Scale applies before the shift: the bag's middle goes from 600 to 600 × 1.05 - 30 = 600, and its
 * foot from 1206 to about 1010, inside the upper square.
 */
const bagShop = together(wall('#3f6b5c'), shown(bags.handbag, '#e3b04b', 'translate(-30 -256) scale(1.05)'))

/**
 * The order decides who gets which portrait: seed 0 the man, 3 the woman, 5 the clothes shop
 * again. Seeds must be whole and not negative, or the lookup finds nothing.
 */
const avatars = [man, clothesShop, bagShop, woman]

/** Two shops' signs and two friendly faces, each in the upper 1200 × 1200. */
export const portrait = (seed: number): Drawing => avatars[seed % avatars.length]!
