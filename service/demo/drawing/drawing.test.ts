import sharp from 'sharp'
import { expect, test } from 'vitest'
import { drawAvatar, drawGoods } from '.'
import type { Goods, Recipe, View } from './recipe'

const GOODS: Record<Goods, true> = {
  dress: true, blouse: true, tshirt: true, shirt: true, knit: true, coat: true, trousers: true, skirt: true, jeans: true, scarf: true,
  sneaker: true, loafer: true, heel: true, boot: true, sandal: true, handbag: true, tote: true, backpack: true, wallet: true,
  shopfront: true, rail: true, parcels: true, fabrics: true,
}
const VIEWS: Record<View, true> = { front: true, back: true, detail: true, folded: true, colours: true, sizes: true }

const recipe: Recipe = { goods: 'dress', colour: '#a8503f', pattern: 'plain', view: 'front', background: 'studio', others: ['#7d94ad'], seed: 1 }

/** Decodes a picture of the right size, and gives it small. */
async function seen(jpeg: Buffer) {
  expect(await sharp(jpeg).metadata()).toMatchObject({ width: 1200, height: 1600, format: 'jpeg' })
  return sharp(jpeg).resize(30, 40).greyscale().raw().toBuffer()
}

const average = (steps: number[]) => steps.reduce((sum, step) => sum + step) / steps.length
const greatest = (steps: number[]) => Math.max(...steps)

/** Measures the grey steps between every two pictures. */
async function expectAllDifferent(recipes: Recipe[], measure: (steps: number[]) => number, least: number) {
  const pictures = await Promise.all(recipes.map(async (each) => ({ name: `${each.goods} ${each.view}`, small: await seen(await drawGoods(each)) })))
  const alike = pictures.flatMap((one, index) =>
    pictures.slice(index + 1).filter(({ small }) => measure([...small].map((grey, at) => Math.abs(grey - one.small[at]!))) < least).map(({ name }) => `${one.name} = ${name}`),
  )
  expect(alike).toEqual([])
}

test('all kinds of goods are drawn, and none looks like another', async () => {
  await expectAllDifferent(Object.keys(GOODS).map((goods) => ({ ...recipe, goods: goods as Goods })), average, 2)
}, 60_000)

test.each<Goods>(['shirt', 'skirt', 'boot'])('every view of a %s shows something else', async (goods) => {
  await expectAllDifferent(Object.keys(VIEWS).map((view) => ({ ...recipe, goods, view: view as View })), greatest, 20)
}, 60_000)

test('an avatar is a small square', async () => {
  expect(await sharp(await drawAvatar(3)).metadata()).toMatchObject({ width: 480, height: 480, format: 'jpeg' })
})
