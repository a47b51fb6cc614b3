/*
 * Draws a shop seen from the street: wall and pavement, wooden front, lit window with goods, door,
 * awning and two plants. The goods are real garment drawings, reused at a smaller size. The
 * recipe's colour sets the woodwork and awning, while the displayed goods have fixed colours.
 * Layers run from back to front, so their order matters.
 */
import { bags } from './bags'
import { dresses } from './dresses'
import { cutFrom, tint } from './fabrics'
import { GOLD } from './garment'
import { type Drawing, moved, painted, piece, together } from './piece'
import { plant } from './plant'
import type { Recipe } from './recipe'
import { tops } from './tops'

/**
 * Eleven strips, each 82 wide at the top and 92 at the bottom, so the awning flares evenly around
 * x 600. Even strips take the colour, which puts it at both ends.
 */
const awning = (colour: string) =>
  Array.from({ length: 11 }, (_, index) => {
    const [top, x] = [150 + index * 82, 96 + index * 92]
    return piece({
      outline: `M${top} 330H${top + 82}L${x + 92} 520Q${x + 88} 566 ${x + 46} 566Q${x + 4} 566 ${x} 520Z`,
      fill: index % 2 ? '#f6f1e7' : colour,
      thick: 7,
    })
  })

/**
 * Scaling happens before the move, so a point p lands at x + size * p: the dress's middle, 600,
 * comes to 84 + 0.38 * 600 = 312.
 */
const shown = (x: number, y: number, size: number, goods: Drawing) =>
  moved(`translate(${x} ${y}) scale(${size})`, goods)

export const shopfront = (recipe: Recipe) => {
  const { colour } = recipe
  const wood = tint(colour, -0.5)
  // The colour is given twice, to the recipe for tinted details and to cutFrom for the cloth, and
  // the two must agree.
  const dress = cutFrom('plain', '#cf9a94', dresses.dress({ ...recipe, colour: '#cf9a94' }))
  const shirt = cutFrom('stripes', '#7d94ad', tops.shirt({ ...recipe, colour: '#7d94ad' }))
  const bag = cutFrom('plain', '#b3703c', bags.handbag({ ...recipe, colour: '#b3703c' }))
  // The glare must follow the goods to lie over them, and the awning must follow window and door,
  // whose tops at 520 it hides.
  return together(
    piece({ outline: 'M-260 -260H1460V1430H-260Z', fill: '#d9d0c4' }),
    piece({ outline: 'M-260 1430H1460V1660H-260Z', fill: '#b4aca2', thick: 6 }),
    piece({ outline: 'M110 190H1090V1436H110Z', fill: wood, thick: 14 }),
    piece({ outline: 'M150 214H1050V312H150Z', fill: tint(colour, -0.3), thick: 10 }),
    painted(
      `<path d="M430 264H548M652 264H770" stroke="${GOLD}" stroke-width="6" stroke-linecap="round"/><path d="M600 250v-8a10 10 0 1 1 10 -10M600 250l46 30h-92z" fill="none" stroke="${GOLD}" stroke-width="7" stroke-linejoin="round" stroke-linecap="round"/>`,
    ),
    piece({ outline: 'M160 520H730V1290H160Z', fill: '#fbeecf', thick: 10 }),
    piece({ outline: 'M160 1180H730V1290H160Z', fill: '#d8b78c', thick: 6 }),
    piece({ outline: 'M160 606H730V616H160Z', fill: '#8a8076', thick: 3 }),
    shown(84, 521, 0.38, dress),
    shown(340, 526, 0.36, shirt),
    shown(400, 880, 0.3, bag),
    painted('<path d="M160 520H430L250 1290H160ZM500 520H560L380 1290H320Z" fill="#fff" opacity=".16"/>'),
    piece({ outline: 'M790 520H1040V1436H790Z', fill: tint(colour, -0.2), thick: 12 }),
    piece({ outline: 'M826 560H1004V1200H826Z', fill: '#f7e6c2', thick: 10 }),
    painted('<path d="M826 560H950L860 1200H826Z" fill="#fff" opacity=".3"/>'),
    piece({ outline: 'M806 940H820V1070H806Z', fill: GOLD, thick: 6 }),
    ...awning(colour),
    plant(170, 230),
    plant(1080, 300),
  )
}
