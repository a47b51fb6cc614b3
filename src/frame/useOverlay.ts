import { type Animation, type Mask, type NewScreen, type Screen, screens, useScreen } from '@/platform/screens'

interface Overlay extends Pick<NewScreen, 'id' | 'page' | 'style' | 'args'> {
  mask?: Mask
  animation?: Animation
}

/**
 * The one screen that the launch screen has laid over itself. While there is one, no other opens; a tap beside it
 * closes it, and however it closes, mask and place are free again. Nothing opens over a screen that has been left.
 */
export function useOverlay() {
  const screen = useScreen()
  let current: Screen | undefined

  function open({ mask = 'dim', animation = 'fade-in', ...overlay }: Overlay) {
    if (current || screen.isClosed) return
    const opened = screens.create({
      ...overlay,
      style: { background: 'transparent', ...overlay.style },
      opener: screen,
    })
    current = opened
    screen.look.mask = mask
    opened.on('close', () => {
      current = undefined
      screen.look.mask = 'none'
    })
    opened.show(animation, 150)
  }

  const close = () => current?.close()
  screen.on('maskclick', close)
  return { open, close }
}
