import { cachePath, fetchOnce } from '@/pictures/cache'
import { toast, waiting } from '@/platform/dialogs'
import { inTurn } from '@/platform/inTurn'
import { handOver } from '@/platform/share'
import { timelineIntent } from './sharing'

const QZONE = { package: 'com.qzone', className: 'com.qzonex.module.operation.ui.QZonePublishMoodActivity' }

/** Makes a post of a text and pictures in another app of an Android phone: the messaging app's timeline, or QZone. */
export async function postPictures(text: string, addresses: string[], signal: AbortSignal, { toQzone = false } = {}) {
  const wait = waiting('正在准备图片...', signal)
  const paths: string[] = []
  await inTurn(addresses, async (address) => {
    await fetchOnce(address, { signal })
    paths.push(cachePath(address))
  })
  wait.close()
  if (signal.aborted) return
  const request = {
    ...timelineIntent(),
    ...(toQzone && { component: QZONE }),
    extras: { [toQzone ? 'android.intent.extra.TEXT' : 'Kdescription']: text, 'android.intent.extra.STREAM': paths },
  }
  const shared = await handOver(request, { text, pictures: paths })
  if (shared === 'saved') toast('图片已存相册，文字内容已复制到剪贴板')
}
