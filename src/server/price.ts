/** How people shorten a price: "1.5万", "3k". */
const UNITS: Record<string, number> = { 万: 10_000, w: 10_000, 千: 1000, k: 1000 }

/**
 * A price as people type it, as a plain number: "1,299" is "1299", "￥12元" is "12", "1.5万" is "15000". Gives "" where
 * there is none, or what it is isn't sure.
 */
export function priceIn(typed: unknown): string {
  const text = String(typed)
    .normalize('NFKC')
    .replace(/[¥\s]|,(?=\d{3})/g, '')
    .toLowerCase()
  const [, digits = '', unit = '', rest = ''] = /^(\d*\.?\d+)([万千]|[wk](?![a-z]))?(\d?)/.exec(text) ?? []
  if (unit && rest) return ''
  const price = unit ? String(Math.round(Number(digits) * UNITS[unit]! * 100) / 100) : digits
  return Number(price) > 0 && Number(price) < Infinity ? price : ''
}

/** Nothing but a number: "1,299", "￥59.50 元". */
const NUMBER = /^¥?\s*\d+(,\d{3})*(\.\d+)?\s*元?$/

/**
 * A price or stock goes as a plain number. One that says more goes as it was typed, such as "99起", unless others would
 * read another number: to them "1,299起" is 1.
 */
export function numberToSend(typed: string): string {
  const number = priceIn(typed)
  const isPlain = NUMBER.test(typed.normalize('NFKC').trim())
  return number && (isPlain || Number.parseFloat(typed) !== Number(number)) ? number : typed
}

/** What so many pieces cost, without fractions of a cent. */
export const totalOf = (price: string, pieces: number) => (Math.round(100 * Number(price)) * pieces) / 100

/** An amount of money as orders show it: "59.70". */
export const amountOf = (price: string) => Number(priceIn(price)).toFixed(2)
