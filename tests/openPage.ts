import type { Page } from '@playwright/test'

/** Opens a page over the launch screen, for what lies behind doors that the test is not about. */
export const openPage = (page: Page, name: string, args: Record<string, unknown>) =>
  page.evaluate(
    ([name, args]) => {
      // The client keeps its screens to itself; the first one hangs in what it has drawn.
      // eslint-disable-next-line @typescript-eslint/no-explicit-any
      const app = document.querySelector('#app') as any
      const launch = app._vnode.component.subTree.children[0].children[0].props.screen
      const screen = new launch.constructor(name, name, args, {}, { parent: launch })
      launch.children.push(screen)
      screen.show('none')
    },
    [name, args] as const,
  )
