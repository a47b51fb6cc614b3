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
export { saveMarkedPictures as fn_copy_and_download_onebyone } from '@/forwarding/markedPictures'
export * from '@/legacy/texts'
export { cleaned as fn_deal_inputed_str } from '@/server/values'

export const isDebug = true
export const fn_showLog = (text: string) => {
  if (isDebug) showLogs(text)
}

export const fn_showAlert = (_title: string, message: string) => alert(message)

/** Gives true for the first answer; for the second, and without one, false. */
export const fn_show_confirm = async ({ yesTitle, noTitle }: { yesTitle: string; noTitle: string }) =>
  (await actionSheet([yesTitle, noTitle], { title: '请选择' })) === 0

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
}

/** Back to the tabs, whatever lies over them. */
export const fn_goto_tab0 = () => screens.launch?.show('none')

/** Copies an item's text and saves its pictures with their watermark. Gives whether every picture is saved. */
export async function fn_copy_and_download_with_shuiyin(
  item: MarkedItem & { sp_desc: string },
  signal?: AbortSignal,
): Promise<boolean> {
  // Phones allow copying only while a tap is fresh.
  if (item.sp_desc) await copyText(item.sp_desc)
  const pictures = await getMarkedPictures(item, signal)
  return pictures !== undefined && (await saveMarkedPictures(pictures, signal)).length === 0
}
