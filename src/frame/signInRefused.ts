import { toast } from '@/platform/dialogs'
import * as a_js from './a_js'

/** The user is told why, and nobody is signed in. */
export function signInRefused({ msg }: { msg: string }) {
  toast(msg)
  a_js.clearUserInfo()
  a_js.clearAuthTmpInfo()
}
