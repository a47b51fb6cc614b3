const SAFE = /[\w.!~*'()-]/

/** Writes a text as addresses carry it, a byte for each character: the browser's own functions write UTF-8. */
export function URLEncode(text: string): string {
  let encoded = ''
  for (const unit of text.split('')) {
    const code = unit.charCodeAt(0)
    if (unit === ' ') encoded += '+'
    else if (SAFE.test(unit)) encoded += unit
    else if (code < 256) encoded += `%${code.toString(16).toUpperCase().padStart(2, '0')}`
    else {
      // The browser's waits for the user, and needs no promise.
      window.alert(
        `Unicode Character '${unit}' cannot be encoded using standard URL encoding.\n` +
          '(URL encoding only supports 8-bit characters.)\nA space (+) will be substituted.',
      )
      encoded += '+'
    }
  }
  return encoded
}

/** The way back. */
export function URLDecode(text: string): string {
  let decoded = ''
  for (const { 0: found, 1: hex, index } of text.matchAll(/%([\da-f]{2})|[^]/gi)) {
    if (hex) decoded += String.fromCharCode(parseInt(hex, 16))
    else if (found === '%') {
      window.alert(`Bad escape combination near ...${text.slice(index)}`)
      decoded += '%[ERROR]'
    } else decoded += found === '+' ? ' ' : found
  }
  return decoded
}
