import { isANDROID } from '@/platform/device'
import { alert, showAlert1, toast } from '@/platform/dialogs'
import { files } from '@/platform/files'
import { showLogs } from '@/platform/log'
import { getShareServices, handOver, launchApp, type ShareService } from '@/platform/share'
import type { Overlay } from '@/ui/useOverlay'

const MESSENGER = 'com.tencent.mm'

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
  if (!isThere) {
    const extras = {
      'android.intent.extra.SUBJECT': title,
      'android.intent.extra.TEXT': content,
      'android.intent.extra.TITLE': content,
    }
    const shared = await handOver({ ...CHOOSER, type: 'text/plain', extras }, { title, text: content })
    if (shared === 'saved') toast('文字内容已复制到剪贴板')
    return
  }
  const stream = { 'android.intent.extra.STREAM': [path] }
  const request =
    shareTo === 'pyq'
      ? { ...timelineIntent(), extras: { Kdescription: content, ...stream } }
      : { ...CHOOSER, type: 'image/*', extras: stream }
  const shared = await handOver(request, { text: content || undefined, pictures: [path] })
  if (shared === 'saved') toast('图片已存相册')
}

const CHOOSER = { action: 'android.intent.action.SEND', chooser: '系统分享' }

/** Addresses the messaging app's timeline, where pictures and a text make a post. */
export const timelineIntent = () => ({
  action: 'android.intent.action.SEND_MULTIPLE',
  type: 'image/*',
  component: { package: MESSENGER, className: `${MESSENGER}.ui.tools.ShareToTimeLineUI` },
})

/** Hands up to nine pictures, `absolute_image_path_1` to `_9`, to an iPhone's own picture share. */
export async function sharePicToPyq_by_system(paths: Record<string, string>) {
  const slots = Array.from({ length: 9 }, (_, index) => paths[`absolute_image_path_${index + 1}`] ?? '')
  const shared = await handOver(
    { plugin: 'plugintest', operation: 'PluginTestFunctionSyncArrayArgu_img', arguments: [[...slots, ...slots]] },
    { pictures: slots.filter(Boolean) },
  )
  if (shared === 'saved') toast('图片已存相册')
}

/** Hands on one picture that is kept at that path: an iPhone to its gallery, another phone to the app that the user picks. */
export const sharePicture = (path: string) =>
  isANDROID() ? shareSystem({ picu: path }) : sharePicToPyq_by_system({ absolute_image_path_1: path })

/** Offers to open the messaging app, over the screen that `overlay` belongs to. */
export const new_wc_open_weixin = ({ tip }: { tip: string }, overlay: Overlay) =>
  overlay.open('wc_open_weixin', '', { open_app: 'weixin', open_tips: tip })

export const openWeixin1012 = () => launchApp({ packageName: MESSENGER, scheme: 'weixin' })

/** The share services by id; absent until they have been asked for. */
export let shares_g: Record<string, ShareService> | undefined

export async function updateSerivces_g() {
  try {
    shares_g = Object.fromEntries((await getShareServices()).map((service) => [service.id, service]))
  } catch (error) {
    showLogs(`获取分享服务列表失败：${(error as Error).message}`)
  }
}

/** Asks the user first, where the service wants that. */
export async function isAuthorised(service: ShareService): Promise<boolean> {
  try {
    if (!service.authenticated) await service.authorize()
    return true
  } catch (error) {
    showLogs(`认证授权失败：${(error as Error).message}`)
    return false
  }
}
