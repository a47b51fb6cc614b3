import { store } from '@/platform/store'
import { getNow_timestamp, get_Gurl, openScreen } from './a_js'

/** Shows the terms of service that a login or a registration agrees to. */
export function openTerms() {
  const query = new URLSearchParams({ s: String(store.get('userSsid')), t: String(getNow_timestamp()) })
  openScreen({
    id: 'webview_yulan_embed_html__id',
    page: 'webview_yulan_embed',
    animation: 'none',
    duration: 0,
    tellExisting: true,
    command: {
      dt: 'yulan',
      open_url: `${get_Gurl()}/ruv/help_ruv_fwxy_.php?${query}`,
      open_title: '用户服务协议',
    },
  })
}
