import sharp from 'sharp'
import { expect, test } from 'vitest'
import { catalogue } from '../catalogue'
import { drawGoods } from '.'

test('every kind of goods and every view that the catalogue asks for can be drawn', async () => {
  const recipes = Object.values(catalogue).flatMap((items) => items.flatMap(({ pictures }) => pictures))
  const kinds = new Map([
    ...recipes.filter(({ view }) => view === 'front').map((recipe) => [recipe.goods, recipe] as const),
    ...recipes.map((recipe) => [recipe.view, recipe] as const),
  ])
  await Promise.all(
    [...kinds.values()].map(async (recipe) =>
      expect(await sharp(await drawGoods(recipe)).metadata()).toMatchObject({ width: 1200, height: 1600, format: 'jpeg' }),
    ),
  )
}, 60_000)
