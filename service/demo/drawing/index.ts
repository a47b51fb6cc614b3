import { portrait } from './avatar'
import { bags } from './bags'
import { dresses } from './dresses'
import { cutFrom } from './fabrics'
import { ground } from './grounds'
import { photograph } from './light'
import { knitwear } from './knitwear'
import { outerwear } from './outerwear'
import { moved, type Drawing } from './piece'
import type { Goods, Recipe, View } from './recipe'
import { scarf } from './scarf'
import { scenes } from './scenes'
import { shoes } from './shoes'
import { tops } from './tops'
import { bottoms } from './trousers'
import { views } from './views'

const accessories = { ...shoes, ...bags }
const standing = { ...accessories, ...scenes }
const drawings: Record<Goods, (recipe: Recipe) => Drawing> = { ...tops, ...knitwear, ...dresses, ...outerwear, ...bottoms, scarf, ...standing }

/** Where long and short garments hang, so that a square thumbnail shows them whole. */
const places: Partial<Record<Goods, string>> = {
  dress: 'translate(84 75) scale(.86)',
  slipdress: 'translate(84 85) scale(.86)',
  coat: 'translate(84 75) scale(.86)',
  skirt: 'translate(60 130) scale(.9)',
  scarf: 'translate(84 130) scale(.86)',
  trousers: 'translate(120 200) scale(.8)',
  jeans: 'translate(120 200) scale(.8)',
  shorts: 'translate(-120 180) scale(1.2)',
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
  const goods = recipe.isSquare ? moved('translate(-120 -160) scale(1.2)', seen) : seen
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
