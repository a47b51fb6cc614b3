/** How older screens open one another: by id, page and command, without the table of pages. */
import { showLogs } from '@/platform/log'
import { type Animation, type Command, type Screen, screens, type ScreenStyle } from '@/platform/screens'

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

const ESCAPED = ['sp_gui_ges_in', 'sp_desc', 'sp_price', 'sp_pic_720_arr', 'spDesc', 'spPrice', 'share_url_of_sp']

/** Scripts hand over an item's texts escaped. Picture addresses also come plainly, with percent signs of their own. */
function withPlainTexts(command?: Command): Command {
  const plain: Command = { ...command }
  for (const name of ESCAPED) {
    const text = unescape(String(plain[name]))
    if (escape(text) === plain[name]) plain[name] = text
  }
  return plain
}

/** Shows the screen with that id; creates it first when there is none. */
export function openScreen({ id, page, style, animation, duration, command, tellExisting }: Opening) {
  const told = withPlainTexts(command)
  const existing = screens.find(id)
  showLogs(`${existing ? '已经创建' : '还没有创建'}::${id}`)
  if (existing && tellExisting) existing.fire(told)
  const screen = existing ?? screens.create({ id, page, style, args: told })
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

/** Shows a screen that bears its page's name, and tells it the command. */
export const openTold = (page: string, duration: number, command: Command) =>
  openScreen({ id: page, page, animation: 'pop-in', duration, command, tellExisting: true })

export const fn_open__user_shop_page = ({ ssid, shop_userid }: { ssid: string; shop_userid: string | number }) =>
  openTold('tab-2-myshop', 300, { dt: 'refresh', ssid, shop_userid: String(shop_userid) })

export const fn_open__shangpin_detail_page = ({ dw, spId }: { dw: string; spId: string | number }) =>
  openTold('shop_sp_detail', 200, { dt: 'refreshNowX', dw, spId: String(spId) })

const floater =
  (height?: number) =>
  (
    params_: Command | undefined,
    handle: Screen | null | undefined,
    closed: () => void,
    page: string,
  ): Screen | undefined => {
    if (handle) return
    const screen = screens.create({
      id: page,
      page,
      style: { background: 'transparent', ...(height && { height, bottom: 0 }) },
      // Pickers look for their title beside the command.
      args: { params_: withPlainTexts(params_), tipTitle: params_?.tipTitle, dt: 'showFloatInit' },
    })
    screen.on('close', closed)
    screen.show('fade-in', 300)
    return screen
  }

/**
 * Lays a page over everything and tells it `params_`. Gives its screen: the caller keeps that as `handle` until `closed`
 * is called, so that a second tap opens nothing.
 */
export const fn_show_floatDiv = floater()
/** Lays a strip at the foot of the phone. */
export const fn_show_float_zhifu_shengji__Div = floater(70)
