/** "2026-12-22 21:03:05" where the server stands. */
export function fullTime(ms: number): string {
  // The offset is negative east of Greenwich: at UTC+8 it is -480 minutes, so subtracting it adds
  // eight hours, and the UTC text reads as local time.
  const offset = new Date(ms).getTimezoneOffset() * 60_000
  return new Date(ms - offset).toISOString().slice(0, 19).replace('T', ' ')
}

/** "2026-12-22 21:03" */
export const displayTime = (ms: number) => fullTime(ms).slice(0, 16)

export const today = () => fullTime(Date.now()).slice(0, 10)

/** "21:03" today, else "12月22日". */
export function shortTime(ms: number): string {
  const [day, clock] = displayTime(ms).split(' ') as [string, string]
  if (day === today()) return clock
  // Number drops leading zeros: "2026-03-05" becomes "3月5日".
  const [, month, date] = day.split('-').map(Number)
  return `${month}月${date}日`
}
