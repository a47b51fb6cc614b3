import { APP_ICON } from '@/forwarding/shareSubject'
import { CHOOSER, isAuthorised, pictureShareOf, sharePicture, timelineIntent } from '@/forwarding/sharing'
import { isANDROID } from '@/platform/device'
import { actionSheet, alert, showAlert1, toast } from '@/platform/dialogs'
import { files } from '@/platform/files'
import { screensInFront } from '@/platform/front'
import { showLogs } from '@/platform/log'
import { screens } from '@/platform/screens'
import { getShareServices, handOver, type ShareMessage, type ShareService } from '@/platform/share'
import { overlayOn } from '@/ui/useOverlay'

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

/** Offers to open the messaging app, over the screen in front. `tip` is a text with "<br/>" for its line breaks. */
export function new_wc_open_weixin({ tip }: { tip: string }) {
  const [front] = screensInFront()
  if (!front || screens.find('wc_open_weixin')) return
  const open_tips = tip.replace(/<br\s*\/?>/gi, '\n')
  overlayOn(front).open('wc_open_weixin', '', { open_app: 'weixin', open_tips })
}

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
  const ways: Way[] = [
    { title: '微信朋友圈', s: service, x: 'WXSceneTimeline' },
    { title: '微信好友', s: service, x: 'WXSceneSession' },
  ]
  const titles = ways.map(({ title }) => title)
  const way = ways[await actionSheet(titles, { title: '分享链接' })]
  if (way) await shareAction_g(way, false, url, pictures.split('||')[0], text)
}

/** An entry of a share's sheet: its service, and the scene there. */
interface Way {
  title: string
  s?: ShareService
  x: string
}

/** Shares a link in the way that the user has chosen. Nothing depends on the flag. */
export async function shareAction_g(way: Way | undefined, _flag: unknown, url: string, picture = '', text = '') {
  if (!way?.s) return showLogs('无效的分享服务！')
  const shown = [picture || APP_ICON]
  if (!(await isAuthorised(way.s))) return
  await shareMessage_g(
    { extra: { scene: way.x }, href: url, title: text, content: text, thumbs: shown, pictures: shown },
    way.s,
  )
}

export async function shareMessage_g(message: ShareMessage, service: ShareService) {
  const shared = await service.send(message)
  if (shared === 'saved') toast('文字内容已复制到剪贴板')
  else toast(`分享到"${service.description}"${shared === 'shared' ? '成功！ ' : '失败 '}`)
}
