import { gotoLogin } from '@/account/gotoLogin'
import { clearUserInfo } from '@/account/session'
import { getMarkedPictures, type MarkedItem, saveMarkedPictures } from '@/forwarding/markedPictures'
import { copyText } from '@/platform/clipboard'
import { actionSheet, alert } from '@/platform/dialogs'
import { showLogs } from '@/platform/log'
import { screens } from '@/platform/screens'

export {
  fn_hebing_json,
  fn_json_length,
  getNow_timestamp as fn_getNow_timestamp,
  isEmptyString as fn_isEmptyString,
} from '@/a_js'
export { fn_open__shangpin_detail_page, fn_open__user_shop_page, fn_show_floatDiv } from '@/legacy/openers'
export * from '@/legacy/pluginPay'
export * from '@/legacy/texts'
export { cleaned as fn_deal_inputed_str } from '@/server/values'

export const isDebug = true
export const fn_showLog = (text: string) => {
  if (isDebug) showLogs(text)
}

export const fn_showAlert = (_title: string, message: string) => alert(message)

interface Question<Passed> {
  yesTitle: string
  noTitle: string
  yes_callback: (passed: Passed) => void
  /** For the second answer, and without one. */
  no_callback: (passed: Passed) => void
  params_o: Passed
}

export async function fn_show_confirm<Passed>(question: Question<Passed>) {
  const { yesTitle, noTitle, yes_callback, no_callback, params_o } = question
  const isYes = (await actionSheet([yesTitle, noTitle], { title: '请选择' })) === 0
  ;(isYes ? yes_callback : no_callback)(params_o)
}

export const fn_error_return = (msg: string) => ({ xcode: '9999', msg })

/** Puts a copy of every member of `source` into `target`. */
export const service_deepcopy = <A extends object, B extends object>(target: A, source: B): A & B =>
  Object.assign(target, JSON.parse(JSON.stringify(source)))

export const fn_push_json = (a: unknown, b: unknown) => [{}, a, b].filter((part) => part !== '')

/** Call it in a tap: phones show their keyboard for nothing less. */
export function fn_open_soft_keypad(input: HTMLElement) {
  input.focus()
}

export function fn_goto_login() {
  clearUserInfo()
  gotoLogin()
  return true
}

/** Back to the tabs, whatever lies over them. */
export function fn_goto_tab0() {
  screens.launch?.show('none')
  return true
}

/** Saves pictures to the gallery, from `start` on. The caller's waiting dialog makes way for one that says how it goes. */
export async function fn_copy_and_download_onebyone(addresses: string[], start = 0, wait?: { close: () => unknown }) {
  wait?.close()
  await saveMarkedPictures(addresses.map((address, index) => (index < start ? '' : address)))
}

/** An item as a card's buttons hand it on: its texts are escaped. */
type EscapedItem = MarkedItem & { sp_desc: string; sp_pic_720_arr: string }

/** Copies an item's text and saves its pictures, with their watermark where the server gives them one. */
export async function fn_copy_and_download_with_shuiyin({ sp_desc, sp_pic_720_arr, ...item }: EscapedItem) {
  // Phones allow copying only while a tap is fresh.
  if (sp_desc) await copyText(unescape(sp_desc))
  const marked = await getMarkedPictures(item)
  if (marked) await saveMarkedPictures(marked.some(Boolean) ? marked : unescape(sp_pic_720_arr).split('||'))
  // The caller's guards against a second tap, which nobody else opens again.
  else Object.assign(window, { shareto_dealing: 0, if_copy_and_download_with_shuiyin: 'no' })
}
