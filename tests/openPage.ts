import type { Page } from '@playwright/test'

/** The client keeps its screens to itself; the first one hangs in what it has drawn. */
const launchScreen = (page: Page) =>
  page.evaluateHandle(() => {
    // eslint-disable-next-line @typescript-eslint/no-explicit-any
    const app = document.querySelector('#app') as any
    return app._vnode.component.subTree.children[0].children[0].props.screen
  })

/** Opens a page over the launch screen, for what lies behind doors that the test is not about. */
export const openPage = async (page: Page, name: string, args: Record<string, unknown>) =>
  (await launchScreen(page)).evaluate(
    (launch, [name, args]) => {
      const screen = new launch.constructor(name, name, args, {}, { parent: launch })
      launch.children.push(screen)
      screen.show('none')
    },
    [name, args] as const,
  )

/** Sends a command to one of the tabs, as another screen would. */
export const tellTab = async (page: Page, id: string, command: Record<string, unknown>) =>
  (await launchScreen(page)).evaluate(
    (launch, [id, command]) => launch.children.find((tab: { id: string }) => tab.id === id).fire(command),
    [id, command] as const,
  )
