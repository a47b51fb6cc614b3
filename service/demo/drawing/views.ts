/*
 * Maps each view of a product to a function that arranges its drawing: shifted, mirrored,
 * enlarged, folded, in three colours or with sizes. The drawing function is passed in, and a flag
 * tells goods that stand from those that hang.
 */
import { closeup } from './closeup'
import { cutFrom } from './fabrics'
import { foldedUp, onBox } from './folded'
import { type Drawing, moved, piece, together } from './piece'
import type { Recipe, View } from './recipe'
import { sized } from './sizes'

type Draw = (recipe: Recipe) => Drawing

const shelf = (y: number) => piece({ outline: `M90 ${y}H1110V${y + 34}H90Z`, fill: '#c69a68', thick: 10 })

/** Where a look from near is worth it. */
const nearby = ({ seed }: Recipe, isStanding: boolean) => (isStanding ? [640 - (seed % 3) * 60, 940] : [600, 500])

export const views: Record<View, (recipe: Recipe, draw: Draw, isStanding: boolean) => Drawing> = {
  front: (recipe, draw, isStanding) => {
    // The seed shifts the goods by -32 to 32 across and 0 to 24 down; standing goods never move
    // down.
    const [aside, down] = [(recipe.seed * 7) % 5, isStanding ? 0 : (recipe.seed * 3) % 4]
    return moved(`translate(${aside * 16 - 32} ${down * 8})`, draw(recipe))
  },

  // Standing goods are mirrored, x becoming 1200 - x; others rely on the recipe's view.
  back: (recipe, draw, isStanding) => (isStanding ? moved('matrix(-1 0 0 1 1200 0)', draw(recipe)) : draw(recipe)),

  detail: (recipe, draw, isStanding) => {
    const isQuilted = recipe.goods === 'puffer'
    if (!isStanding && !isQuilted && recipe.seed % 4 < 2)
      return cutFrom(recipe.pattern, recipe.colour, closeup(recipe), 2)
    const [x, y] = nearby(recipe, isStanding) as [number, number]
    // Brings the chosen point to 600, 800 at double size: for x 580, 2 * 580 - 560 = 600.
    return moved(`translate(${600 - 2 * x} ${800 - 2 * y}) scale(2)`, draw(recipe))
  },

  folded: (recipe, draw, isStanding) =>
    isStanding
      ? onBox(draw(recipe))
      : foldedUp(
          recipe,
          (drawing, colour = recipe.colour) => cutFrom(recipe.pattern, colour, drawing),
          recipe.others?.[0] ?? recipe.colour,
        ),

  colours: (recipe, draw, isStanding) => {
    // Missing colours fall back to the recipe's own.
    const [second = recipe.colour, third = recipe.colour] = recipe.others ?? []
    const small = (colour: string, x: number, y: number) =>
      moved(`translate(${x} ${y}) scale(.5)`, draw({ ...recipe, colour }))
    // At half size, y 1212 meets the shelves: 58 + 606 = 664 and 678 + 606 = 1284.
    return together(
      ...(isStanding ? [shelf(664), shelf(1284)] : []),
      small(second, isStanding ? 10 : -20, isStanding ? 58 : 130),
      small(third, isStanding ? 580 : 620, isStanding ? 58 : 130),
      small(recipe.colour, 300, isStanding ? 678 : 660),
    )
  },

  sizes: (recipe, draw) => sized(recipe, draw(recipe)),
}
