/*
 * Checks the demo catalogue as data first and then by drawing from it. The data tests gather what
 * is wrong into lists and expect these to be empty, so a failure names all the offending entries
 * at once. The last test judges a drawn picture by how much its colours vary.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { catalogue, type CatalogueItem } from '../catalogue'
import { drawGoods } from '.'
import type { Recipe } from './recipe'

const shops = Object.entries(catalogue)
const items = shops.flatMap(([, published]) => published)

/**
 * Each check returns true when the item is at fault. Only products need a price, since posts and
 * articles carry an empty one: '129.00' passes, '129' and '0.50' fail. Tags may be empty or like
 * '2|3', but not '2|' or '4'. Checks on choices and paragraphs pass when an item has none.
 */
const faults: Record<string, (item: CatalogueItem) => boolean> = {
  'has no picture or more than nine': ({ pictures }) => !pictures.length || pictures.length > 9,
  'has no text': ({ description }) => !description.trim(),
  'has a price that is no decimal': ({ kind, price }) => kind === '1' && !/^[1-9]\d*\.\d\d$/.test(price),
  'has unknown tags': ({ tags }) => !/^([123](\|[123])*)?$/.test(tags),
  'has a paragraph without its picture': ({ paragraphs, pictures }) =>
    !!paragraphs && paragraphs.length !== pictures.length,
  'lacks a row for a colour and size': ({ choices }) =>
    !!choices && choices.rows.length !== choices.colours.length * choices.sizes.length,
  'offers the same choice twice': ({ choices }) =>
    !!choices && [choices.colours, choices.sizes].some((list) => new Set(list).size < list.length),
  "doesn't cost what its first row costs": ({ choices, price }) => !!choices && choices.rows[0]!.price !== price,
}

test('whatever the demo merchants publish is valid', () => {
  // A post has no number and is named by its text instead.
  expect(
    items.flatMap((item) =>
      Object.keys(faults)
        .filter((fault) => faults[fault]!(item))
        .map((fault) => `${item.number || item.description} ${fault}`),
    ),
  ).toEqual([])
})

test.each(shops)('%s publishes everything once', (_, published) => {
  // A post may lack a title, and then its text has to be unique. Comparison stays within one shop.
  const texts = published.map(({ name, description }) => name || description)
  expect(texts.filter((text, index) => texts.indexOf(text) < index)).toEqual([])
  // Empty numbers are dropped, otherwise the posts and articles would count as duplicates of each
  // other.
  const numbers = published.flatMap(({ number }) => number || [])
  expect(new Set(numbers).size).toBe(numbers.length)
})

test('every post and article finds its place among the products', () => {
  const counted = shops.map(([shop, published]) => [
    shop,
    ...['1', '2', '4'].map((kind) => published.filter((item) => item.kind === kind).length),
  ])
  // The mixing drops entries silently when there are more of them than products, which these
  // counts would reveal. For yipin, 14 entries among 48 products go after every third one, which
  // offers 16 places.
  expect(counted).toEqual([
    ['yipin', 48, 10, 4],
    ['nanhu', 30, 6, 0],
    ['zhuanzhuan', 5, 0, 0],
  ])
})

test('the pictures can be drawn: one of each kind of goods, view, cloth and background', async () => {
  const seen = new Set<unknown>()
  const isNew = ({ goods, view, pattern, background, isSquare }: Recipe) =>
    [goods, view, pattern, background, isSquare].filter((part) => !seen.has(part) && seen.add(part)).length > 0
  const recipes = items.flatMap(({ pictures }) => pictures).filter(isNew)
  const plain = await Promise.all(
    recipes.map(async (recipe) => {
      const { channels } = await sharp(await drawGoods(recipe)).stats()
      // The channel that varies most decides. A deviation below 8 means a nearly even surface, and
      // the recipe is reported; the empty list of a good picture vanishes in flat().
      return Math.max(...channels.map(({ stdev }) => stdev)) < 8 ? recipe : []
    }),
  )
  expect(plain.flat()).toEqual([])
}, 60_000)
