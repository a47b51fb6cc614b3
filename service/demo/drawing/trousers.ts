/*
 * Draws trousers, jeans and shorts hung from a clip hanger, from front or back depending on the
 * recipe's view. One leg is outlined and a helper supplies the other, then pockets or fly,
 * waistband, belt loops and button are laid over them in that order. Trousers and shorts take
 * their button colour from the recipe, while the jeans use fixed colours for stitching and metal.
 */
import { tint } from './fabrics'
import { fold, wrinkle } from './folds'
import { both, button, clipHanger } from './garment'
import { painted, piece, together } from './piece'
import type { Recipe } from './recipe'

/** The belt loops stand out from the waistband. */
const loops = (fill?: string) =>
  both(together(...[430, 548].map((x) => piece({ outline: `M${x} 212H${x + 20}V286H${x}Z`, fill, thick: 5 }))))

const trousers = ({ colour, view }: Recipe) => {
  // The inner edge runs to 604 and 606, past the middle at 600, so the two legs overlap and leave
  // no gap between them.
  const leg = piece({
    outline: 'M398 280Q500 296 604 290L606 700Q590 1060 574 1440Q440 1474 290 1440Q310 1000 350 620Q372 420 398 280Z',
    ridges:
      fold([470, 330], [430, 1460], 13, 8) +
      wrinkle([600, 620], [430, 560], 26, 16) +
      fold([400, 900], [350, 1460], 26, 8),
    creases: wrinkle([604, 690], [470, 660], 18, 12) + fold([540, 900], [520, 1460], 26),
    seams: 'M396 330Q410 420 366 520M296 1408Q440 1440 576 1408',
    thick: 9,
  })
  // The waistband comes after the legs and fly because it covers their tops, which start at 280
  // and 286. The loops need the waistband beneath them, and the button closes the front only. From
  // the back, two narrow pockets take the place of the fly.
  return together(
    clipHanger(206),
    both(leg),
    view === 'back'
      ? both(piece({ outline: 'M440 420H560V442H440Z', seams: 'M440 428H560', thick: 6 }))
      : piece({ outline: 'M604 286H640Q650 430 604 560Z', seams: 'M630 290Q640 420 606 536', thick: 5 }),
    piece({
      outline: 'M396 206Q600 232 804 206L808 282Q600 310 392 282Z',
      seams: 'M400 270Q600 296 800 270',
      thick: 8,
    }),
    loops(),
    ...(view === 'back' ? [] : [button(604, 258, tint(colour, -0.45), 14)]),
  )
}

const THREAD = '#d9a05a'
/**
 * Each dash is 11 long with a gap of 5. The path is left unfilled, so open curves stay plain
 * lines.
 */
const stitched = (path: string) =>
  painted(`<path d="${path}" fill="none" stroke="${THREAD}" stroke-width="4" stroke-dasharray="11 5"/>`)

/**
 * Built once, since nothing in it depends on the recipe; the same holds for the fly below.
 */
const patchPocket = both(
  together(
    piece({ outline: 'M424 400L566 390V540L496 580L430 548Z', thick: 8 }),
    stitched('M432 412L558 403M434 410L440 542L496 568L556 534V403M440 460Q500 500 556 450'),
  ),
)

/**
 * The curved pocket edges and rivets go through both, but the fly flap is added once, as it
 * belongs to one side only.
 */
const fly = together(
  both(
    together(
      stitched('M412 300Q420 440 588 420M420 300Q436 424 588 408'),
      painted('<circle cx="420" cy="330" r="7" fill="#c98f4c"/><circle cx="580" cy="410" r="7" fill="#c98f4c"/>'),
    ),
  ),
  piece({ outline: 'M604 286H650Q660 470 604 560Z', thick: 5 }),
  stitched('M640 290Q650 450 606 536M630 290Q638 440 606 516'),
)

const jeans = ({ view }: Recipe) => {
  const isBack = view === 'back'
  // The faded patch is brightest in the middle of the ellipse, at opacity .42, and reaches 0 at
  // its rim, so it has no visible edge. The gradient's id is the same in every copy of the leg,
  // which works because the stops never vary; a version depending on the recipe would need its own
  // id.
  const leg = piece({
    outline: 'M398 280Q500 296 604 290L606 720Q584 900 572 1440Q460 1466 348 1440Q352 1000 364 640Q376 420 398 280Z',
    ridges:
      wrinkle([604, 660], [410, 570], 28, 16) +
      wrinkle([366, 900], [540, 940], 24, -12) +
      wrinkle([360, 1290], [560, 1340], 22, -14),
    creases:
      wrinkle([604, 730], [450, 680], 20, 12) +
      wrinkle([560, 980], [400, 1010], 20, 12) +
      wrinkle([570, 1250], [390, 1250], 18, 14),
    details: `<radialGradient id="worn"><stop stop-color="#e4eef8" stop-opacity=".42"/><stop offset="1" stop-color="#e4eef8" stop-opacity="0"/></radialGradient>
      <ellipse cx="466" cy="760" rx="100" ry="330" fill="url(#worn)"/>`,
    thick: 9,
  })
  // Hem stitching needs the legs beneath it, and the waistband's stitching needs the waistband.
  // From the back the yoke seams and patch pockets replace the fly, and a leather-coloured label
  // takes the place of the button. The label comes after the loops so that it lies over them.
  return together(
    clipHanger(206),
    both(leg),
    both(stitched('M354 1404Q460 1430 572 1404')),
    isBack ? together(both(stitched('M396 340L604 390M394 350L604 400')), patchPocket) : fly,
    piece({ outline: 'M396 206Q600 232 804 206L808 282Q600 310 392 282Z', thick: 8 }),
    stitched('M400 218Q600 244 800 218M398 272Q600 298 802 272'),
    loops(),
    isBack
      ? piece({
          outline: 'M650 206L790 196V280L650 290Z',
          fill: '#b98550',
          seams: 'M660 216L780 207V271L660 280Z',
          thick: 6,
        })
      : button(604, 258, '#c98f4c', 16),
  )
}

/**
 * Built like the trousers with a leg ending at about 800 to 840. The back view simply drops the
 * fly and button and adds no pockets.
 */
const shorts = ({ colour, view }: Recipe) => {
  const leg = piece({
    outline: 'M398 280Q500 296 604 290L606 600Q590 720 576 810Q440 840 296 796Q340 520 398 280Z',
    ridges: fold([470, 330], [420, 830], 26, 10) + wrinkle([604, 560], [460, 500], 22, 14),
    creases: fold([530, 330], [510, 830], 24) + wrinkle([604, 600], [480, 580], 18, 10),
    seams: 'M398 330Q410 420 372 500M304 760Q440 804 582 772',
    thick: 9,
  })
  return together(
    clipHanger(206),
    both(leg),
    ...(view === 'back'
      ? []
      : [piece({ outline: 'M604 286H640Q650 400 604 500Z', seams: 'M630 290Q640 390 606 480', thick: 5 })]),
    piece({
      outline: 'M396 206Q600 232 804 206L808 282Q600 310 392 282Z',
      seams: 'M400 270Q600 296 800 270',
      thick: 8,
    }),
    loops(),
    ...(view === 'back' ? [] : [button(604, 258, tint(colour, -0.45), 14)]),
  )
}

export const bottoms = { trousers, jeans, shorts }
