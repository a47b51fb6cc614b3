import { alert } from './dialogs'

export const showLogs = (x: unknown) => console.log(x)

export const showAlert1 = (text: string) => alert(text, { title: '提示', button: '确定' })
export const showMyAlert1 = (text: string) => alert(text, { title: '提示', button: 'OK' })
