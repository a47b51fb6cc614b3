import { type CommandsOf, type PageName, pages, type ScreenOptions } from '@/pages'
import { type Screen, screens, useScreen } from '@/platform/screens'

/**
 * The one screen that another has laid over itself. While there is one, no other opens; a tap beside it closes it, and
 * however it closes, mask and place are free again. Nothing opens over a screen that has been left.
 */
export function overlayOn(screen: Screen) {
  let current: Screen | undefined

  function open<Name extends PageName, Dt extends keyof CommandsOf<Name>>(
    page: Name,
    dt: Dt & string,
    fields: CommandsOf<Name>[Dt],
  ) {
    if (current || screen.isClosed) return
    const { id = page, style, mask = 'dim' }: ScreenOptions = pages[page]
    const opened = screens.create({
      id,
      page,
      args: { ...fields, dt },
      style: { background: 'transparent', ...style },
    })
    current = opened
    screen.look.mask = mask
    opened.on('close', () => {
      current = undefined
      screen.look.mask = 'none'
    })
    opened.show('fade-in', 150)
  }

  const close = () => current?.close()
  screen.on('maskclick', close)
  return { open, close }
}

export const useOverlay = () => overlayOn(useScreen())

export type Overlay = ReturnType<typeof useOverlay>
