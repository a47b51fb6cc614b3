/** How people shorten a price: "1.5万", "3k". */
const UNITS: Record<string, number> = { 万: 10_000, w: 10_000, 千: 1000, k: 1000 }

/**
 * A price or stock as people type it, as a plain number: "1,299" is "1299", "￥12元" is "12", "1.5万/件" is "15000". Gives
 * "" where there is none, or what it is isn't sure: "59千克装" is a weight, "18K金 299" begins with one.
 */
export function priceIn(typed: unknown): string {
  const text = String(typed)
    .normalize('NFKC')
    .replace(/¥|件\s*$|,(?=\d{3})/g, '')
    .toLowerCase()
  // What follows says what it is the price of.
  const [price = ''] = text.split(/[元起/]/)
  const [, digits = '', unit = ''] = /^\s*(\d*\.?\d+)(?:\s*([万千wk])\s*$)?/.exec(price) ?? []
  if (!unit && /\d\s*[万千wk件]|\d\s+\d/.test(price)) return ''
  const number = unit ? String(Math.round(Number(digits) * UNITS[unit]! * 100) / 100) : digits
  return Number(number) > 0 && Number(number) < Infinity ? number : ''
}

/** Nothing but a number: "1,299", "￥59.50 元", "1.5万". */
const NUMBER = /^¥?\s*\d+(,\d{3})*(\.\d+)?\s*[万千wk]?\s*[元件]?$/i

/** A price or stock goes as a plain number. One that says more goes as it was typed: "10万起". */
export const numberToSend = (typed: string) => (NUMBER.test(typed.normalize('NFKC').trim()) && priceIn(typed)) || typed

/** What so many pieces cost, without fractions of a cent. */
export const totalOf = (price: string, pieces: number) => (Math.round(100 * Number(price)) * pieces) / 100

/** An amount of money as orders show it: "59.70". */
export const amountOf = (price: string) => Number(priceIn(price)).toFixed(2)
