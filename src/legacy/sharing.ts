import { APP_ICON } from '@/forwarding/shareSubject'
import { CHOOSER, isAuthorised, pictureShareOf, sharePicture, timelineIntent } from '@/forwarding/sharing'
import { isANDROID } from '@/platform/device'
import { actionSheet, alert, showAlert1, toast } from '@/platform/dialogs'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import { getShareServices, handOver, type ShareMessage, type ShareService } from '@/platform/share'
import type { Overlay } from '@/ui/useOverlay'

export { copyText as copyToClip, copyText as copyToClipIOS, copyText as copyToClipAI } from '@/platform/clipboard'
export { openMessenger as openWeixin1012 } from '@/forwarding/sharing'

interface SystemShare {
  /** "pyq" goes straight to the messaging app's timeline; otherwise the user chooses the app. */
  shareTo?: string
  title?: string
  content?: string
  /** The path of a picture. */
  picu?: string
}

/** Shares one picture through an Android phone, or the text when there is no such picture. */
export async function shareSystem({ shareTo, title = '', content = '', picu = '' }: SystemShare) {
  if (!isANDROID()) return void alert('此平台暂不支持系统分享功能!')
  if (shareTo === 'pyq' && !picu) return void showAlert1('图片未准备好,请重新尝试')

  const path = picu.replace(/^file:\/\//, '')
  const isThere = path !== '' && (await files.read(path)) !== undefined
  if (isThere && shareTo !== 'pyq') return sharePicture(path)
  if (isThere) {
    const extras = { Kdescription: content, 'android.intent.extra.STREAM': [path] }
    const shared = await handOver({ ...timelineIntent(), extras }, { text: content, pictures: [path] })
    if (shared === 'saved') toast('图片已存相册')
    return
  }
  const extras = {
    'android.intent.extra.SUBJECT': title,
    'android.intent.extra.TEXT': content,
    'android.intent.extra.TITLE': content,
  }
  const shared = await handOver({ ...CHOOSER, type: 'text/plain', extras }, { title, text: content })
  if (shared === 'saved') toast('文字内容已复制到剪贴板')
}

/** Hands up to nine pictures, `absolute_image_path_1` to `_9`, to an iPhone's own picture share. */
export async function sharePicToPyq_by_system(paths: Record<string, string>) {
  const slots = Array.from({ length: 9 }, (_, index) => paths[`absolute_image_path_${index + 1}`] ?? '')
  const shared = await handOver(pictureShareOf(slots), { pictures: slots.filter(Boolean) })
  if (shared === 'saved') toast('图片已存相册')
}

/** Offers to open the messaging app, over the screen that `overlay` belongs to. */
export const new_wc_open_weixin = ({ tip }: { tip: string }, overlay: Overlay) =>
  overlay.open('wc_open_weixin', '', { open_app: 'weixin', open_tips: tip })

/** The share services by id; absent until they have been asked for. */
export let shares_g: Record<string, ShareService> | undefined

export async function updateSerivces_g() {
  try {
    shares_g = Object.fromEntries((await getShareServices()).map((service) => [service.id, service]))
  } catch (error) {
    showLogs(`获取分享服务列表失败：${(error as Error).message}`)
  }
}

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
