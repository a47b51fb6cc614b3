import { portrait } from './avatar'
import { bags } from './bags'
import { dresses } from './dresses'
import { cutFrom } from './fabrics'
import { ground } from './grounds'
import { knitwear } from './knitwear'
import { photograph } from './light'
import { outerwear } from './outerwear'
import { type Drawing, moved } from './piece'
import type { Goods, Recipe, View } from './recipe'
import { scarf } from './scarf'
import { scenes } from './scenes'
import { shoes } from './shoes'
import { tops } from './tops'
import { bottoms } from './trousers'
import { views } from './views'

const accessories = { ...shoes, ...bags }
const standing = { ...accessories, ...scenes }
const drawings: Record<Goods, (recipe: Recipe) => Drawing> = {
  ...tops,
  ...knitwear,
  ...dresses,
  ...outerwear,
  ...bottoms,
  scarf,
  ...standing,
}

/**
 * Where long and short garments hang, so that a square thumbnail shows them whole. In steps of an eighth the cloth's
 * tiles stay whole pixels, which draws them twice as fast.
 */
const places: Partial<Record<Goods, string>> = {
  dress: 'translate(75 60) scale(.875)',
  slipdress: 'translate(75 70) scale(.875)',
  coat: 'translate(75 60) scale(.875)',
  skirt: 'translate(75 150) scale(.875)',
  scarf: 'translate(75 120) scale(.875)',
  trousers: 'translate(150 240) scale(.75)',
  jeans: 'translate(150 240) scale(.75)',
  shorts: 'translate(-150 170) scale(1.25)',
}

/** Seen from above or on the wall, whatever the goods. */
const WITHOUT_FLOOR: View[] = ['detail', 'colours', 'sizes']

function draw(recipe: Recipe) {
  const goods = cutFrom(recipe.pattern, recipe.colour, drawings[recipe.goods](recipe))
  const place = places[recipe.goods]
  return place ? moved(place, goods) : goods
}

const glossOf = ({ goods, pattern }: Recipe) => {
  if (goods in accessories) return pattern === 'leather' ? 0.7 : 0.35
  return goods === 'puffer' ? 0.25 : 0
}

/** A JPEG, 1600 pixels high. */
export async function drawGoods(recipe: Recipe): Promise<Buffer> {
  const isStanding = recipe.goods in standing
  const hasFloor = isStanding && !WITHOUT_FLOOR.includes(recipe.view)
  const seen = views[recipe.view](recipe, draw, isStanding)
  // A square has room to come closer, but not to what stands high on its box.
  const isCloser = recipe.isSquare && recipe.view !== 'folded'
  const goods = isCloser ? moved('translate(-150 -200) scale(1.25)', seen) : seen
  const picture = await photograph({
    ...goods,
    look: ground(recipe.background, recipe.colour, hasFloor) + goods.look,
    isSquare: recipe.isSquare ?? false,
    distance: hasFloor ? 0 : 50,
    gloss: glossOf(recipe),
    isSoft: !isStanding && recipe.view !== 'sizes',
  })
  return picture.jpeg({ quality: 86 }).toBuffer()
}

/** A JPEG of 480 × 480 pixels. */
export async function drawAvatar(seed: number): Promise<Buffer> {
  const picture = await photograph({ ...portrait(seed), isSquare: false, distance: 50, gloss: 0, isSoft: false })
  return picture.extract({ left: 0, top: 0, width: 1200, height: 1200 }).resize(480).jpeg({ quality: 90 }).toBuffer()
}
