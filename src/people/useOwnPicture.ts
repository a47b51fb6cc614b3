import { shallowRef } from 'vue'
import { useObjectUrl } from '@vueuse/core'
import { loadOwnDetail } from '@/account/ownDetail'
import { tellFact } from '@/facts'
import { noWiderThan } from '@/pictures/compress'
import { pickPictures } from '@/pictures/pickPictures'
import { alert, toast, waiting } from '@/platform/dialogs'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { send } from '@/server/send'
import { relayUpload } from '@/server/upload'

type What = 'avatar' | 'promotion'

/** In pixels. */
const WIDEST = { avatar: 1200, promotion: 700 }

/** Where the user's own record has its address. */
const FIELDS = { avatar: 'user_tx', promotion: 'user_weixin_qrpic' } as const

/** The newest choice counts: one before it may still be on its way. */
const newestUpload = { avatar: newestOnly(), promotion: newestOnly() }

/** The user's avatar or promotion picture, and the way to a new one. */
export function useOwnPicture(what: What) {
  const screen = useScreen()
  /** The user's new choice, to be shown in place of the stored picture. */
  const chosen = shallowRef<File>()

  async function choose() {
    const passes = () => [noWiderThan(WIDEST[what], 0.92)]
    for await (const picture of pickPictures({ room: 1, passes, title: '正在准备图片...', signal: screen.signal })) {
      chosen.value = picture
      void replace(picture, newestUpload[what]())
    }
  }

  /** Goes on when the user leaves. */
  async function replace(picture: File, signal: AbortSignal) {
    const wait = waiting('', AbortSignal.any([signal, screen.signal]))
    const isStored = await upload(picture, what, signal)
    wait.close()
    if (signal.aborted) return
    if (!isStored) chosen.value = undefined
    // Without an answer, too, the server may have it.
    const me = await loadOwnDetail({ quietly: true, refused: false, signal })
    if (signal.aborted) return
    if (me && what === 'avatar') store.set('user_tx', me.user_tx)
    tellFact('profileChanged', { now: me && { [FIELDS[what]]: me[FIELDS[what]] } })
  }

  return { chosen, chosenUrl: useObjectUrl(chosen), choose }
}

/** Makes a picture the user's avatar, or the promotion picture. Gives whether it is; the user has been told. */
async function upload(picture: File, what: What, signal: AbortSignal): Promise<boolean> {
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
