import { openPage } from '@/openPage'
import type { ScreenOptions } from '@/pages'
import { store } from '@/platform/store'
import { SERVER } from '@/server/settings'

const TITLES = {
  help_ruv_fwxy_: '用户服务协议',
  help_jx_bangzhu: '帮助与反馈',
  help_jx_xinshou: '新手使用',
  help_jx_qiye: '企业定制',
}

/** Shows one of the pages that the server itself has written. */
export function openHelp(page: keyof typeof TITLES, options?: ScreenOptions) {
  const query = new URLSearchParams({ s: String(store.get('userSsid')), t: String(Date.now()) })
  openPage(
    'webview_yulan_embed',
    'yulan',
    { open_url: `${SERVER}/ruv/${page}.php?${query}`, open_title: TITLES[page] },
    options,
  )
}

/** The terms of service that a login or a registration agrees to. */
export const openTerms = () => openHelp('help_ruv_fwxy_', { id: 'webview_yulan_embed_html__id' })
