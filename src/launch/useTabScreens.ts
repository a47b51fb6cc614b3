import { ref } from 'vue'
import { type Animation, type Command, screens, type ScreenStyle, useScreen } from '@/platform/screens'

/** Between the header and the tab bar. */
const TAB_STYLE: ScreenStyle = {
  top: 'calc(var(--title-bar) + var(--status-bar))',
  bottom: 'calc(var(--tab-bar) + var(--home-bar))',
}

/** The screens that stand in this one as its tabs, each under its page's name. One of them shows at a time. */
export function useTabScreens() {
  const screen = useScreen()
  /** The page of the tab that shows. */
  const shown = ref<string>()

  /** Another launch screen may have a tab of the same name. */
  const find = (page: string) => screen.children.find((tab) => tab.id === page && !tab.isClosed)

  const create = (page: string, args: Command) =>
    screens.create({ id: page, page, args, style: TAB_STYLE, parent: screen })

  function show(page: string, animation: Animation = 'none') {
    if (page === shown.value) return
    const before = shown.value && find(shown.value)
    find(page)?.show(animation, 300)
    if (before) {
      // It would leave as it has come.
      before.look.animation = 'none'
      before.hide()
    }
    shown.value = page
  }

  function closeAll() {
    for (const tab of [...screen.children]) tab.close()
    shown.value = undefined
  }

  return { shown, find, create, show, closeAll }
}
