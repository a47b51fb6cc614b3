import { namesIn } from '@/attributes/combinations'
import { priceIn } from '@/server/price'
import type { GuiGeSet } from '@/server/records'
import { type ItemForm, newKey, type SpecRow } from './form'

/** What tells a combination from others, in whatever order its values stand: their numbers, and their words. */
function keysOf({ gg_list }: GuiGeSet) {
  const numbers = gg_list.map(({ gg_zhi_id }) => gg_zhi_id)
  const words = gg_list.map(({ gg_name, gg_zhi_name }) => gg_name + gg_zhi_name)
  return [numbers, words].map((values) => values.sort().join())
}

/** A row for each combination. One that has or had a row keeps its price and stock, others get those of the whole item. */
export function rowsFor(
  combinations: GuiGeSet[],
  form: Pick<ItemForm, 'rows' | 'rowsBefore' | 'price' | 'stock'>,
): SpecRow[] {
  const known = new Map<string, SpecRow>()
  for (const row of [...form.rowsBefore, ...form.rows])
    for (const key of row.combination ? keysOf(row.combination) : []) known.set(key, row)
  return combinations.map((combination) => {
    const row = keysOf(combination).flatMap((key) => known.get(key) ?? [])[0]
    const { price, stock } = row ?? form
    return { key: newKey(), model: namesIn(combination), combination, price, stock }
  })
}

/**
 * What a change of the item's own price or stock makes of its rows': "036.50" becomes "36.5", nothing becomes "0". Gives
 * nothing for what is no number: the rows then keep theirs.
 */
export function forAllRows(typed: string): string | undefined {
  const number = Number(priceIn(typed) || typed)
  return Number.isNaN(number) ? undefined : String(number)
}

/** Fills in what may be left out, and gives the first row that can't be saved, with the reason. */
export function refusalOf(rows: SpecRow[]): { index: number; reason: string } | undefined {
  for (const [index, row] of rows.entries()) {
    if (!row.model.trim()) return { index, reason: `第 ${index + 1} 款型号名称没有填写` }
    if (!priceIn(row.price)) return { index, reason: `第 ${index + 1} 款型号的价格没有填写` }
    if (!row.stock || row.stock === 'NaN') row.stock = '0'
  }
}
