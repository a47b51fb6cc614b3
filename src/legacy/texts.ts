/** "12.50" → "¥12.5" */
export const fn_format_RMB_cn = (text: string) => `¥${parseFloat(text)}`

/**
 * Fills "{{name}}" from `data`. A name without a value there stays as it stands; `ofRecord` turns a record into text.
 */
export const replaceTemp = (
  template: string,
  data: Record<string, unknown>,
  ofRecord: (record: object) => unknown = String,
) =>
  template.replace(/\{\{(\w*)\}\}/g, (place, name: string) => {
    const value = Object.hasOwn(data, name) && data[name]
    if (!value) return place
    return String(typeof value === 'object' ? ofRecord(value) : value)
  })

/** "[img address]" → a picture element. Only web addresses become one. */
export const replaceBBcodeImg = (text: string) =>
  text.replace(/\[img\s(\S+)\]/gi, (tag, address: string) =>
    isWebAddress(address) ? `<img src="${escaped(address)}" class="pub_bbcodeImg">` : tag,
  )

const isWebAddress = (address: string) =>
  URL.canParse(address, 'http://here') && /^https?:/.test(new URL(address, 'http://here').protocol)

const escaped = (text: string) => text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`)

/** Reads a record, and only reads it: nothing in the text is run. */
export const fn_strToObj = (text: string) => JSON.parse(text.trim())
