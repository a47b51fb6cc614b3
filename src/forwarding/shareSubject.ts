import type { Sharing } from '@/pages'
import { cachePath, fetchOnce } from '@/pictures/cache'
import { showAlert1 } from '@/platform/dialogs'
import type { ShareMessage } from '@/platform/share'
import { store } from '@/platform/store'

interface Subject {
  href: string
  title: string
  content: string
}

export function subjectOf(params: Sharing): Subject {
  const { share_what, yqs_url = '', msg_title = '', msg_content = '', share_url_of_sp = '', sp_desc = '' } = params
  if (share_what === 'share_yaoqing') {
    return {
      href: `${yqs_url}&tt=${Date.now()}`,
      title: decoded(msg_title),
      content: decoded(msg_content),
    }
  }
  if (share_what === 'share_tuijian') {
    return { href: share_url_of_sp, title: `${store.get('userNickName')} 的推荐`, content: sp_desc }
  }
  return { href: '', title: '', content: '' }
}

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    // A percent sign that somebody has typed.
    return text
  }
}

export const APP_ICON = 'images/icons/144x144.png'

/** Gives the picture that goes with the link, a path on this phone or an address; "" without one. */
export async function pictureOf({ share_what, ...sharing }: Sharing, signal: AbortSignal): Promise<string> {
  // An older script opens the panel with what a server has sent it: that may be a number.
  const share_pic = String(sharing.share_pic ?? '')
  const isInvitation = share_what === 'share_yaoqing'
  if (isInvitation && share_pic === 'logo') return APP_ICON
  if (isInvitation && !share_pic.startsWith('http://')) return share_pic
  if (!isInvitation && (share_what !== 'share_tuijian' || !share_pic)) return ''
  try {
    await fetchOnce(share_pic, { signal })
    return cachePath(share_pic)
  } catch {
    if (!isInvitation) return ''
    if (!signal.aborted) showAlert1('图片下载失败，请重新试一下')
    return APP_ICON
  }
}

export type Scene = 'WXSceneSession' | 'WXSceneTimeline'

export function messageOf({ href, title, content }: Subject, picture: string, scene: Scene): ShareMessage {
  const message = { extra: { scene }, content, thumbs: [picture], pictures: [picture] }
  if (!title && !content) return message
  // The timeline shows nothing but the title.
  return { ...message, href, title: scene === 'WXSceneTimeline' ? `${title} ${content}` : title }
}
