import { screens } from './screens'

/** Has a page there before its screen opens. A page that can't be loaded now is loaded then. */
export async function loadScript(page: string) {
  await screens.load(page)?.catch(() => {})
}
