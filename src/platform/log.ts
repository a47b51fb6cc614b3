import { alert } from './dialogs'

const DEBUG = false

export const showLogs = (x: unknown) => console.log(x)

/** For developers only. */
export const showAlert = (x: unknown) => {
  if (DEBUG) void alert(String(x))
}

export const showAlert1 = (text: string) => alert(text, { title: '提示', button: '确定' })
export const showMyAlert1 = (text: string) => alert(text, { title: '提示', button: 'OK' })

export function print_array(values: object) {
  for (const [key, value] of Object.entries(values)) {
    if (typeof value === 'object' && value !== null) print_array(value)
    else console.log(`${key} = ${value}`)
  }
}
