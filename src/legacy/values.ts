import { alert } from '@/platform/dialogs'
import { isEmptyString } from '@/server/values'

export const isEmptyString_return_str = (value: unknown) =>
  isEmptyString(value) ? '' : (value as string).toLowerCase()

export const getNow_timestamp = () => Date.now()
export const getNow_timestamp_GMT = getNow_timestamp

/** The file name's ending with its dot, "" without one. */
export const get_suffix = (name: string) => /\.[^.]*$/.exec(name)?.[0] ?? ''

/** Without the characters that are easily taken for one another. */
const LETTERS = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz2345678'

export const random_string = (length?: number) =>
  Array.from({ length: length || 32 }, () => LETTERS[Math.floor(Math.random() * LETTERS.length)]).join('')

export const fn_add_json = (a: object, b: object) => ({ lists: a, ...b })

/** A new record with the fields of both. Where both have one, the second's value stands in the first's place. */
export const fn_hebing_json = <A extends object, B extends object>(a: A, b: B): Omit<A, keyof B> & B => ({ ...a, ...b })

export const fn_json_length = (record: object) => Object.keys(record).length

export const removePx = (value: unknown) =>
  typeof value === 'string' ? value.trim().toLowerCase().replace('px', '') : ''

let ownCategories: unknown[] = []
export const get_G_JSON_MY_FENLEI = () => ownCategories
export const set_G_JSON_MY_FENLEI = (list: unknown[]) => {
  ownCategories = list
}

const DEBUG = false

/** For developers only. */
export const showAlert = (x: unknown) => {
  if (DEBUG) void alert(String(x))
}

export function print_array(values: object) {
  for (const [key, value] of Object.entries(values)) {
    if (typeof value === 'object' && value !== null) print_array(value)
    else console.log(`${key} = ${value}`)
  }
}
