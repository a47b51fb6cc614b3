import { APP_ICON } from '@/forwarding/shareSubject'
import { isAuthorised, shares_g } from '@/forwarding/sharing'
import { actionSheet, alert, toast } from '@/platform/dialogs'
import type { ShareMessage, ShareService } from '@/platform/share'

export { copyText as copyToClip, copyText as copyToClipIOS, copyText as copyToClipAI } from '@/platform/clipboard'

/** Lets the user share a link with a friend or on the timeline. `pictures`: addresses joined by "||". */
export async function shareHref_g(url: string, pictures: string, text: string) {
  const service = shares_g?.weixin
  if (!service?.nativeClient) return void alert('当前环境无法支持分享链接操作!')
  const scenes = ['WXSceneTimeline', 'WXSceneSession']
  const scene = scenes[await actionSheet(['微信朋友圈', '微信好友'], { title: '分享链接' })]
  if (scene) await shareAction_g(service, scene, url, pictures.split('||')[0], text)
}

export async function shareAction_g(service: ShareService, scene: string, url: string, picture = '', text = '') {
  const shown = [picture || APP_ICON]
  if (!(await isAuthorised(service))) return
  await shareMessage_g(
    { extra: { scene }, href: url, title: text, content: text, thumbs: shown, pictures: shown },
    service,
  )
}

export async function shareMessage_g(message: ShareMessage, service: ShareService) {
  const shared = await service.send(message)
  if (shared === 'saved') toast('文字内容已复制到剪贴板')
  else toast(`分享到"${service.description}"${shared === 'shared' ? '成功！ ' : '失败 '}`)
}
