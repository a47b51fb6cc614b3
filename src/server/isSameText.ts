/** Emoji and rare letters: of four bytes each, which older databases don't take. */
const LONG = /[\u{10000}-\u{10ffff}]/gu
/** What servers write in their own way, or put where a sign was. */
const SIGNS = /(<|&lt;)br\s*\/?(>|&gt;)|&(#?\w+;)+|[\s&<>"'?]/gi

/** The letters and digits of a text. One without any is compared by its other signs. */
function contentOf(text: string) {
  const signs = text.replace(SIGNS, '')
  return signs.replace(/[^\p{L}\p{N}]/gu, '') || signs
}

/**
 * Whether a server has made `stored` out of what was sent. It may trim a text, write it as markup, drop its emoji or end it
 * at the first one, and fill in what was sent empty.
 */
export function isSameText(stored: unknown, sent: unknown): boolean {
  const text = String(sent ?? '')
  const kept = [text, text.replace(LONG, ''), text.split(LONG)[0]!]
  return !text || kept.some((one) => contentOf(one) === contentOf(String(stored ?? '')))
}
