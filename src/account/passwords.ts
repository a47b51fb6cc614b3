import { systemName } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import type { UserRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'
import { get_G_CURRENT_VERSION_NAME } from '@/server/settings'
import { clearAuthTmpInfo, clearUserInfo, setUserInfo } from './session'

/** Asks for a session by password. */
export const logIn = (userMobile: string, userPwd: string, expected: Expected<UserRecord>) =>
  send(
    'dtUserLogin_0329',
    { userMobile, userPwd, login_os: systemName(), login_ver: get_G_CURRENT_VERSION_NAME() },
    expected,
  )

interface Form {
  userMobile: string
  userPwd1: string
  userNickName?: string
}

/**
 * Sends a form that sets a password, and signs its user in. The answer to an earlier try may have got lost: then that
 * password lets them in. Gives the server's words; nothing after a failure, of which the user has been told.
 */
export async function setPassword(
  { userMobile, userPwd1, userNickName }: Form,
  sendForm: (expected: Expected<UserRecord>) => Promise<UserRecord | undefined>,
): Promise<string | undefined> {
  let session: UserRecord | undefined

  async function isDone() {
    session = await logIn(userMobile, userPwd1, { refused: false, failed: false })
    // At a registration, another name means that the account was there before.
    return session !== undefined && (userNickName ?? session.userNickName) === session.userNickName
  }

  function refused({ msg }: UserRecord) {
    toast(msg || '网络连接故障, 重新试一下')
    clearUserInfo()
    clearAuthTmpInfo()
  }

  const reply = await sendForm({ isDone, refused })
  if (!reply) return
  setUserInfo(session ?? reply)
  return reply.msg ?? ''
}
