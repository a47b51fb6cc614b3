import { isIOS } from '@/platform/device'

/** For an amount that stands in its field already: what is typed after a tap takes its place. */
export function replaceWhole({ target: field }: FocusEvent) {
  if (!(field instanceof HTMLInputElement)) return
  // An iPhone puts its cursor there only after this event.
  if (isIOS()) setTimeout(() => field.select())
  else field.select()
}
