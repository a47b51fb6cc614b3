/*
 * Shows a sheet with two entries and acts on the index chosen; any other result opens nothing.
 */
import { findMerchants, openScanner } from '@/people/openers'
import { actionSheet } from '@/platform/dialogs'
import { oneAtATime } from '@/ui/oneAtATime'

/** Offers the ways to other merchants. */
export const [showLeftMenu] = oneAtATime(async (signal: AbortSignal) => {
  const chosen = await actionSheet(['查找商家', '扫一扫'], { signal })
  if (chosen === 0) findMerchants()
  if (chosen === 1) openScanner()
})
