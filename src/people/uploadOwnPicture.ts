import { alert, toast } from '@/platform/dialogs'
import { send } from '@/server/send'
import { relayUpload } from '@/server/upload'

/** Makes a picture the user's avatar, or the promotion picture. Gives whether it is; the user has been told. */
export async function uploadOwnPicture(
  picture: File,
  what: 'avatar' | 'promotion',
  signal: AbortSignal,
): Promise<boolean> {
  const grant = await send('getTokenX_7', what === 'promotion' ? { dw: 'updateUserWxPic' } : {}, {
    failed: () => void alert('网络连接故障, 重新试一下'),
    signal,
  })
  if (!grant) return false
  try {
    await relayUpload(
      [
        ['file', picture],
        ['key', grant.key_name_],
        ['dttype', 'tx'],
        ['token', grant.token],
      ],
      signal,
    )
  } catch {
    if (!signal.aborted) toast('更新失败, 请重试一下')
    return false
  }
  toast('更新成功 ')
  return true
}
