import type { Page } from '@playwright/test'
import type { CommandsOf, PageName } from '../src/pages'

type Dt<Name extends PageName> = keyof CommandsOf<Name> & string
// The browser's side of a call gets plain data.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Plain = any

/** The newest screen that bears that id: one that was closed before may still be on its way out. */
export const screenOf = (page: Page, id: string) => page.locator(`[data-screen=${id}]`).last()

/** Opens a page over all others, for what lies behind doors that the test is not about. Gives its screen. */
export async function openPage<Name extends PageName, Command extends Dt<Name>>(
  page: Page,
  name: Name,
  dt: Command,
  fields: CommandsOf<Name>[Command],
  /** Where other screens have to find it. */
  id = 'opened',
) {
  const call: Plain = [name, dt, fields, { id }]
  await page.evaluate(([name, dt, fields, look]) => void window.client.openPage(name, dt, fields, look), call)
  return screenOf(page, id)
}

/** Tells a page's screen something, as another screen would. */
export const tellPage = <Name extends PageName, Command extends Dt<Name>>(
  page: Page,
  name: Name,
  dt: Command,
  fields: CommandsOf<Name>[Command],
) => page.evaluate(([name, dt, fields]) => window.client.tellPage(name, dt, fields), [name, dt, fields] as Plain)
