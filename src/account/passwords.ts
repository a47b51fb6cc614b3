import { systemName } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import type { FieldsOf } from '@/server/commands'
import { isSameText } from '@/server/isSameText'
import type { ServerReply, UserRecord } from '@/server/records'
import { type Expected, send } from '@/server/send'
import { VERSION_NAME } from '@/server/version'
import { clearAuthTmpInfo, clearUserInfo, setUserInfo } from './session'

/** Asks for a session by password. */
export const logIn = (userMobile: string, userPwd: string, expected: Expected<UserRecord>) =>
  send('dtUserLogin_0329', { userMobile, userPwd, login_os: systemName(), login_ver: VERSION_NAME }, expected)

interface Form {
  userMobile: string
  userPwd1: string
  userNickName?: string
}

/** Whose password was sent last without an answer, and which: it may be theirs by now. */
let unanswered = ''

/**
 * Sends a form that sets a password. It may be refused since an earlier try has worked whose answer got lost: then that
 * password lets its user in, and their session takes the answer's place. Nothing else is found out that way, since a few
 * wrong passwords lock the account.
 */
export async function sendPassword<Reply extends ServerReply>(
  { userMobile, userPwd1, userNickName }: Form,
  tellFailure: () => unknown,
  sendForm: (expected: Pick<Expected<Reply>, 'isDone' | 'failed'>) => Promise<Reply | undefined>,
): Promise<Reply | UserRecord | undefined> {
  const sent = `${userMobile} ${userPwd1}`
  let session: UserRecord | undefined

  async function isDone() {
    if (unanswered !== sent) return false
    session = await logIn(userMobile, userPwd1, { refused: () => void (unanswered = ''), failed: false })
    // At a registration, another name means that the account was there before.
    return session !== undefined && isSameText(session.userNickName, userNickName)
  }

  function failed() {
    unanswered = sent
    tellFailure()
  }

  const reply = await sendForm({ isDone, failed })
  return reply && session ? { ...session, msg: '' } : reply
}

/**
 * Sends a form that sets a password and signs its user in. Whoever has left the form is only told: they may be somebody
 * else by now. Gives the server's words; nothing after a failure, of which the user has been told.
 */
export async function setPassword<Name extends 'userReg133' | 'userResetPwd'>(
  name: Name,
  form: FieldsOf<Name>,
  life: AbortSignal,
  tellFailure: () => unknown,
): Promise<string | undefined> {
  function refused({ msg }: UserRecord) {
    toast(msg || '网络连接故障, 重新试一下')
    if (life.aborted) return
    clearUserInfo()
    clearAuthTmpInfo()
  }

  const session = await sendPassword<UserRecord>(form, tellFailure, (expected) =>
    send(name, form, { ...expected, refused }),
  )
  if (!session) return
  if (!life.aborted) setUserInfo(session)
  return session.msg ?? ''
}
