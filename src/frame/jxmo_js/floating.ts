import { type Screen, screens } from '@/platform/screens'

/**
 * Lays a page over everything, with what it is told as `args.params_`. Opens once: while it is there, a second tap opens
 * nothing and gets nothing. Listen to the screen's "close" to learn when it has gone.
 */
export function fn_show_floatDiv(page: string, params_: Record<string, unknown>): Screen | undefined {
  if (screens.find(page)) return
  const screen = screens.create({
    id: page,
    page,
    style: { background: 'transparent' },
    args: { params_, dt: 'showFloatInit' },
  })
  screen.show('fade-in', 300)
  return screen
}
