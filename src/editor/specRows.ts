import { namesIn } from '@/attributes/combinations'
import { priceIn } from '@/server/price'
import type { GuiGeSet } from '@/server/records'
import { type ItemForm, newKey, type SpecRow } from './form'

/** A row for each combination, each with the price and stock that the whole item has so far. */
export const rowsFor = (combinations: GuiGeSet[], { price, stock }: ItemForm): SpecRow[] =>
  combinations.map((combination) => ({ key: newKey(), model: namesIn(combination), combination, price, stock }))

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
