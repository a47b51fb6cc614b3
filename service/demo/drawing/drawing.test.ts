/*
 * Renders real JPEGs through drawGoods and drawAvatar and checks their size, format and variety.
 * The recipes start from one shared base and vary only in goods or view, and each picture is
 * shrunk to a tiny grey thumbnail before it is compared with the rest. The comparison returns the
 * names of matching pairs, so a failing test shows which pictures look the same.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { drawAvatar, drawGoods } from '.'
import type { Goods, Recipe, View } from './recipe'

/**
 * A Record rather than a list, so that type checking fails when a name is added to Goods but not
 * here.
 */
const GOODS: Record<Goods, true> = {
  dress: true,
  slipdress: true,
  skirt: true,
  blouse: true,
  tshirt: true,
  shirt: true,
  knit: true,
  cardigan: true,
  hoodie: true,
  coat: true,
  puffer: true,
  jacket: true,
  trousers: true,
  jeans: true,
  shorts: true,
  scarf: true,
  sneaker: true,
  loafer: true,
  maryjane: true,
  heel: true,
  boot: true,
  sandal: true,
  handbag: true,
  crossbody: true,
  tote: true,
  backpack: true,
  wallet: true,
  shopfront: true,
  interior: true,
  shelves: true,
  rail: true,
  rolls: true,
  fabrics: true,
  sewing: true,
  packing: true,
  parcels: true,
}
const VIEWS: Record<View, true> = { front: true, back: true, detail: true, folded: true, colours: true, sizes: true }

const recipe: Recipe = {
  goods: 'dress',
  colour: '#a8503f',
  pattern: 'plain',
  view: 'front',
  background: 'studio',
  others: ['#7d94ad'],
  seed: 1,
}

/** Decodes a picture of the right size, and gives it small. */
async function seen(jpeg: Buffer) {
  expect(await sharp(jpeg).metadata()).toMatchObject({ width: 1200, height: 1600, format: 'jpeg' })
  return sharp(jpeg).resize(30, 40).greyscale().raw().toBuffer()
}

/** Names the pictures that show the same: at no place do they differ by a clear step of grey. */
async function alike(recipes: Recipe[]) {
  const pictures = await Promise.all(
    recipes.map(async (each) => ({ name: `${each.goods} ${each.view}`, small: await seen(await drawGoods(each)) })),
  )
  // A picture meets only those after it, so each pair is compared once: 36 goods give 630 pairs.
  // One place that differs by 20 or more is enough to tell two pictures apart.
  return pictures.flatMap((one, index) =>
    pictures
      .slice(index + 1)
      .filter(({ small }) => small.every((grey, at) => Math.abs(grey - one.small[at]!) < 20))
      .map(({ name }) => `${one.name} = ${name}`),
  )
}

test('all kinds of goods are drawn, and none looks like another', async () => {
  expect(await alike(Object.keys(GOODS).map((goods) => ({ ...recipe, goods: goods as Goods })))).toEqual([])
}, 60_000)

test.each<Goods>(['shirt', 'skirt', 'boot'])(
  'every view of a %s shows something else',
  async (goods) => {
    expect(await alike(Object.keys(VIEWS).map((view) => ({ ...recipe, goods, view: view as View })))).toEqual([])
  },
  60_000,
)

test('an avatar is a small square', async () => {
  expect(await sharp(await drawAvatar(3)).metadata()).toMatchObject({ width: 480, height: 480, format: 'jpeg' })
})
