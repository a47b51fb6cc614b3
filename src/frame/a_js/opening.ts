import { type Animation, type Command, type ScreenStyle, screens } from '@/platform/screens'
import { showLogs } from './log'

interface Opening {
  id: string
  page: string
  style?: ScreenStyle
  animation?: Animation
  duration?: number
  /** What a new screen is created with. */
  command?: Command
  /** Sends the command to a screen that exists already, too. Without it, that one shows what it showed before. */
  tellExisting?: boolean
}

/** Shows the screen with that id; creates it first when there is none. */
export function openScreen({ id, page, style, animation, duration, command = {}, tellExisting }: Opening) {
  const existing = screens.find(id)
  showLogs(`${existing ? '已经创建' : '还没有创建'}::${id}`)
  if (existing && tellExisting) existing.fire(command)
  const screen = existing ?? screens.create({ id, page, style, args: command })
  screen.show(animation, duration)
  return screen
}

type Opener = (
  id: string,
  page: string,
  style: ScreenStyle,
  animation: Animation,
  duration: number | string,
  command: Command,
  callback?: () => void,
) => void

const opener =
  (tellExisting: boolean): Opener =>
  (id, page, style, animation, duration, command, callback) => {
    openScreen({ id, page, style, animation, duration: Number(duration), command, tellExisting })
    try {
      callback?.()
    } catch {
      // The screen is open whatever becomes of the caller's own step.
    }
  }

export const open_webview_by_id_or_create_new__with_params__with_ani = opener(false)
export const open_webview_by_id_or_create_new__with_params__with_ani_0417 = opener(false)
export const open_webview_by_id_or_create_new__with_params__with_ani_____fire_inparam = opener(true)

export const open_webview_by_id_or_create_new__with_params = (
  id: string,
  page: string,
  style: ScreenStyle,
  command: Command,
) => {
  openScreen({ id, page, style, command, tellExisting: true })
}

export function gotoLogin() {
  screens.fire('login', { dt: 'loadAuthThird' })
  openScreen({ id: 'login', page: 'login' })
}
