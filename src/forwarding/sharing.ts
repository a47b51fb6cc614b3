import { isIOS } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { showLogs } from '@/platform/log'
import { handOver, launchApp, type ShareService } from '@/platform/share'

const MESSENGER = 'com.tencent.mm'

/** Addresses the messaging app's timeline, where pictures and a text make a post. */
export const timelineIntent = () => ({
  action: 'android.intent.action.SEND_MULTIPLE',
  type: 'image/*',
  component: { package: MESSENGER, className: `${MESSENGER}.ui.tools.ShareToTimeLineUI` },
})

/** Addresses the app that the user of an Android phone picks. */
export const CHOOSER = { action: 'android.intent.action.SEND', chooser: '系统分享' }

/** Addresses an iPhone's own picture share, which wants nine paths, and those once more. */
export function pictureShareOf(paths: string[]) {
  const slots = Array.from({ length: 9 }, (_, index) => paths[index] ?? '')
  return { plugin: 'plugintest', operation: 'PluginTestFunctionSyncArrayArgu_img', arguments: [[...slots, ...slots]] }
}

/** Hands on one picture that is kept at that path: an iPhone to its gallery, another phone to the app that the user picks. */
export async function sharePicture(path: string) {
  const extras = { 'android.intent.extra.STREAM': [path] }
  const request = isIOS() ? pictureShareOf([path]) : { ...CHOOSER, type: 'image/*', extras }
  if ((await handOver(request, { pictures: [path] })) === 'saved') toast('图片已存相册')
}

export const openMessenger = () => launchApp({ packageName: MESSENGER, scheme: 'weixin' })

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
