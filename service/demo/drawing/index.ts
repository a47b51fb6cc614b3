import { portrait } from './avatar'
import { bags } from './bags'
import { dresses } from './dresses'
import { cutFrom } from './fabrics'
import { ground } from './grounds'
import { photograph } from './light'
import { outerwear } from './outerwear'
import type { Drawing } from './piece'
import type { Goods, Recipe, View } from './recipe'
import { scenes } from './scenes'
import { shoes } from './shoes'
import { tops } from './tops'
import { bottoms } from './trousers'
import { views } from './views'

const accessories = { ...shoes, ...bags }
const standing = { ...accessories, ...scenes }
const drawings: Record<Goods, (recipe: Recipe) => Drawing> = { ...tops, ...dresses, ...outerwear, ...bottoms, ...standing }

/** Seen from above or on the wall, whatever the goods. */
const WITHOUT_FLOOR: View[] = ['detail', 'colours', 'sizes']

const draw = (recipe: Recipe) => cutFrom(recipe.pattern, recipe.colour, drawings[recipe.goods](recipe))

/** A JPEG of 1200 × 1600 pixels. */
export async function drawGoods(recipe: Recipe): Promise<Buffer> {
  const isStanding = recipe.goods in standing
  const hasFloor = isStanding && !WITHOUT_FLOOR.includes(recipe.view)
  const goods = views[recipe.view](recipe, draw, isStanding)
  const picture = await photograph({
    ...goods,
    look: ground(recipe.background, recipe.colour, hasFloor) + goods.look,
    distance: hasFloor ? 0 : 50,
    gloss: recipe.goods in accessories ? 1 : 0,
  })
  return picture.jpeg({ quality: 86 }).toBuffer()
}

/** A JPEG of 480 × 480 pixels. */
export async function drawAvatar(seed: number): Promise<Buffer> {
  const picture = await photograph({ ...portrait(seed), distance: 50, gloss: 0.3 })
  return picture.extract({ left: 0, top: 0, width: 1200, height: 1200 }).resize(480).jpeg({ quality: 90 }).toBuffer()
}
