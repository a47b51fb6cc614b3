/*
 * Fetches pictures into the cache one after another, then hands their paths and the text to
 * another Android app; on other systems it does nothing.
 */
import * as a_js from '@/frame/a_js'
import { inTurn } from '@/frame/inTurn'
import { cachePath, fetchOnce } from '@/frame/pictureCache'
import { handOver } from '@/platform/share'

const QZONE = { package: 'com.qzone', className: 'com.qzonex.module.operation.ui.QZonePublishMoodActivity' }

/** Hands pictures and a text to another app as they are: "9wx_pyq" the messaging app's timeline, "9qq_zone" QZone. */
export async function shareDirectly(target: string, addresses: string[], text: string, signal: AbortSignal) {
  if (!a_js.isANDROID()) return
  const paths: string[] = []
  await inTurn(addresses, async (address) => {
    await fetchOnce(address, signal)
    paths.push(cachePath(address))
  })
  // Whoever left while the pictures were being fetched isn't sent to another app any more.
  if (signal.aborted) return

  const isQzone = target === '9qq_zone'
  // For QZone, `component` replaces the one of the timeline intent, if that has any. For other
  // targets, spreading `false` adds nothing.
  const request = {
    ...a_js.timelineIntent(),
    ...(isQzone && { component: QZONE }),
    extras: { [isQzone ? 'android.intent.extra.TEXT' : 'Kdescription']: text, 'android.intent.extra.STREAM': paths },
  }
  await handOver(request, { text, pictures: paths })
}
