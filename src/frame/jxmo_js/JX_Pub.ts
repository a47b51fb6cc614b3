import { actionSheet, alert } from '@/platform/dialogs'
import { showLogs } from '../a_js'

export {
  fn_hebing_json,
  fn_json_length,
  getNow_timestamp as fn_getNow_timestamp,
  isEmptyString as fn_isEmptyString,
} from '../a_js'
export * from './floating'
export * from './openers'
export * from './payment'
export * from './pictures'
export * from './texts'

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
  Object.assign(target, structuredClone(source))

export const fn_push_json = (a: unknown, b: unknown) => [{}, a, b].filter((part) => part !== '')

/** Call it in a tap: phones show their keyboard for nothing less. */
export function fn_open_soft_keypad(input: HTMLElement) {
  input.focus()
}
