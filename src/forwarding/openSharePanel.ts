import { openPage } from '@/openPage'
import type { Sharing } from '@/pages'
import { screens } from '@/platform/screens'

/** Asks where to share to. While the panel is there, a second tap opens nothing. */
export function openSharePanel(params_: Sharing) {
  if (!screens.find('webview_float')) openPage('webview_float', 'showFloatInit', { params_ })
}
