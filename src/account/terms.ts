import { openPage } from '@/openPage'
import { store } from '@/platform/store'
import { getNow_timestamp } from '@/platform/values'
import { get_Gurl } from '@/server/settings'

/** Shows the terms of service that a login or a registration agrees to. */
export function openTerms() {
  const query = new URLSearchParams({ s: String(store.get('userSsid')), t: String(getNow_timestamp()) })
  openPage(
    'webview_yulan_embed',
    'yulan',
    { open_url: `${get_Gurl()}/ruv/help_ruv_fwxy_.php?${query}`, open_title: '用户服务协议' },
    { id: 'webview_yulan_embed_html__id' },
  )
}
