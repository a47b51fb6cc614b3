/** A merchant's notice as shop headers show it. */
export function noticeOf(text?: string | null) {
  if (!text) return ''
  return text.length > 60 ? `${text.slice(0, 60)}...` : text
}
