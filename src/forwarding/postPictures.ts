import { cachePath, fetchOnce } from '@/pictures/cache'
import { toast, waiting } from '@/platform/dialogs'
import { inTurn } from '@/platform/inTurn'
import { handOver } from '@/platform/share'
import { timelineIntent } from './sharing'

const QZONE = { package: 'com.qzone', className: 'com.qzonex.module.operation.ui.QZonePublishMoodActivity' }

/**
 * Makes a post of a text and pictures in another app of an Android phone: the messaging app's timeline, or QZone. A
 * picture that can't be had is left out, and the user is told.
 */
export async function postPictures(
  text: string,
  addresses: string[],
  signal: AbortSignal,
  { toQzone = false, tapCloses = false } = {},
) {
  const wait = waiting('正在准备图片...', signal, { tapCloses })
  const paths: string[] = []
  const lost: number[] = []
  const fetch = async (address: string) => {
    await fetchOnce(address, { signal })
    paths.push(cachePath(address))
  }
  await inTurn(addresses, fetch, { failed: (_, index) => lost.push(index + 1) })
  wait.close()
  if (signal.aborted) return
  const missing = lost.length ? `图片 ${lost.join('、')} 没有加载出来，没有一起转发` : ''
  toast(missing, 5000)
  const request = {
    ...timelineIntent(),
    ...(toQzone && { component: QZONE }),
    extras: { [toQzone ? 'android.intent.extra.TEXT' : 'Kdescription']: text, 'android.intent.extra.STREAM': paths },
  }
  const shared = await handOver(request, { text, pictures: paths })
  if (shared !== 'saved') return
  const saved = [paths.length > 0 && '图片已存相册', text && '文字内容已复制到剪贴板'].filter(Boolean).join('，')
  toast(`${saved}\n${missing}`.trim(), missing ? 5000 : undefined)
}
