/** What counts as empty in forms and replies. Blanks are text. */
export function isEmptyString(value: unknown): boolean {
  return typeof value !== 'string' || ['', 'nan', 'null', 'undefined'].includes(value.toLowerCase())
}

/** A consignee's field as it is stored: one blank where there were many, and line breaks. */
export const cleaned = (text: string) => text.trim().replace(/\s+/g, ' ')

/** "13812345678" → "138*****78" */
export const hideMiddleMobile = (mobile: string) => `${mobile.slice(0, 3)}*****${mobile.slice(9)}`

export const formatShengriDate = (year: unknown, month: unknown, day: unknown) => `${year}-${month}-${day}`
