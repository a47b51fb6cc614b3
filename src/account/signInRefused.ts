import { toast } from '@/platform/dialogs'
import { clearAuthTmpInfo, clearUserInfo } from './session'

/** The user is told why, and nobody is signed in. */
export function signInRefused({ msg }: { msg: string }) {
  toast(msg || '网络连接故障, 重新试一下')
  clearUserInfo()
  clearAuthTmpInfo()
}
